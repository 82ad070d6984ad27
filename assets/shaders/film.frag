// What a camera has filmed before a clear ground, also the light that it adds to what is behind.
#include "paint.glsl"

void main() {
    screen = texture(picture, place) * colour.a;
}
