// Particles that are born again and again, moved by the time alone: round puffs, or leaves that tumble.
#pragma blend alpha
#pragma depth test
#pragma cull none
#pragma animated
#pragma keyword LEAVES

uniform float _Lifetime;
uniform vec3 _Drift;     // the way of a whole life, in metres
uniform float _Flutter;  // how far they swing aside
uniform vec2 _Radii;     // at the beginning and at the end
uniform vec4 _BaseColor, _OtherColor;
Passed vec2 corner;
Passed vec4 tint;

#ifdef VERTEX
vec4 Vertex() {
    float own = Uv0.w, age = fract(Time / _Lifetime + Uv0.z + dot(ToWorld[3].xz, vec2(0.37, 0.71)));
    float swing = age * 11.0 + own * 40.0;
    vec3 place = (ToWorld * vec4(Position, 1)).xyz + _Drift * age + vec3(sin(swing), 0, cos(swing * 0.7)) * _Flutter * sqrt(age);
    corner = Uv0.xy;
    tint = Premultiplied(mix(_BaseColor, _OtherColor, own));

    vec2 offset = corner * mix(_Radii.x, _Radii.y, age) * (0.8 + 0.4 * own) * smoothstep(0.0, 0.08, age);
#ifdef LEAVES
    float turn = own * 6.3 + 1.2 * cos(swing);
    offset *= min(distance(place, CameraPosition) / 22.0, 1.0);  // sized for the view from above, and too large up close
    offset.y *= 0.65 + 0.35 * sin(swing * 1.6);
    offset = mat2(cos(turn), sin(turn), -sin(turn), cos(turn)) * offset * (1.0 - smoothstep(0.88, 1.0, age));
#else
    tint *= 1.0 - smoothstep(0.25, 1.0, age);
#endif
    return WorldToClip * vec4(place + CameraRight * offset.x + CameraUp * offset.y, 1);
}
#else
vec4 Fragment() {
#ifdef LEAVES
    return tint * (1.0 - smoothstep(-0.1, 0.0, abs(corner.y) - 0.62 * (1.0 - corner.x * corner.x)));
#else
    float light = 0.95 + 0.05 * corner.y;
    return tint * vec4(light, light, 1, 1) * (1.0 - smoothstep(0.7, 1.0, length(corner)));
#endif
}
#endif
