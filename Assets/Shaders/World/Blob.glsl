// The soft shadow under a character, on a square whose texture coordinates run from -1 to 1.
#pragma blend alpha
#pragma depth test

uniform vec4 _BaseColor;
Passed vec2 uv;

#ifdef VERTEX
vec4 Vertex() {
    uv = Uv0.xy;
    // Towards the camera, which changes no pixel's place, but keeps it above kerbs and paving.
    vec3 place = (ToWorld * vec4(Position, 1)).xyz;
    return WorldToClip * vec4(place + normalize(CameraPosition - place) * 0.08, 1);
}
#else
vec4 Fragment() { return Premultiplied(_BaseColor) * (1.0 - smoothstep(0.45, 1.0, length(uv))); }
#endif
