// The end of a scope that is looked into: the picture behind its glass, as another camera saw it, darker to the rim.
uniform sampler2D picture;
uniform float _Alpha = 1.0;
in vec2 place;
out vec4 screen;

void main() {
    float rim = length(place - 0.5) * 2.0;
    screen = vec4(texture(picture, place).rgb * (1.0 - 0.9 * smoothstep(0.6, 1.0, rim)), 1) * _Alpha;
}
