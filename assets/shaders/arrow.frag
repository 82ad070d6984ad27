// A triangle that points down, with a dark rim.
#include "paint.glsl"

void main() {
    vec2 at = place * 2.0 - 1.0;
    float edge = abs(at.x) * 0.85 - (at.y + 0.9) * 0.5;  // above 0: beside the two long sides
    float outside = max(edge, at.y - 0.75);
    float soft = fwidth(outside);
    vec4 seen = pictured();
    seen.rgb = mix(seen.rgb, vec3(0.09, 0.07, 0.05), smoothstep(-0.16 - soft, -0.16 + soft, outside));
    seen.a *= 1.0 - smoothstep(-soft, soft, outside);
    shown(seen);
    gl_FragDepth = 0.0;  // nothing hides it
}
