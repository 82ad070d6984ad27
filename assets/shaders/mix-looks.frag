// A colour cube between two others.
uniform sampler2D _RgbTex, _LerpRgbTex;
uniform float _LerpAmount = 0.0;
in vec2 place;
out vec4 screen;

void main() {
    screen = mix(textureLod(_RgbTex, place, 0.0), textureLod(_LerpRgbTex, place, 0.0), _LerpAmount);
}
