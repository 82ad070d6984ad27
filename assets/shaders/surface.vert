// Everything that is a mesh. Many copies are drawn in one call: `place` is one for each.
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 colour;  // alpha: how open it is to the sky
layout(location = 3) in vec2 onPicture;
layout(location = 4) in vec2 onLightMap;
layout(location = 5) in vec4 placeX;  // rows of its matrix to the world
layout(location = 6) in vec4 placeY;
layout(location = 7) in vec4 placeZ;
layout(location = 8) in vec4 lightPart;
uniform mat4 toScreen;
uniform float wind = 0.0;  // leaves sway
uniform float heat = 0.0;
uniform vec4 _MainTex_ST = vec4(1, 1, 0, 0);  // the part of the picture that is shown: its size, its lower left corner
uniform vec4 tint = vec4(1), _Color = vec4(1);
#include "air.glsl"
#include "shadowed.glsl"
out vec3 worldPosition, worldNormal;
out vec4 vertexColour;
out vec2 place, lightPlace;
#if defined(WEATHERED) || defined(GRAINED) || defined(SCALES)
out vec3 ownPlace, ownNormal;  // on the thing itself, as it rests
#endif
#ifdef WILD
uniform sampler2D wear;
out vec2 widest;
#endif

#ifdef HULL
uniform float outline = 2.0;  // pixels of a picture 720 high
#endif

void main() {
    vec4 at = vec4(position, 1);
    worldPosition = vec3(dot(placeX, at), dot(placeY, at), dot(placeZ, at));
    worldPosition.x += wind * position.y * position.y * sin(seconds * 1.1 + placeX.w * 0.13 + placeZ.w * 0.17);
    worldNormal = vec3(dot(placeX.xyz, normal), dot(placeY.xyz, normal), dot(placeZ.xyz, normal));
    vertexColour = vec4(colour.rgb * toLight(_Color.rgb) * tint.rgb, colour.a);
    vec3 seenSide = normalize(worldNormal);
#ifdef HAS_twoSided
    if (dot(seenSide, eye - worldPosition) < 0.0) seenSide = -seenSide;
#endif
    findShadows(worldPosition, seenSide);
    place = onPicture * _MainTex_ST.xy + _MainTex_ST.zw;
    lightPlace = onLightMap * lightPart.xy + lightPart.zw;
#if defined(WEATHERED) || defined(GRAINED)
    ownPlace = position;
    ownNormal = normal;
#ifdef WILD
    vec2 turned = mat2(0.8, 0.6, -0.6, 0.8) * position.xz + position.y * vec2(0.7, 0.4);
    widest = textureLod(wear, turned * 0.017, 3.0).rg;
#endif
#elif defined(SCALES)
    ownPlace = vec3(onPicture, onLightMap.x);
    ownNormal = vec3(0);
#endif
    gl_Position = toScreen * vec4(worldPosition, 1);
#ifdef HULL
    vec2 outwards = (toScreen * vec4(worldNormal, 0)).xy * vec2(aspect, 1);
    gl_Position.xy += normalize(outwards + 1e-6) / vec2(aspect, 1) * (outline / 360.0 * gl_Position.w);
#endif
#ifdef INFRA_ON
    // Thermal vision looks into a body: its organs count as nearer, yet lie behind what stands before it.
    if (heat >= 1.0) {
        vec4 nearer = toScreen * vec4(worldPosition - normalize(worldPosition - eye) * 2.0, 1);
        float nearest = mix(-gl_Position.w, gl_Position.z, 0.01);  // that is still shown
        gl_Position.z = nearer.w > 0.0 ? max(nearer.z / nearer.w * gl_Position.w, nearest) : nearest;
    }
#endif
}
