// Its own colour looking down, the sky looking across, foam at the shore, sparkle towards the sun.
// The colour's alpha is the depth in metres, up to 1.
#include "air.glsl"
#include "light.glsl"
in vec3 worldPosition, worldNormal;
in vec4 vertexColour;
out vec4 screen;

void main() {
    vec3 view = normalize(eye - worldPosition), up = vec3(0, 1, 0);
    float lit = sunlit(worldPosition, up);
    vec3 own = vertexColour.rgb * lightOn(worldPosition, up, 1.0, 0.0, lit) * 0.6;
    float across = 0.15 + 0.85 * pow(1.0 - max(0.0, view.y), 4.0);
    vec2 flow = worldPosition.xz * vec2(0.25, 0.9) + vec2(0, seconds * 0.4);
    vec3 ripple = normalize(up + vec3(noise(flow) - 0.5, 0, noise(flow * 0.8 + 50.0) - 0.5) * 0.14);
    vec3 mirrored = reflect(-view, normalize(mix(up, ripple, 0.4)));
    mirrored.y = abs(mirrored.y);
    vec3 colour = mix(own, skyColour(mirrored), across * 0.85);
    float foam = smoothstep(0.20, 0.12, vertexColour.a + 0.2 * (noise(worldPosition.xz * 1.6 + seconds * 0.3) - 0.5));
    colour = mix(colour, lightOn(worldPosition, up, 1.0, 0.0, lit) * 0.55, 0.7 * foam);
    colour += sunColour * (2.5 * lit * pow(max(0.0, dot(ripple, normalize(towardsSun + view))), 220.0));
    screen = vec4(graded(withFog(colour, worldPosition)), 1);
}
