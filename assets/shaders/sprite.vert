// Flat pictures in the world. The air before them changes so little across one that its corners tell enough.
#include "point.glsl"
#include "air.glsl"
#include "shadowed.glsl"
out vec4 fog;  // its colour on the screen, and how much it hides

void main() {
    put();
    findShadows(at, vec3(0, 1, 0));
    fog = vec4(graded(fogColour(at)), fogAt(at));
}
