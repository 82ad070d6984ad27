// What every shader of the world knows, and what it shares: the sky, fog, and the last step to the screen.
// Colours are amounts of light until graded() makes them colours of the screen.
layout(std140) uniform Surroundings {
    mat4 toShadow[2];  // from the world to the near and the far half of the shadow map, 0 to 1
    vec3 skyTop;
    float sunStrength;
    vec3 horizon;
    float skyStrength;
    vec3 sunColour;
    float sunGlow;
    vec3 shade;
    float fogDensity;  // a metre
    vec3 groundDark;
    float exposure;
    vec3 towardsSun;
    float fade;
    vec3 eye;
    float seconds;
    vec3 cameraRight;
    float clouds;
    vec3 cameraUp;
    float aspect;  // the picture's width, in heights
    vec3 cameraAhead;
    int lampCount;
    vec4 shadowEdge[2];  // xy: softness, z: metres that a surface looks up along its normal, w: see sunlit()
    vec4 lampPlace[4];  // w: reach in metres
    vec4 lampColour[4];
};

float cell(vec2 p) {
    return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453);
}

float noise(vec2 p) {
    vec2 i = floor(p), f = p - i;
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(cell(i), cell(i + vec2(1, 0)), f.x), mix(cell(i + vec2(0, 1)), cell(i + vec2(1, 1)), f.x), f.y);
}

// The sky without clouds: also what water mirrors and what fog fades to.
vec3 skyColour(vec3 view) {
    float up = sqrt(clamp(view.y, 0.0, 1.0)), soon = sqrt(up * sqrt(up));  // to the power of 0.5 and 0.375
    vec3 colour = mix(horizon, skyTop, vec3(mix(soon, up, 0.2), up, sqrt(soon * up)));  // red goes first
    float near = max(0.0, dot(view, towardsSun));
    float near2 = near * near, near4 = near2 * near2, near8 = near4 * near4, near16 = near8 * near8;
    float haze = near4 * near2 * near, halo = near16 * near16 * near16 * near8 * near4;
    return colour + sunColour * (sunGlow * haze + 0.5 * halo) * step(0.001, sunStrength);
}

// How much of a point the air hides: more with distance, less high up.
float fogAt(vec3 position) {
    float away = distance(position, eye) * fogDensity;
    float fog = 1.0 - exp(-away * sqrt(sqrt(away)));
    return fog * clamp(1.15 - position.y * 0.0016, 0.35, 1.0);
}

// In the colour of the sky behind it.
vec3 fogColour(vec3 position) {
    vec3 view = normalize(position - eye);
    return skyColour(vec3(view.x, max(0.02, view.y * 0.3), view.z));
}

vec3 withFog(vec3 colour, vec3 position) {
    return mix(colour, fogColour(position), fogAt(position));
}

// A cube of colours, 32 slices of 32 x 32 side by side: the slice is blue, the column red, the row green. None: no change.
uniform sampler2D _LutTex;

vec3 lookedUp(vec3 colour) {
#ifndef LOOK  // is there one?
    return colour;
#endif
    vec3 at = colour * 31.0;
    float slice = floor(at.b + 0.5);  // what it changes there holds for the blues around it too
    vec2 place = vec2((slice * 32.0 + at.r + 0.5) / 1024.0, 1.0 - (at.g + 0.5) / 32.0);
    vec3 found = textureLod(_LutTex, place, 0.0).rgb;
    return vec3(found.rg, found.b + colour.b - slice / 31.0);
}

#ifdef INFRA_ON
// Thermal vision: what is cold shows its brightness alone, in the scene's colour.
uniform vec4 _infraColor = vec4(0.24, 0.44, 0.66, 1);

vec3 cold(vec3 colour) {
    float bright = dot(colour * exposure, vec3(0.30, 0.55, 0.15));
    return mix(vec3(0.03, 0.03, 0.10), _infraColor.rgb, 0.75 * smoothstep(0.0, 1.1, sqrt(max(bright, 0.0))));
}
#endif

// From a colour of the screen to its amount of light, x^2.2: without pow, true to half a step of 256.
vec3 toLight(vec3 seen) {
    return seen * seen * (0.3715 + 0.8994 * sqrt(seen) - 0.2725 * seen);
}

// A film curve and back to a colour of the screen, in one: a fit to both, true to less than a step of 256.
vec3 onFilm(vec3 light) {
    vec3 root = sqrt(max(light, 0.0));
    return min(root * (0.5893 + root * (0.3342 + 5.696 * root)) / (1.0 + root * root * (1.2047 + 5.444 * root)), 1.0);
}

// Exposure, a little less colour, the film, and the scene's own look.
vec3 graded(vec3 colour) {
#ifdef INFRA_ON
    return cold(colour);
#endif
    colour *= exposure;
    colour = mix(colour, vec3(dot(colour, vec3(0.30, 0.55, 0.15))), fade);
    return lookedUp(onFilm(colour));
}
