// Depth, texel by texel.
uniform sampler2D depths;
out vec4 screen;

void main() { gl_FragDepth = texelFetch(depths, ivec2(gl_FragCoord.xy), 0).r; }
