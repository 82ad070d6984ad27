// The scope: what its camera saw, seen through glass. A pass over the whole picture.
#include "air.glsl"
uniform sampler2D picture;
in vec2 spot;  // -1 to 1
out vec4 screen;

const float edge = 0.9;            // the glass's radius, in half heights
const float spacing = 1.0 / 12.0;  // between two marks

float line(float distance, float halfWidth) {
    return 1.0 - smoothstep(halfWidth, halfWidth + 0.0018, abs(distance));
}

// A thin cross with eight marks on each arm, every fourth one longer, and a thick bar outside.
float reticle(vec2 at) {
    float along = max(abs(at.x), abs(at.y)), away = min(abs(at.x), abs(at.y));
    float mark = floor(along / spacing + 0.5), length = mod(mark, 4.0) < 0.5 ? 0.034 : 0.018;
    float drawn = line(away, 0.0016);
    if (mark > 0.5 && mark < 8.5 && away < length) drawn += line(along - mark * spacing, 0.0016);
    if (along > 8.0 * spacing) drawn += line(away, 0.0065);
    return min(drawn, 1.0);
}

void main() {
    vec2 at = spot * vec2(aspect, 1.0), uv = spot * 0.5 + 0.5;
    float radius = length(at);

    // Towards the rim the colours part, the picture blurs and darkens.
    vec2 outwards = spot * 0.0035 * smoothstep(0.55, edge, radius);
    vec3 colour = vec3(0);
    for (int i = -1; i <= 1; i++) {
        vec2 near = uv + outwards * 0.7 * float(i);
        colour.r += texture(picture, near + outwards).r / 3.0;
        colour.g += texture(picture, near).g / 3.0;
        colour.b += texture(picture, near - outwards).b / 3.0;
    }
    colour *= 1.0 - 0.85 * smoothstep(0.72, edge, radius);
    colour = mix(colour, vec3(0.01, 0.015, 0.02), reticle(at) * 0.9);
    colour = mix(colour, vec3(0.9, 0.22, 0.16), 1.0 - smoothstep(0.007, 0.010, radius));

    vec3 ring = mix(vec3(0.035, 0.05, 0.065), vec3(0.015, 0.02, 0.028), smoothstep(edge, edge + 0.14, radius));
    ring += vec3(0.16, 0.22, 0.26) * line(radius - edge - 0.05, 0.0022);
    screen = vec4(mix(colour, ring, smoothstep(edge - 0.002, edge + 0.002, radius)), 1);
}
