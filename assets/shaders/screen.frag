// A picture as it is, and what is painted over it.
#include "painted.glsl"
uniform sampler2D picture;
in vec2 place;
out vec4 screen;

void main() { screen = withPainted(texture(picture, place), place); }
