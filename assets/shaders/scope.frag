// The scope: what its camera saw, seen through glass. A pass over the whole picture.
#include "air.glsl"
uniform sampler2D picture;
uniform float size = 1.0;      // of the ring; it grows as the scope opens
uniform vec2 lag = vec2(0.0);  // the glass follows the aim a little late
uniform float turn = 0.0;      // of the light on the ring, in degrees
in vec2 spot;                  // -1 to 1
out vec4 screen;

const float edge = 0.9;            // the glass's radius, in half heights
#ifdef INFRA_ON  // where organs are red
const vec3 point = vec3(0.5, 1.0, 0.95);
#else
const vec3 point = vec3(0.9, 0.22, 0.16);
#endif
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

// What is left to see beside the scope: only the glass is drawn, so its picture goes on there, mirrored at the ring. That
// stretches it by the same in all directions, and each pixel looks around in another one: no shape is left.
vec3 beside(vec2 fromMiddle, float radius) {
    vec2 mirrored = lag + fromMiddle * (0.9 * edge / (radius * radius));
    float start = 6.283 * cell(gl_FragCoord.xy);
    mat2 turned = mat2(cos(start), sin(start), -sin(start), cos(start));
    vec3 colour = vec3(0);
    for (int i = 0; i < 4; i++) {
        float turn = float(i) * 2.4, way = 0.035 + 0.022 * float(i);
        vec2 near = mirrored + turned * vec2(cos(turn), sin(turn)) * way * size;
        colour += texture(picture, near / vec2(aspect, 1.0) * 0.5 + 0.5).rgb;
    }
    return colour * (0.13 / 4.0);
}

// Of the sky and the ground on a round edge: it stays where it is while the metal turns.
float gleam(vec2 fromMiddle) {
    float angle = atan(fromMiddle.y, fromMiddle.x) - radians(turn);
    return pow(0.5 + 0.5 * cos(angle - 2.2), 14.0) + 0.4 * pow(0.5 + 0.5 * cos(angle + 0.75), 30.0);
}

void main() {
    vec2 at = spot * vec2(aspect, 1.0), uv = spot * 0.5 + 0.5;
    float radius = length(at - lag) / size;
    float outer = edge + 0.1;
    if (radius > outer + 0.002) {
        screen = vec4(beside(at - lag, radius), 1);
        return;
    }

    // Towards the rim the colours part, the picture blurs and darkens.
    vec3 colour = texture(picture, uv).rgb;
    if (radius > 0.55) {
        vec2 outwards = spot * 0.0035 * smoothstep(0.55, edge, radius);
        vec3 nearOut = texture(picture, uv + outwards * 0.5).rgb, farOut = texture(picture, uv + outwards * 1.35).rgb;
        vec3 nearIn = texture(picture, uv - outwards * 0.5).rgb, farIn = texture(picture, uv - outwards * 1.35).rgb;
        colour = (colour + vec3(nearOut.r + farOut.r, nearOut.g + nearIn.g, nearIn.b + farIn.b)) / 3.0;
    }
    colour *= 1.0 - 0.85 * smoothstep(0.72, edge, radius);
    colour = mix(colour, vec3(0.01, 0.015, 0.02), reticle(at) * 0.9);
    colour = mix(colour, point, 1.0 - smoothstep(0.007, 0.010, length(at)));

    vec3 ring = mix(vec3(0.035, 0.05, 0.065), vec3(0.015, 0.02, 0.028), smoothstep(edge, outer, radius));
    ring += vec3(0.16, 0.22, 0.26) * line(radius - edge - 0.05, 0.0022);
    ring += vec3(0.30, 0.34, 0.36) * gleam(at - lag) * smoothstep(edge, edge + 0.04, radius) * smoothstep(outer, outer - 0.05, radius);
    colour = mix(colour, ring, smoothstep(edge - 0.002, edge + 0.002, radius));
    if (radius > outer - 0.003) colour = mix(colour, beside(at - lag, radius), smoothstep(outer - 0.002, outer + 0.002, radius));
    screen = vec4(colour, 1);
}
