// The sea moves in long low waves; the fragments find their facets.
layout(location = 0) in vec3 position;
layout(location = 2) in vec4 colour;  // alpha: the depth in metres
layout(location = 5) in vec4 placeX;
layout(location = 6) in vec4 placeY;
layout(location = 7) in vec4 placeZ;
uniform mat4 toScreen;
#include "air.glsl"
#include "shadowed.glsl"
out vec3 worldPosition, worldNormal;
out vec4 vertexColour;

void main() {
    vec4 at = vec4(position, 1);
    worldPosition = vec3(dot(placeX, at), dot(placeY, at), dot(placeZ, at));
    vec2 p = worldPosition.xz;
    float near = smoothstep(420.0, 160.0, distance(worldPosition, eye)) *
                 smoothstep(0.3, 1.0, colour.a);  // hardly any where it is shallow
    worldPosition.y += near * (0.11 * sin(dot(p, vec2(0.23, 0.11)) + seconds * 0.9) +
                               0.09 * sin(dot(p, vec2(-0.13, 0.31)) + seconds * 1.3) +
                               0.07 * sin(dot(p, vec2(0.47, -0.29)) + seconds * 1.7));
    worldNormal = vec3(0, 1, 0);
    vertexColour = colour;
    findShadows(worldPosition, worldNormal);
    gl_Position = toScreen * vec4(worldPosition, 1);
}
