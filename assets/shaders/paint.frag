#include "paint.glsl"

void main() {
    shown(pictured());
}
