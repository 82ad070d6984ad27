// Sky, sun and long streaks of cloud.
#include "air.glsl"
uniform sampler2D streaks;
in vec3 direction;
out vec4 screen;

void main() {
    vec3 view = normalize(direction);
    vec3 colour = skyColour(view);
    float near = dot(view, towardsSun);
    colour += sunColour * (4.0 * smoothstep(0.99925, 0.99935, near)) * step(0.001, sunStrength);
    if (clouds > 0.0 && view.y > 0.015) {
        vec2 at = view.xz / view.y * vec2(0.667, 0.231) + vec2(3.0 + seconds * 0.002, 1.0);
        float thick = 0.35 + 0.4 * textureLod(streaks, at / 16.0, 0.0).r;
        float cover = smoothstep(0.5, 0.72, thick) * smoothstep(0.015, 0.12, view.y) * 0.75;
        vec3 lit = sunColour * 1.1 + horizon * 0.4;
        colour = mix(colour, mix(horizon * 1.15, lit, clamp(0.35 + max(0.0, near) * 0.8, 0.0, 1.0)), cover);
    }
    screen = vec4(graded(colour), 1);
}
