// Depth, texel by texel.
uniform sampler2D depths;
uniform vec3 from;
out vec4 screen;

void main() { gl_FragDepth = texelFetch(depths, ivec2(gl_FragCoord.xy + from.xy), 0).r; }
