// Flat pictures in the world: sprites, lines, texts, particles. They often lie over half the screen in many layers, so
// each kind does only what its material asks for.
#include "paint.glsl"
#include "air.glsl"
#include "light.glsl"
uniform float soft = 0.0;   // in place of a picture: a round spot whose edge is so soft
uniform float rough = 0.0;  // how uneven that edge is
uniform float lit = 0.0;    // the scene's light falls on it: smoke and dust
uniform float adds = 0.0;   // light that is added to what is behind: sparks, flames
in vec3 worldPosition;
in vec4 fog;

// effect.y makes each one another.
float spot() {
    vec2 at = place * 2.0 - 1.0;
    float edge = 1.0;
#ifdef HAS_rough
    edge -= rough * noise(at * 2.2 + effect.y * 61.0);
#endif
    return 1.0 - smoothstep(edge * (1.0 - soft), edge, length(at));
}

void main() {
#ifdef HAS_soft
    vec4 seen = tinted(vec4(1));
    seen.a *= spot();
#else
    vec4 seen = pictured();
#endif
#ifdef HAS_lit
    vec3 up = vec3(0, 1, 0);
    vec3 light = lightOn(worldPosition, up, 1.0, 0.6, sunlit());
    seen.rgb = graded(pow(seen.rgb, vec3(2.2)) * light);
#elif defined(INFRA_ON)
    if (adds == 0.0) seen.rgb = cold(toLight(seen.rgb));  // mist
#endif
    if (adds > 0.0) seen.a *= 1.0 - fog.a;
    else seen.rgb = mix(seen.rgb, fog.rgb, fog.a);
    shown(seen);
    screen.a *= 1.0 - adds;
}
