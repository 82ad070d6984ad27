// Flat pictures in the world. The air before them changes so little across one that its corners tell enough.
#include "point.glsl"
#include "air.glsl"
out vec4 fog;  // its colour on the screen, and how much it hides

void main() {
    put();
    fog = vec4(graded(fogColour(at)), fogAt(at));
}
