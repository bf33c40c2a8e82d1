// What stands before and after the text of every shader.
//
// A shader file gives the two functions below, and `Passed` variables between them:
//
//     #pragma blend alpha            // none, alpha, add, multiply
//     #pragma depth test             // none, test, write
//     #pragma cull none              // back, front, none
//     #pragma default _Tint 1 1 1 1  // what a material begins with; everything else is 0, and textures are white
//     #pragma keyword GLOWING        // one that materials may enable; it is then a defined name
//     #pragma animated               // it reads Time: while it is in view, every frame is drawn
//     uniform sampler2D _MainTexture;
//     uniform vec4 _Tint;
//     Passed vec2 uv;
//     #ifdef VERTEX
//     vec4 Vertex() { uv = Uv0.xy; return WorldToClip * ToWorld * vec4(Position, 1); }
//     #else
//     vec4 Fragment() { return texture(_MainTexture, uv) * Premultiplied(_Tint); }
//     #endif
//
// Textures and results carry colors multiplied by their alpha; vertex colors and properties don't.
#pragma once

constexpr const char* ShaderBeginning = R"(
precision highp float;
precision highp int;
uniform mat4 WorldToClip;
uniform vec3 CameraPosition, CameraRight, CameraUp, CameraForward;
uniform float Time;  // seconds of game time
vec4 Premultiplied(vec4 color) { return vec4(color.rgb * color.a, color.a); }
#ifdef VERTEX
#define Passed out
layout(location = 0) in vec3 Position;
layout(location = 1) in vec3 Normal;
layout(location = 2) in vec4 Color;
layout(location = 3) in vec4 Uv0;
layout(location = 4) in vec4 Uv1;
layout(location = 5) in vec4 Uv2;
layout(location = 6) in vec4 Uv3;
#ifdef INSTANCED
layout(location = 7) in mat4 ToWorld;
#else
uniform mat4 ToWorld;
#endif
// Not of length 1. Stays upright on whatever was scaled unevenly.
vec3 NormalToWorld(vec3 normal) {
    mat3 turn = mat3(ToWorld);
    mat3 cofactors = mat3(cross(turn[1], turn[2]), cross(turn[2], turn[0]), cross(turn[0], turn[1]));
    return cofactors * normal * (dot(cofactors[0], turn[0]) < 0.0 ? -1.0 : 1.0);
}
#else
#define Passed in
layout(location = 0) out vec4 Result;
#endif
#ifdef CLIPPED
uniform mat4 ClipFromWorld;
uniform vec4 ClipArea;  // centre and half the size
uniform float ClipRadius;
Passed vec2 clipPlace;
#endif
#line 1
)";

constexpr const char* ShaderEnd = R"(
#ifdef VERTEX
void main() {
    gl_Position = Vertex();
#ifdef CLIPPED
    clipPlace = (ClipFromWorld * (ToWorld * vec4(Position, 1))).xy;
#endif
}
#else
void main() {
    Result = Fragment();
#ifdef CLIPPED
    vec2 beyond = abs(clipPlace - ClipArea.xy) - ClipArea.zw + ClipRadius;
    float outside = length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - ClipRadius;
    float pixel = length(vec2(dFdx(clipPlace.x), dFdy(clipPlace.x)));
    Result *= clamp(0.5 - outside / max(pixel, 1e-6), 0.0, 1.0);
#endif
}
#endif
)";
