// A picture out of focus: the mean of what lies within `_blur` pixels.
uniform sampler2D picture;
uniform float _blur = 3.0;
in vec2 place;
out vec4 screen;

void main() {
    vec2 pixel = 1.0 / vec2(textureSize(picture, 0));
    vec4 sum = vec4(0);
    for (int y = -2; y <= 2; y++)
        for (int x = -2; x <= 2; x++) sum += texture(picture, place + vec2(x, y) * pixel * _blur * 0.5);
    screen = sum / 25.0;
}
