// The light of the world: one sun and its shadows, the sky all around, a few lamps, and haze. Colors are sRGB throughout.
// All light is worked out at the vertices, twice: in the shade and in the sun. A pixel only chooses between the two.
//
// A shader that includes this ends its vertex stage with LitVertex, and begins its fragment stage with LitColor.
#pragma default _BaseColor 1 1 1 1
#pragma default _Intensity 1
#pragma keyword _OCCLUSION_FADE_ON
#pragma keyword SOFT_SHADOWS

uniform vec4 _BaseColor;
uniform float _Intensity;      // of a bulb: 0 off, 1 on
uniform float _Softness;       // 0 for things, 1 for characters, whose faces never fall dark
uniform float _UnlockGlow;     // 0 none, 1 full
uniform float _OcclusionFade;  // 0 solid, 1 gone

uniform vec3 _SunDirection, _SunColor, _SkyColor, _GroundColor;
uniform float _Haze;
uniform int _LampCount;
uniform vec4 _LampPlaces[4];  // and how far each reaches
uniform vec4 _LampColors[4];
uniform highp sampler2DShadow _ShadowMap;
uniform mat4 _ShadowFromWorld;
uniform vec3 _ShadowTexel;  // as a part of the map's width and height, and in metres

Passed vec3 shade, sunlit, inShadowMap;

const vec3 UnlockGold = vec3(1.0, 0.93, 0.62);

#ifdef VERTEX
vec3 WorldPosition() { return (ToWorld * vec4(Position, 1)).xyz; }

vec3 LampsAt(vec3 place, vec3 normal) {
    vec3 light = vec3(0);
    for (int i = 0; i < _LampCount; ++i) {
        vec3 toLamp = _LampPlaces[i].xyz - place;
        float far = length(toLamp) + 0.001, near = max(1.0 - far / _LampPlaces[i].w, 0.0);
        light += _LampColors[i].rgb * near * near * max(dot(normal, toLamp) / far * 0.6 + 0.4, 0.0);
    }
    return light;
}

// Begins a little behind the ground that the camera looks at. Below 0 it deepens the foreground.
float HazeAt(float far) {
    float focus = abs(CameraPosition.y) / max(-CameraForward.y, 0.25);
    return clamp((far - focus * 1.07) * _Haze, -0.14, 0.5);
}

// A vertex color holds paint times occlusion, and its alpha is 1 minus its glow.
vec4 LitVertex(vec3 place) {
    vec3 normal = normalize(NormalToWorld(Normal));
    vec3 paint = Color.rgb * _BaseColor.rgb * (0.5 + 0.5 * _Intensity);
    vec3 toEye = CameraPosition - place;
    float far = length(toEye), facing = max(dot(normal, toEye) / far, 0.0), edge = 1.0 - facing;

    vec3 ambient = mix(_GroundColor, _SkyColor, max(normal.y, 0.0)) + 0.05 * facing;
    ambient = mix(ambient, _GroundColor + vec3(0.04, 0.02, -0.01) + 0.08 * facing, _Softness);
    vec3 dim = paint * mix(paint, vec3(1), 0.72) * ambient + vec3(0, 0.01, 0.06);  // richer and bluer, not only darker
    float toSun = smoothstep(-0.1 - 0.2 * _Softness, 0.85, dot(normal, -_SunDirection));
    vec3 bright = mix(dim, max(paint * _SunColor, dim * step(_SunColor.r, 0.9)), toSun);

    vec3 added = paint * LampsAt(place, normal) + edge * edge * edge * _Softness * (0.16 + 0.1 * normal.y);
    float haze = HazeAt(far), glow = min(_UnlockGlow * (0.45 + 0.55 * edge), 1.0);
    shade = mix(mix(mix(paint, dim, Color.a) + added, vec3(0.93, 0.90, 0.92), haze), UnlockGold, glow);
    sunlit = mix(mix(mix(paint, bright, Color.a) + added, vec3(1.0, 0.95, 0.88), haze), UnlockGold, glow);

    inShadowMap = (_ShadowFromWorld * vec4(place + (normal * 1.8 - _SunDirection) * _ShadowTexel.z, 1)).xyz;
    return WorldToClip * vec4(place, 1);
}
#else
float SunHere() {
#ifdef SOFT_SHADOWS
    vec3 a = vec3(0.95, 0.4, 0) * _ShadowTexel, b = vec3(-0.4, 0.95, 0) * _ShadowTexel;
    return 0.25 * (texture(_ShadowMap, inShadowMap + a) + texture(_ShadowMap, inShadowMap - a) +
                   texture(_ShadowMap, inShadowMap + b) + texture(_ShadowMap, inShadowMap - b));
#else
    return texture(_ShadowMap, inShadowMap);
#endif
}

vec3 LitColor() {
#ifdef _OCCLUSION_FADE_ON
    // Dissolves in a fine grain, so that what is solid needs no sorting.
    float grain = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
    if (grain < _OcclusionFade) discard;
#endif
    return mix(shade, sunlit, SunHere());
}
#endif
