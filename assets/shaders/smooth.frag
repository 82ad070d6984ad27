// Softens the steps of edges in a picture that has one sample a pixel: the mean along an edge, never across it. Green is
// bright enough to find edges by.
#extension GL_ARB_texture_gather : enable
#extension GL_ARB_gpu_shader5 : enable
uniform sampler2D picture;
in vec2 place;
out vec4 screen;

void main() {
    vec2 pixel = 1.0 / vec2(textureSize(picture, 0));
    vec4 around = textureGather(picture, place, 1);
    float low = min(min(around.x, around.y), min(around.z, around.w));
    float high = max(max(around.x, around.y), max(around.z, around.w));
    vec2 along = vec2(around.w + around.z - around.x - around.y, around.x + around.w - around.y - around.z);
    float least = min(abs(along.x), abs(along.y)) + max(0.03 * dot(around, vec4(1)), 0.008);
    along = clamp(along / least, -8.0, 8.0) * pixel;
    vec4 near = texture(picture, place);
    vec4 wide = 0.5 * near + 0.25 * (texture(picture, place - along / 2.5) + texture(picture, place + along / 2.5));
    screen = wide.g < low || wide.g > high ? near : wide;
}
