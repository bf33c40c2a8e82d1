// Water in the mesh's own colors, with ripples and glints that wander over it and run down what falls.
#pragma animated

#include "../Lighting.glsl"
Passed vec2 surface;

#ifdef VERTEX
vec4 Vertex() {
    vec3 place = WorldPosition();
    float falling = 1.0 - step(0.8, abs(normalize(NormalToWorld(Normal)).y));
    surface = vec2(place.x - Time * 0.22, place.z + falling * (place.y + Time * 1.1));
    return LitVertex(place);
}
#else
vec4 Fragment() {
    float along = sin(surface.x * 2.3 + 2.2 * sin(surface.y * 2.9 + Time * 0.5));
    float across = sin(surface.y * 7.1 + Time * 0.9 + 1.1 * sin(surface.x * 1.7 - Time * 0.7));
    float ripple = along * across;
    vec3 color = LitColor() + vec3(0.035, 0.045, 0.03) * smoothstep(-0.1, 0.5, ripple) - 0.012;
    return vec4(mix(color, vec3(0.92, 1.0, 0.98), 0.7 * smoothstep(0.91, 0.97, ripple)), 1);
}
#endif
