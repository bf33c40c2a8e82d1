// Leaves, flowers and cloth. The wind goes by the place in the world, so that joined meshes move as single ones do.
#pragma animated

#include "../Lighting.glsl"
uniform vec2 _WindHeights;  // where the movement begins, and where it is full
uniform vec2 _Wind;         // how far slow gusts and the quick flutter move it, in metres

#ifdef VERTEX
// From -1 to 1 and back within one unit; far cheaper than a sine.
vec2 Waves(vec2 phases) {
    vec2 zigzag = abs(fract(phases) * 2.0 - 1.0);
    return zigzag * zigzag * (6.0 - 4.0 * zigzag) - 1.0;
}

vec4 Vertex() {
    vec3 place = WorldPosition();
    vec2 waves = Waves(vec2(dot(place, vec3(-0.06, -0.03, -0.04)) + Time * 0.23, dot(place, vec3(0.41, 0.53, 0.37)) + Time * 0.6));
    float height = clamp((place.y - _WindHeights.x) / (_WindHeights.y - _WindHeights.x), 0.0, 1.0);
    return LitVertex(place + height * (vec3(1, 0, 0.4) * waves.x * _Wind.x + vec3(0.5, 0.5, -0.7) * waves.y * _Wind.y));
}
#else
vec4 Fragment() { return vec4(LitColor(), 1); }
#endif
