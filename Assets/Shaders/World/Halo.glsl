// The light around what is being unlocked: a ball or shell that is brightest in its middle and has no outline.
#pragma blend add
#pragma depth test

uniform vec3 _BaseColor;
uniform float _UnlockGlow;
Passed float facing;

#ifdef VERTEX
vec4 Vertex() {
    vec3 place = (ToWorld * vec4(Position, 1)).xyz;
    facing = abs(dot(normalize(NormalToWorld(Normal)), normalize(CameraPosition - place)));
    return WorldToClip * vec4(place, 1);
}
#else
vec4 Fragment() { return vec4(_BaseColor * facing * facing * facing * _UnlockGlow, 0); }
#endif
