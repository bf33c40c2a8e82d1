// The light of the world: one sun and the shadows that it throws, the sky all around, and a few lamps.
uniform vec3 _SunDirection, _SunColor, _SkyColor, _GroundColor;
uniform vec4 _LampPlaces[4];  // and how far each reaches
uniform vec4 _LampColors[4];
uniform highp sampler2DShadow _ShadowMap;
uniform mat4 _ShadowFromWorld;
uniform float _ShadowStep;

// How much of the sun gets there.
float SunAt(vec3 place, vec3 normal) {
    vec3 at = (_ShadowFromWorld * vec4(place + normal * _ShadowStep * 2.0, 1)).xyz;
    if (at != clamp(at, 0.0, 1.0)) return 1.0;
    const float apart = 0.75 / 1024.0;
    return (texture(_ShadowMap, at + vec3(-apart, -apart, 0)) + texture(_ShadowMap, at + vec3(apart, -apart, 0)) +
            texture(_ShadowMap, at + vec3(-apart, apart, 0)) + texture(_ShadowMap, at + vec3(apart, apart, 0))) * 0.25;
}

vec3 LightAt(vec3 place, vec3 normal) {
    // The light wraps around edges a little, which keeps small things readable.
    float facing = smoothstep(-0.25, 1.0, dot(normal, -_SunDirection));
    vec3 light = mix(_GroundColor, _SkyColor, normal.y * 0.5 + 0.5);
    if (facing > 0.0) light += _SunColor * facing * SunAt(place, normal);
    for (int i = 0; i < 4; ++i) {
        vec3 toLamp = _LampPlaces[i].xyz - place;
        float far = min(length(toLamp) / _LampPlaces[i].w, 1.0);
        light += _LampColors[i].rgb * (1.0 - far) * (1.0 - far) * max(dot(normal, normalize(toLamp)) * 0.6 + 0.4, 0.0);
    }
    return light;
}
