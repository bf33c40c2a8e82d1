// The light of the world: one sun, the sky all around, and a few lamps.
uniform vec3 _SunDirection, _SunColour, _SkyColour, _GroundColour;
uniform vec4 _LampPlaces[4];  // and how far each reaches
uniform vec3 _LampColours[4];

vec3 LightAt(vec3 place, vec3 normal) {
    // Shadows stay soft and readable: the light wraps around edges.
    float facing = dot(normal, -_SunDirection);
    vec3 light = _SunColour * smoothstep(-0.25, 1.0, facing) + mix(_GroundColour, _SkyColour, normal.y * 0.5 + 0.5);
    for (int i = 0; i < 4; ++i) {
        vec3 toLamp = _LampPlaces[i].xyz - place;
        float far = min(length(toLamp) / _LampPlaces[i].w, 1.0);
        light += _LampColours[i] * (1.0 - far) * (1.0 - far) * max(dot(normal, normalize(toLamp)) * 0.6 + 0.4, 0.0);
    }
    return light;
}
