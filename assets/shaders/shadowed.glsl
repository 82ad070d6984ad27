// For vertex shaders whose surfaces lie in shadows: call findShadows(). To find the place on the shadow map for each
// pixel would take the processor much longer. After air.glsl.
out vec3 onNearShadows, onFarShadows;  // 0 to 1 in a half of the map; beyond it where there are none

vec3 onShadows(int part, vec3 position, vec3 normal) {
    return (toShadow[part] * vec4(position + normal * shadowEdge[part].z, 1)).xyz;
}

void findShadows(vec3 position, vec3 normal) {
    onNearShadows = onShadows(0, position, normal);
    onFarShadows = onShadows(1, position, normal);
}
