// Softens the steps of edges in a picture that has one sample a pixel: the mean along an edge, never across it. Green is
// bright enough to find edges by.
#include "painted.glsl"
uniform sampler2D picture;
in vec2 place;
out vec4 screen;

void main() {
    ivec2 size = textureSize(picture, 0), at = clamp(ivec2(place * vec2(size) - 0.5), ivec2(0), size - 2);
    vec2 pixel = 1.0 / vec2(size);
    float a = texelFetch(picture, at + ivec2(0, 1), 0).g, b = texelFetch(picture, at + ivec2(1, 1), 0).g;
    float c = texelFetch(picture, at, 0).g, d = texelFetch(picture, at + ivec2(1, 0), 0).g;
    float low = min(min(a, b), min(c, d)), high = max(max(a, b), max(c, d));
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    float least = min(abs(along.x), abs(along.y)) + max(0.03 * (a + b + c + d), 0.008);
    along = clamp(along / least, -8.0, 8.0) * pixel;
    vec4 near = 0.5 * (texture(picture, place - along / 6.0) + texture(picture, place + along / 6.0));
    vec4 wide = 0.5 * near + 0.25 * (texture(picture, place - along / 2.0) + texture(picture, place + along / 2.0));
    screen = withPainted(wide.g < low || wide.g > high ? near : wide, place);
}
