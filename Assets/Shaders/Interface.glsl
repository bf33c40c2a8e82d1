// Everything flat: sprites, pictures, texts and shapes of the interface.
#pragma blend alpha
#pragma depth test
#pragma cull none

uniform sampler2D _MainTexture;
Passed vec2 uv;
Passed vec4 tint;

#ifdef VERTEX
vec4 Vertex() {
    uv = Uv0.xy;
    tint = Premultiplied(Color);
    return WorldToClip * (ToWorld * vec4(Position, 1));
}
#else
vec4 Fragment() { return texture(_MainTexture, uv) * tint; }
#endif
