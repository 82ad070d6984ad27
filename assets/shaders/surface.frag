// All solid surfaces; these values, set by materials, tell them apart.
#include "air.glsl"
#include "light.glsl"
uniform float wrap = 0.0;      // light around the edge
uniform float rim = 0.0;       // thin bright outline on animals
uniform float gloss = 0.0;     // metal: highlight and sheen
uniform float glow = 0.0;      // above 0: gives light itself, no shading
uniform float twoSided = 0.0;  // leaves and cloth are lit from the side that is seen
uniform float clearness = 0.0; // thinner fog, so that animals are found at 150 m
uniform vec4 tint = vec4(1);
uniform sampler2D picture;     // colours of the screen
uniform sampler2D lightMap;
uniform float hasLightMap = 0.0;
in vec3 worldPosition, worldNormal;
in vec4 vertexColour;
in vec2 place, lightPlace;
out vec4 screen;

void main() {
    vec4 pictured = texture(picture, place);
    vec3 view = normalize(eye - worldPosition), normal = normalize(worldNormal);
    vec3 colour = vertexColour.rgb * pow(pictured.rgb, vec3(2.2)) * tint.rgb;
    float alpha = pictured.a * tint.a;
    if (twoSided > 0.0 && dot(normal, view) < 0.0) normal = -normal;
    if (glow > 0.0) {
        colour *= glow;
    } else {
        float lit = sunlit(worldPosition, normal), open = vertexColour.a;
        vec3 light = lightOn(worldPosition, normal, open, wrap, lit);
        if (hasLightMap > 0.0) light += texture(lightMap, lightPlace).rgb;
        colour *= light;
        float edge = pow(1.0 - max(0.0, dot(normal, view)), 3.0);
        colour += mix(horizon, sunColour, 0.4) * (rim * edge * (0.4 + 0.6 * lit));
        float mirror = pow(max(0.0, dot(normal, normalize(towardsSun + view))), 30.0);
        vec3 away = reflect(-view, normal);  // what it mirrors: dark ground, the bright line of the horizon, the sky
        vec3 around = mix(groundDark * 0.3, mix(horizon, shade, clamp(away.y * 1.5, 0.0, 1.0)), smoothstep(-0.1, 0.12, away.y));
        vec3 sheen = around * (0.07 + 0.35 * edge);
        colour += gloss * (sunColour * (1.3 * mirror * lit) + sheen);
    }
    colour = mix(colour, fogColour(worldPosition), fogAt(worldPosition) * (1.0 - clearness));
    screen = vec4(graded(colour) * alpha, alpha);
}
