// Light effects on a disc of radius 1, as strong as "_UnlockGlow": a soft spot, a ring, or turning rays that face the camera.
#pragma blend alpha
#pragma depth test
#pragma cull none
#pragma animated
#pragma keyword RING
#pragma keyword RAYS
#pragma default _UnlockGlow 1

uniform vec4 _BaseColor, _OtherColor;  // in the middle and at the rim
uniform float _UnlockGlow;
Passed vec2 onDisc;
Passed float aboveGround;

#ifdef VERTEX
vec4 Vertex() {
    onDisc = Position.xz;
#ifdef RAYS
    vec3 place = ToWorld[3].xyz + (CameraRight * onDisc.x + CameraUp * onDisc.y) * length(ToWorld[0].xyz);
#else
    vec3 place = (ToWorld * vec4(Position, 1)).xyz;
#endif
    aboveGround = place.y / length(ToWorld[0].xyz);
    return WorldToClip * vec4(place, 1);
}
#else
float Fan(float angle, float count) { return smoothstep(-0.1, 0.5, sin(angle * count)); }

vec4 Fragment() {
    float radius = length(onDisc);
#if defined(RAYS)
    float angle = atan(onDisc.y, onDisc.x);
    float rays = 0.75 * Fan(angle + Time * 0.3, 11.0) + 0.25 * Fan(angle - Time * 0.2, 7.0);
    float density = mix(1.0, rays, smoothstep(0.1, 0.5, radius)) * (1.0 - smoothstep(0.5, 0.98, radius));
    density *= smoothstep(0.02, 0.16, aboveGround);  // or the ground would cut it off in a line
#elif defined(RING)
    float density = smoothstep(0.62, 0.93, radius) * (1.0 - smoothstep(0.94, 0.98, radius));
#else
    float density = 1.0 - smoothstep(0.35, 0.98, radius);
#endif
    return Premultiplied(mix(_BaseColor, _OtherColor, smoothstep(0.2, 0.9, radius))) * density * min(_UnlockGlow, 1.0);
}
#endif
