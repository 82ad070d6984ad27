// For fragment shaders of flat pictures: call shown() with the finished colour.
uniform sampler2D picture;
uniform float isMultiplied;  // the picture of a camera, whose colours hold their alpha already
uniform vec4 _Color = vec4(1);
uniform float _GrayscaleFactor = 0.0, _Alpha = 1.0;
in vec2 place;
in vec4 colour, effect;      // effect.x: greyness
out vec4 screen;

vec4 tinted(vec4 seen) {
    return seen * colour * vec4(_Color.rgb, _Color.a * _Alpha);
}

vec4 pictured() {
    vec4 seen = texture(picture, place);
    if (isMultiplied > 0.0 && seen.a > 0.0) seen.rgb /= seen.a;
    return tinted(seen);
}

void shown(vec4 seen) {
    seen.rgb = mix(seen.rgb, vec3(dot(seen.rgb, vec3(0.30, 0.59, 0.11))), max(effect.x, _GrayscaleFactor));
    screen = vec4(seen.rgb * seen.a, seen.a);
}
