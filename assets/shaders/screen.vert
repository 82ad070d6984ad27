// One triangle over the whole picture.
#include "air.glsl"
uniform float upwards = 1.0;  // half the height of what the camera sees, a metre before it
out vec3 direction;           // from the camera through this place
out vec2 place, spot;         // 0 to 1, -1 to 1

void main() {
    spot = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    place = spot * 0.5 + 0.5;
    direction = cameraAhead + cameraRight * (spot.x * upwards * aspect) + cameraUp * (spot.y * upwards);
    gl_Position = vec4(spot, 1, 1);
}
