// A ring that fills clockwise from the top. Lengths are parts of the picture's width.
#include "paint.glsl"
uniform float _Angle = 1.0, _Radius = 0.4, _Thickness = 0.03;

void main() {
    vec2 at = place - 0.5;
    float radius = length(at), soft = fwidth(radius) + 0.0001;
    float band = smoothstep(_Thickness * 0.5 + soft, _Thickness * 0.5 - soft, abs(radius - _Radius));
    float turned = fract(atan(at.x, at.y) / 6.2831853 + 1.0);
    vec4 seen = pictured();
    seen.a *= _Angle >= 1.0 || turned < _Angle ? band : 0.0;
    shown(seen);
}
