// Softens the steps of edges in a picture that has one sample a pixel: the mean along an edge, never across it.
uniform sampler2D picture;
in vec2 place;
out vec4 screen;

float bright(vec2 at) {
    return dot(texture(picture, at).rgb, vec3(0.30, 0.55, 0.15));
}

void main() {
    vec2 pixel = 1.0 / vec2(textureSize(picture, 0));
    vec4 here = texture(picture, place);
    float middle = dot(here.rgb, vec3(0.30, 0.55, 0.15));
    float a = bright(place + vec2(-0.5, 0.5) * pixel), b = bright(place + vec2(0.5, 0.5) * pixel);
    float c = bright(place + vec2(-0.5, -0.5) * pixel), d = bright(place + vec2(0.5, -0.5) * pixel);
    float low = min(middle, min(min(a, b), min(c, d))), high = max(middle, max(max(a, b), max(c, d)));
    vec2 along = vec2(c + d - a - b, a + c - b - d);
    float least = min(abs(along.x), abs(along.y)) + max(0.03 * (a + b + c + d), 0.008);
    along = clamp(along / least, -8.0, 8.0) * pixel;
    vec4 near = 0.5 * (texture(picture, place - along / 6.0) + texture(picture, place + along / 6.0));
    vec4 wide = 0.5 * near + 0.25 * (texture(picture, place - along / 2.0) + texture(picture, place + along / 2.0));
    float found = dot(wide.rgb, vec3(0.30, 0.55, 0.15));
    screen = found < low || found > high ? near : wide;
}
