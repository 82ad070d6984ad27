// Light gathered and shown in green, with the noise of the device.
uniform sampler2D picture;
uniform float time = 0.0;
in vec2 place, spot;
out vec4 screen;

float grain(vec2 at) { return fract(sin(dot(at, vec2(12.9898, 78.233)) + time * 431.7) * 43758.5453); }

void main() {
    float light = dot(texture(picture, place).rgb, vec3(0.30, 0.59, 0.11));
    light = pow(light, 0.6) * 1.15 + 0.12 * (grain(floor(gl_FragCoord.xy / 2.0)) - 0.5);
    light *= smoothstep(1.5, 0.4, length(spot));
    screen = vec4(mix(vec3(0.0, 0.05, 0.01), vec3(0.55, 1.0, 0.45), light), 1);
}
