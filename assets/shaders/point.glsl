// For vertex shaders of flat pictures: call put().
layout(location = 0) in vec3 at;
layout(location = 1) in vec2 onPicture;
layout(location = 2) in vec4 pointColour;
layout(location = 3) in vec4 pointEffect;
uniform mat4 toScreen;
uniform vec4 _MainTex_ST = vec4(1, 1, 0, 0);  // the part of the picture that is shown: its size, its lower left corner
out vec2 place;
out vec4 colour, effect;
out vec3 worldPosition;  // of what stands in the world

void put() {
    place = onPicture * _MainTex_ST.xy + _MainTex_ST.zw;
    colour = pointColour;
    effect = pointEffect;
    worldPosition = at;
    gl_Position = toScreen * vec4(at, 1);
}
