// One colour of the screen, in thermal vision too.
uniform vec4 _RimCol = vec4(1.0, 0.72, 0.28, 1);
out vec4 screen;

void main() {
    screen = vec4(_RimCol.rgb, 1);
}
