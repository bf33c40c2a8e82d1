// The shaders that the engine itself needs, whatever the assets hold.
#pragma once

// Everything flat: sprites, pictures, texts and shapes of the interface.
constexpr const char* FlatShaderSource = R"(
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
)";

// For the shadow map. Both sides count, since leaves and awnings have only one.
constexpr const char* DepthShaderSource = R"(
#pragma cull none

#ifdef VERTEX
vec4 Vertex() { return WorldToClip * (ToWorld * vec4(Position, 1)); }
#else
vec4 Fragment() { return vec4(1); }
#endif
)";
