// A plot while tiles land on it in a wave. Where a tile has landed the grass is gone, and the plinth glows for a moment.
#pragma keyword GRASS

#include "../Lighting.glsl"
uniform vec4 _PlinthRevealGrid;    // its corner, and the size of a cell
uniform vec4 _PlinthRevealCells;   // columns and rows
uniform vec4 _PlinthRevealWave;    // its origin, seconds per metre, and the most jitter
uniform vec4 _PlinthRevealTiming;  // seconds elapsed, of a tile's flight, and of the glow
Passed vec2 inCells;

#ifdef VERTEX
vec4 Vertex() {
    vec3 place = WorldPosition();
    inCells = (place.xz - _PlinthRevealGrid.xy) / _PlinthRevealGrid.zw;
    return LitVertex(place);
}
#else
float LandTime(vec2 cell) {
    vec2 centre = _PlinthRevealGrid.xy + (cell + 0.5) * _PlinthRevealGrid.zw;
    float jitter = fract(dot(cell, vec2(0.7548777, 0.5698403)));
    return _PlinthRevealTiming.y + distance(centre, _PlinthRevealWave.xy) * _PlinthRevealWave.z + _PlinthRevealWave.w * jitter;
}

vec4 Fragment() {
    float sinceLanding = _PlinthRevealTiming.x - LandTime(clamp(floor(inCells), vec2(0), _PlinthRevealCells.xy - 1.0));
#ifdef GRASS
    if (sinceLanding >= 0.0) discard;
    float glow = 0.35 * smoothstep(-_PlinthRevealTiming.y, 0.0, sinceLanding);
#else
    vec2 fromCentre = abs(fract(inCells) - 0.5);
    float seam = smoothstep(0.4, 0.5, max(fromCentre.x, fromCentre.y));
    float glow = step(0.0, sinceLanding) * (1.0 - smoothstep(0.0, _PlinthRevealTiming.z, sinceLanding)) * (1.0 - 0.4 * seam);
#endif
    return vec4(mix(LitColor(), UnlockGold, glow), 1);
}
#endif
