// Flat pictures in the world: sprites, lines, texts, particles.
#include "paint.glsl"
#include "air.glsl"
#include "light.glsl"
uniform float hasPicture = 0.0;
uniform float soft = 0.0;   // without a picture, above 0: a round spot whose edge is so soft
uniform float rough = 0.0;  // how uneven that edge is
uniform float lit = 0.0;    // the scene's light falls on it: smoke and dust
uniform float adds = 0.0;   // light that is added to what is behind: sparks, flames
in vec3 worldPosition;

// effect.y makes each one another.
float spot() {
    vec2 at = place * 2.0 - 1.0;
    float edge = 1.0 - rough * noise(at * 2.2 + effect.y * 61.0);
    return 1.0 - smoothstep(edge * (1.0 - soft), edge, length(at));
}

void main() {
    vec4 seen = pictured();
    if (hasPicture <= 0.0 && soft > 0.0) seen.a *= spot();
    if (lit > 0.0) {
        vec3 up = vec3(0, 1, 0);
        vec3 light = lightOn(worldPosition, up, 1.0, 0.6, sunlit(worldPosition, up));
        seen.rgb = graded(pow(seen.rgb, vec3(2.2)) * light);
    }
    float fog = fogAt(worldPosition);
    if (adds > 0.0) seen.a *= 1.0 - fog;
    else seen.rgb = mix(seen.rgb, graded(fogColour(worldPosition)), fog);
    shown(seen);
    screen.a *= 1.0 - adds;
}
