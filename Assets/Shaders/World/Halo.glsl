// The light around what is being unlocked: a ball or shell that is densest in its middle and has no outline.
#pragma blend alpha
#pragma depth test

uniform vec4 _BaseColor;
uniform float _UnlockGlow;
Passed float facing;

#ifdef VERTEX
vec4 Vertex() {
    vec3 place = (ToWorld * vec4(Position, 1)).xyz;
    facing = abs(dot(normalize(NormalToWorld(Normal)), normalize(CameraPosition - place)));
    return WorldToClip * vec4(place, 1);
}
#else
vec4 Fragment() { return Premultiplied(_BaseColor) * facing * facing * facing * min(_UnlockGlow, 1.0); }
#endif
