// Eyes and mouths: one tile of an atlas, on a sheet just off the skin.
#pragma blend alpha
#pragma depth test
#pragma default _MainTex_ST 1 1 0 0

#include "../Lighting.glsl"
uniform sampler2D _MainTexture;
uniform vec4 _MainTex_ST;  // scale and offset
Passed vec2 uv;

#ifdef VERTEX
vec4 Vertex() {
    uv = Uv0.xy * _MainTex_ST.xy + _MainTex_ST.zw;
    return LitVertex(WorldPosition());
}
#else
vec4 Fragment() { return vec4(LitColor(), 1) * texture(_MainTexture, uv); }
#endif
