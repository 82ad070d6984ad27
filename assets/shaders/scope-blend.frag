// Darkness with a round hole in its middle. The radius is a part of the picture's height.
#include "paint.glsl"
uniform float _InnerRadius = 0.05;

void main() {
    vec4 seen = pictured();
    seen.a *= smoothstep(_InnerRadius, _InnerRadius * 1.8, length(place - 0.5));
    shown(seen);
}
