// A picture at half its size.
uniform sampler2D picture;
in vec2 place;
out vec4 screen;

void main() { screen = texture(picture, place); }
