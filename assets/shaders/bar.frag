// A bar that fills from the left, notched every tenth. What is not filled keeps a shade of it.
#include "paint.glsl"
uniform float _Progress = 1.0, _Fill = 1.0, MinX = 0.0, MaxX = 1.0;
uniform vec4 empty = vec4(0.06, 0.09, 0.11, 0.75);

void main() {
    float edge = mix(MinX, MaxX, clamp(min(_Progress, _Fill), 0.0, 1.0)), soft = fwidth(place.x);
    float notch = step(fract(place.x * 10.0), soft * 10.0) * step(0.05, place.x);
    vec4 seen = pictured();
    shown(mix(seen, vec4(empty.rgb, empty.a * seen.a), max(notch, smoothstep(edge - soft, edge + soft, place.x))));
}
