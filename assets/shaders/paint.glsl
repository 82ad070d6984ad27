// For fragment shaders of flat pictures: call shown() with the finished colour.
uniform sampler2D picture;
uniform float isMultiplied;  // the picture of a camera, whose colours hold their alpha already
in vec2 place;
in vec4 colour, effect;      // effect.x: greyness
out vec4 screen;

vec4 pictured() {
    vec4 seen = texture(picture, place);
    if (isMultiplied > 0.0 && seen.a > 0.0) seen.rgb /= seen.a;
    return seen * colour;
}

void shown(vec4 seen) {
    seen.rgb = mix(seen.rgb, vec3(dot(seen.rgb, vec3(0.30, 0.59, 0.11))), effect.x);
    screen = vec4(seen.rgb * seen.a, seen.a);
}
