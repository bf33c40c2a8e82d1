// Solid things of the world: a color, the mesh's own colors and a texture, in the world's light.
#pragma blend none
#pragma depth write
#pragma cull back
#pragma default _BaseColor 1 1 1 1
#pragma keyword _OCCLUSION_FADE_ON

#include "Lighting.glsl"
uniform sampler2D _MainTexture;
uniform vec4 _BaseColor;
uniform float _UnlockGlow;      // 0 none, 1 full
uniform float _OcclusionFade;   // 0 solid, 1 gone
Passed vec3 place;
Passed vec3 normal;
Passed vec3 tint;
Passed vec2 uv;

#ifdef VERTEX
vec4 Vertex() {
    place = (ToWorld * vec4(Position, 1)).xyz;
    normal = NormalToWorld(Normal);
    tint = Color.rgb * _BaseColor.rgb;
    uv = Uv0.xy;
    return WorldToClip * vec4(place, 1);
}
#else
vec4 Fragment() {
#ifdef _OCCLUSION_FADE_ON
    // Dissolves in a fine grain, so that what is solid needs no sorting.
    float grain = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
    if (grain < _OcclusionFade) discard;
#endif
    vec3 facing = normalize(normal);
    vec3 color = texture(_MainTexture, uv).rgb * tint * LightAt(place, facing);
    float rim = 1.0 - max(dot(facing, normalize(CameraPosition - place)), 0.0);
    return vec4(mix(color, vec3(1.0, 0.93, 0.62), _UnlockGlow * (0.35 + 0.65 * rim)), 1);
}
#endif
