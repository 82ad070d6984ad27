// What is painted over the cameras' picture.
uniform sampler2D painted;

vec4 withPainted(vec4 seen, vec2 place) {
    vec4 over = texture(painted, place);
    return vec4(over.rgb + seen.rgb * (1.0 - over.a), 1);
}
