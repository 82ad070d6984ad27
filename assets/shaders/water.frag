// Its own colour looking down, the sky looking across, foam at the shore, sparkle towards the sun.
// The colour's alpha is the depth in metres, up to 1.
#include "air.glsl"
#include "light.glsl"
in vec3 worldPosition, worldNormal;
in vec4 vertexColour;
out vec4 screen;

// Small waves that the mesh has no corners for: how much the water leans. They are lost with distance.
vec2 wavelets(vec2 at, float away) {
    at += sin(at.yx * 0.31 + seconds * 0.2) * 1.3;
    return (vec2(0.9, 0.5) * cos(dot(at, vec2(1.7, 0.9)) + seconds * 1.6) +
            vec2(-0.5, 0.9) * cos(dot(at, vec2(-1.1, 2.3)) + seconds * 2.1)) * smoothstep(260.0, 40.0, away);
}

void main() {
    vec3 view = normalize(eye - worldPosition), up = vec3(0, 1, 0);
    vec3 facet = cross(dFdx(worldPosition), dFdy(worldPosition));
    facet = normalize(facet * sign(facet.y) + vec3(0, 1e-6, 0));
    float away = distance(worldPosition, eye);
    facet = normalize(mix(facet, up, 0.9 * smoothstep(120.0, 420.0, away)));  // far off, waves are smaller than facets
    float lit = sunlit();
    vec2 flow = worldPosition.xz * vec2(0.25, 0.9) + vec2(0, seconds * 0.4);
    vec2 lean = wavelets(worldPosition.xz, away);
    vec3 ripple = normalize(facet + vec3(noise(flow) - 0.5, 0, noise(flow * 0.8 + 50.0) - 0.5) * 0.10 +
                            vec3(lean.x, 0, lean.y) * 0.05);
    facet = normalize(facet + vec3(lean.x, 0, lean.y) * 0.022);
    vec3 own = vertexColour.rgb * lightOn(worldPosition, normalize(mix(up, facet, 2.4)), 1.0, 0.0, lit) * 0.75;
    float across = 0.06 + 0.94 * pow(1.0 - clamp(dot(normalize(mix(up, facet, 1.5)), view), 0.0, 1.0), 4.0);
    vec3 mirrored = reflect(-view, normalize(mix(up, ripple, 0.7)));
    mirrored.y = abs(mirrored.y) + 0.12;  // its many slopes look higher up
    vec3 colour = mix(own, skyColour(mirrored), across * 0.75);
    float foam = smoothstep(0.42, 0.30, vertexColour.a + 0.25 * (noise(worldPosition.xz * 0.9 + seconds * 0.3) - 0.5) +
                                            0.08 * sin(seconds * 0.7 + worldPosition.x * 0.05));
    colour = mix(colour, lightOn(worldPosition, up, 1.0, 0.0, lit) * 0.55, 0.75 * foam);
    colour += sunColour * (2.0 * lit * pow(max(0.0, dot(ripple, normalize(towardsSun + view))), 160.0));
    screen = vec4(graded(withFog(colour, worldPosition)), 1);
}
