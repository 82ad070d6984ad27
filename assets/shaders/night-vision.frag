// A pass over a camera's picture: brightness in green, with grain.
uniform sampler2D picture;
uniform float time = 0.0;
in vec2 place, spot;
out vec4 screen;

void main() {
    vec3 seen = texture(picture, place).rgb;
    float grain = fract(sin(dot(floor(place * 400.0) + time, vec2(12.9898, 78.233))) * 43758.5453);
    float bright = sqrt(dot(seen, vec3(0.30, 0.59, 0.11))) * (0.9 + 0.2 * grain) * (1.15 - 0.45 * dot(spot, spot));
    screen = vec4(vec3(0.14, 0.78, 0.26) * bright, 1);
}
