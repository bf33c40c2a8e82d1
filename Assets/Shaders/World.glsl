// Solid things of the world: the mesh's own colors, and perhaps a texture, in the world's light.
#pragma keyword TEXTURED

#include "Lighting.glsl"
#ifdef TEXTURED
uniform sampler2D _MainTexture;
Passed vec2 uv;
#endif

#ifdef VERTEX
vec4 Vertex() {
#ifdef TEXTURED
    uv = Uv0.xy;
#endif
    return LitVertex(WorldPosition());
}
#else
vec4 Fragment() {
    vec3 color = LitColor();
#ifdef TEXTURED
    color *= texture(_MainTexture, uv).rgb;
#endif
    return vec4(color, 1);
}
#endif
