// Sun with a soft shadow edge, sky light from above, bounced light from the ground, and lamps. After air.glsl.
uniform sampler2DShadow shadowMap;

in vec3 onNearShadows, onFarShadows;  // see shadowed.glsl

// How far within a half of the map a place lies: 0 at its edge or beyond, 1 a little inside.
float onMap(vec3 at, vec2 softness) {
    vec2 within = 0.5 - softness - abs(at.xy - 0.5);
    return abs(at.z - 0.5) < 0.5 ? clamp(min(within.x, within.y) * 12.0, 0.0, 1.0) : 0.0;
}

// Two looks, each the mean of four places of the map. Each half serves to its edge where the other isn't: they may barely
// meet, or the far one be missing. Where one goes over into the other, one look goes to each: the processor would take
// as long for looks that don't count.
//
// Both lie on one diagonal: on a coarse map, edges along it have teeth, and a rope across it has two shadows. There one
// of two pixels side by side looks to the sides, the other up and down, and each takes half of what the other finds.
float sunlit() {
    float near = onMap(onNearShadows, shadowEdge[0].xy);
    vec3 far = abs(onFarShadows - 0.5) + vec3(shadowEdge[1].xy, 0);
    bool isNear = near > 0.0, isFar = near < 1.0 && max(max(far.x, far.y), far.z) < 0.5;
    vec3 nearPlace = onNearShadows * vec3(0.5, 1, 1), farPlace = onFarShadows * vec3(0.5, 1, 1) + vec3(0.5, 0, 0);
    float lent = shadowEdge[0].w, side = 2.0 - 4.0 * fract(0.5 * gl_FragCoord.x);  // 1 left, -1 right
    vec2 aside = lent == 0.0 ? vec2(0.575, 0.55) : side > 0.0 ? vec2(0.4, 0) : vec2(0, 0.4);
    vec3 nearAside = vec3(shadowEdge[0].xy * aside, 0), farAside = vec3(shadowEdge[1].xy * aside, 0);
    float one = texture(shadowMap, isNear ? nearPlace + nearAside : farPlace + farAside);
    float other = texture(shadowMap, isFar ? farPlace - farAside : nearPlace - nearAside);
    float lit = isNear || isFar ? mix(other, one, isNear && isFar ? near : 0.5) : 1.0;
    return lit + lent * side * dFdx(lit);
}

// wrap: how far light reaches around the edge. 0 stone, 0.15 hide, 0.25 leaves.
vec3 lightOn(vec3 position, vec3 normal, float openness, float wrap, float lit) {
    float facing = clamp(dot(normal, towardsSun) * (1.0 - wrap) + wrap, 0.0, 1.0);
    vec3 light = sunColour * (sunStrength * facing * lit);
    light += mix(groundDark * 0.9, shade, 0.5 + 0.5 * normal.y) * (skyStrength * openness);
#ifdef LAMPS  // are there any?
    int i = 0;
    do {  // the processor would go through the last round of another loop for nothing
        vec3 towards = lampPlace[i].xyz - position;
        float away = length(towards), near = clamp(1.0 - away / lampPlace[i].w, 0.0, 1.0);
        light += lampColour[i].rgb * (near * near * (0.25 + 0.75 * clamp(dot(normal, towards / away), 0.0, 1.0)));
    } while (++i < lampCount);
#endif
    return light;
}

#ifdef CAUSTICS  // under water: waves gather the sun into a bright net that wanders
float gathered(vec3 position) {
    vec2 at = (position.xz - towardsSun.xz / max(towardsSun.y, 0.2) * position.y) * 0.42;
    at += 0.45 * sin(at.yx * 1.3 + seconds * vec2(0.45, 0.37));
    float one = noise(at + seconds * vec2(0.16, 0.09)), other = noise(at * 1.6 + 40.0 - seconds * vec2(0.11, 0.17));
    float net = 1.0 - min(1.0, 3.2 * min(abs(one - 0.5), abs(other - 0.5)));
    return mix(0.68 + 0.9 * net * net * net, 0.85, smoothstep(0.6, 0.95, fogAt(position)));
}
#endif
