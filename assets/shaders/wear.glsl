// What shows only from near by or through a scope: grains, cracks and streaks on what stands in the weather, scales on
// hides. From far away nothing of it is left but the surface's own colour.
#ifdef WEATHERED
in vec3 ownPlace, ownNormal;
#ifdef WILD
in vec2 widest;  // stains so wide that corners hold them
#endif
uniform sampler2D wear;  // red: stains, green: grains, blue: cracks are dark

vec3 worn(vec3 colour) {
    vec3 facing = abs(ownNormal);
    bool isWall = facing.y < 0.6;
    vec2 at = !isWall ? ownPlace.xz : facing.x > facing.z ? ownPlace.zy : ownPlace.xy;
    vec2 wideAt = at * (isWall ? vec2(0.31, 0.021) : vec2(0.053));
#ifdef COLD  // where it never rains: what is bluish is snow or bare rock, and only grains and drifts show on it
    bool isFrozen = colour.b > colour.r * 1.04;
    if (isFrozen) wideAt = ownPlace.xz * vec2(0.034, 0.13);
#endif
    vec3 near = texture(wear, at * 0.37).rgb, wide = texture(wear, wideAt).rgb;
#ifdef WILD
    float clear = smoothstep(0.090, 0.030, length(fwidth(at)) * 0.37);  // parts of the picture in one pixel
    near = mix(vec3(0.5), near, clear * vec3(0.7, 0.7, 1.0));  // so weak that it isn't seen to repeat
    wide.rg = 0.5 * (wide.rg + widest);
#endif
#ifdef COLD
    if (isFrozen) {
        float white = clamp(5.0 * colour.g - 1.9, 0.0, 1.0);
        return colour * (1.0 + mix(0.22, 0.12, white) * (near.r + near.g - 1.0) + 0.16 * (wide.r - 0.5));
    }
#endif
    float low = min(colour.r, colour.b), high = max(colour.r, colour.g);
    float green = clamp(4.0 * (colour.g - max(colour.r, colour.b)) / max(colour.g, 0.01), 0.0, 1.0);
    float hard = clamp(7.0 * low / max(high, 0.001) - 2.6, 0.0, 1.0) * (1.0 - green);  // concrete and stone, not earth
    float shade = 1.0 + 0.42 * (wide.r - 0.5) + mix(0.30, 0.65, green) * (near.r - 0.5) + mix(0.28, 0.75, green) * (near.g - 0.5);
    colour *= shade * (1.0 - (isWall ? 0.1 : 0.3) * hard * (1.0 - near.b));
#ifdef WILD
    return colour * (1.0 + green * (near.g + wide.g - 1.0) * vec3(0.9, 0.3, 0.1));  // grass dries in patches
#endif
    if (!isWall) return colour;
    float rust = 0.65 * clamp(4.0 * wide.r - 2.25, 0.0, 1.0) * (1.0 - green);  // rain draws it down
    return mix(colour, dot(colour, vec3(0.4)) * vec3(1.35, 0.82, 0.52), rust);
}
#endif

#ifdef SCALES
in vec3 ownPlace, ownNormal;
uniform float spots = 1.0;  // how large they are

vec3 scaled(vec3 colour) {
    vec3 at = ownPlace * 95.0;
    at += 0.9 * sin(at.yzx * 0.23);
    vec3 wave = sin(at);
    float bump = wave.x * wave.y + wave.y * wave.z + wave.z * wave.x;  // -1 to 3
    float near = 1.0 - smoothstep(0.4, 1.6, length(fwidth(at)));
    vec3 wide = ownPlace / spots, spot = sin(wide * vec3(19.0, 15.0, 13.0) + 1.7 * sin(wide.zxy * 11.0));
    return colour * (1.0 + near * (0.17 * clamp(bump, -1.0, 1.5) - 0.02) + 0.16 * spot.x * spot.y + 0.08 * spot.z);
}
#endif

#ifdef GRAINED
in vec3 ownPlace, ownNormal;
uniform sampler2D wear;

vec3 grained(vec3 colour) {  // wood, its length along z
    vec2 at = vec2(ownPlace.z * 0.8, (ownPlace.y + 0.7 * abs(ownPlace.x)) * 7.0);
    at.y += 0.12 * texture(wear, at * 0.4).r;
    float years = texture(wear, at).r, pores = texture(wear, at * vec2(1.5, 3.0)).g;
    return colour * (0.62 + 0.9 * smoothstep(0.25, 0.75, years) * (0.75 + 0.5 * pores));
}
#endif

#ifdef FUR  // with SCALES, whose places it takes
vec3 combed(vec3 colour) {  // strands that run down, thick and thin
    vec3 strand = ownPlace * vec3(64.0, 5.0, 64.0);
    strand += 1.4 * sin(strand.yzx * 0.6 + ownPlace.yzx * 9.0);
    float fine = 1.0 - smoothstep(0.5, 1.8, length(fwidth(strand)));
    vec3 tuft = sin(ownPlace * vec3(13.0, 3.0, 13.0) + 1.6 * sin(ownPlace.yzx * 5.0));
    return colour * (1.0 + fine * 0.20 * sin(strand.x) * sin(strand.z) + 0.10 * tuft.x * tuft.z);
}
#endif
