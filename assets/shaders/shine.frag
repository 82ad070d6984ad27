// A bright band that sweeps over a picture.
#include "paint.glsl"
uniform float _Progress = -0.4;

void main() {
    vec4 seen = pictured();
    float away = abs(place.x + (place.y - 0.5) * 0.35 - _Progress);
    seen.rgb += 0.7 * smoothstep(0.16, 0.0, away);
    shown(seen);
}
