// All solid surfaces; these values, set by materials, tell them apart.
#include "air.glsl"
#include "light.glsl"
#include "wear.glsl"
uniform float wrap;       // light around the edge
uniform float rim;        // thin bright outline on animals
uniform float gloss;      // metal: highlight and sheen
uniform float glow;       // gives light itself, no shading
uniform float clearness;  // thinner fog, so that animals are found at 150 m
uniform float heat = 0.0; // for thermal vision: 0.7 a body, 0.3 a dead one, 1 an organ
uniform vec4 tint = vec4(1), _Color = vec4(1);
uniform float _Alpha = 1.0;
uniform sampler2D picture;  // colours of the screen
uniform sampler2D lightMap;
uniform float hasLightMap = 0.0;
#ifdef OUTLINED
uniform vec4 _RimCol = vec4(1.0, 0.72, 0.28, 1), _RimCol2 = vec4(0.9, 0.35, 0.1, 1);
#else
uniform vec4 _RimCol = vec4(0), _RimCol2 = vec4(0);  // an organ that is wanted, and its edge
#endif
#ifdef DISSOLVE
uniform float _DissolvePower = 1.0;  // from 0.65 whole, 0.2 gone
uniform vec4 _DissolveEmissionColor = vec4(1.0, 0.5, 0.15, 1);
uniform float _DissolveEmissionThickness = -0.05;
uniform sampler2D _DissolveTex;
uniform vec2 _DissolveOffset = vec2(0);
#endif
in vec3 worldPosition, worldNormal;
in vec4 vertexColour;
in vec2 place, lightPlace;
out vec4 screen;

// What a material doesn't set is a constant: the processor reads a value anew for each few pixels.
#ifndef HAS_wrap
#define wrap 0.0
#endif
#ifndef HAS_rim
#define rim 0.0
#endif
#ifndef HAS_clearness
#define clearness 0.0
#endif

#ifdef INFRA_ON
vec3 warm(float facing) {
    vec3 body = mix(vec3(0.55, 0.08, 0.35), vec3(1.0, 0.62, 0.12), smoothstep(0.1, 0.95, facing));
    if (heat < 0.5) body = mix(vec3(0.10, 0.05, 0.20), vec3(0.34, 0.17, 0.42), facing);
    vec3 organ = mix(vec3(1.0, 0.8, 0.3), vec3(1.0, 0.98, 0.85), facing);
    if (_RimCol.a > 0.0 && heat >= 1.0) organ = mix(_RimCol2.rgb, _RimCol.rgb, facing);
    return heat < 1.0 ? body : organ;
}
#endif

void main() {
    vec3 view = -normalize(worldPosition - eye), normal = normalize(worldNormal), colour = vertexColour.rgb;
    float alpha = tint.a * _Color.a * _Alpha;
#ifdef HAS_picture
    vec4 pictured = texture(picture, place);
    colour *= toLight(pictured.rgb);
    alpha *= pictured.a;
#endif
#ifdef WEATHERED
    colour = worn(colour);
#elif defined(GRAINED)
    colour = grained(colour);
#elif defined(FUR)
    colour = combed(colour);
#elif defined(SCALES)
    colour = scaled(colour);
#endif
#ifdef HAS_twoSided  // leaves and cloth are lit from the side that is seen
    if (dot(normal, view) < 0.0) normal = -normal;
#endif
#ifdef INFRA_ON
    if (heat > 0.0) {
        screen = vec4(warm(max(0.0, dot(normal, view))) * alpha, alpha);
        return;
    }
#endif
#ifdef DISSOLVE
    vec2 grain = worldPosition.xy * 3.0 + worldPosition.zz * vec2(1.7, 2.3) + _DissolveOffset;
    float pattern = 0.6 * noise(grain) + 0.4 * noise(grain * 2.7);
    if (textureSize(_DissolveTex, 0).x > 1) pattern = texture(_DissolveTex, place + _DissolveOffset).r;
    pattern = mix(0.2, 0.65, pattern);
    if (pattern > _DissolvePower) discard;
#endif
#ifdef HAS_glow
    colour *= glow;
#else
#ifdef DISTANT
    float lit = 1.0;
#else
    float lit = sunlit();
#endif
#ifdef CAUSTICS
    lit *= gathered(worldPosition);
#endif
    vec3 light = lightOn(worldPosition, normal, vertexColour.a, wrap, lit);
#ifdef LIGHT_MAPS  // are there any?
    if (hasLightMap > 0.0) light += texture(lightMap, lightPlace).rgb;
#endif
#ifdef HAS_rim  // animals take more of the sky where no sun falls, so that they stand out there too
    float unlit = 1.0 - lit * clamp(2.0 * dot(normal, towardsSun) + 0.5, 0.0, 1.0);
    light += (shade + 0.3) * (0.65 * skyStrength * unlit);
#endif
    colour *= light;
#if defined(HAS_rim) || defined(HAS_gloss)
    float across = 1.0 - max(0.0, dot(normal, view)), edge = across * across * across;
    colour += mix(horizon, sunColour, 0.4) * (rim * edge * (0.4 + 0.6 * lit));
#endif
#ifdef HAS_gloss
    float mirror = pow(max(0.0, dot(normal, normalize(towardsSun + view))), 30.0);
    vec3 away = reflect(-view, normal);  // what it mirrors: dark ground, the bright line of the horizon, the sky
    vec3 around = mix(groundDark * 0.3, mix(horizon, shade, clamp(away.y * 1.5, 0.0, 1.0)), smoothstep(-0.1, 0.12, away.y));
    vec3 sheen = around * (0.07 + 0.35 * edge);
    colour += gloss * (sunColour * (1.3 * mirror * lit) + sheen);
#endif
#endif
#ifdef OUTLINED
    float border = 1.0 - max(0.0, dot(normal, view));
    colour = mix(colour, 3.0 * pow(mix(_RimCol2.rgb, _RimCol.rgb, border), vec3(2.2)), 0.3 * smoothstep(0.6, 0.95, border));
#endif
#ifdef DISSOLVE
    float burnt = pattern - _DissolvePower - _DissolveEmissionThickness;
    colour = mix(colour, 4.0 * pow(_DissolveEmissionColor.rgb, vec3(2.2)), smoothstep(0.0, 0.03, burnt));
#endif
    colour = mix(colour, fogColour(worldPosition), fogAt(worldPosition) * (1.0 - clearness));
    screen = vec4(graded(colour) * alpha, alpha);
}
