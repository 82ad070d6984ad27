// A plain picture behind things that are shown alone: one colour in the middle, another in the corners.
uniform vec4 middle, corners;
in vec2 spot;
out vec4 screen;

void main() {
    screen = mix(middle, corners, clamp(length(spot * vec2(0.8, 0.67) - vec2(0, 0.05)), 0.0, 1.0));
    screen.rgb *= screen.a;
}
