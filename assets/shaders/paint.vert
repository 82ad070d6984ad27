// Flat pictures: menus and what is drawn over them.
#include "point.glsl"

void main() {
    put();
}
