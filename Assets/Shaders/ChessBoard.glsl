// The board: squares in the colors of its mesh, a frame around them, and round corners. Texture coordinates are places around
// the middle of the outline.
#pragma blend alpha
#pragma depth none
#pragma cull none

uniform vec4 _Size;     // of the outline
uniform vec4 _Borders;  // left, right, bottom, top
uniform float _Radius;
uniform vec4 _BorderColor;
Passed vec2 place;
Passed vec4 square;

#ifdef VERTEX
vec4 Vertex() {
    place = Uv0.xy;
    square = Color;
    return WorldToClip * (ToWorld * vec4(Position, 1));
}
#else
// Below zero inside.
float Outside(vec2 point, vec2 size) {
    vec2 beyond = abs(point) - size * 0.5 + _Radius;
    return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - _Radius;
}

vec4 Fragment() {
    float pixel = max(length(vec2(dFdx(place.x), dFdy(place.x))), 1e-6);
    vec2 gridMiddle = (_Borders.xz - _Borders.yw) * 0.5;
    float outsideGrid = Outside(place - gridMiddle, _Size.xy - _Borders.xz - _Borders.yw);
    float frame = clamp(0.5 + outsideGrid / pixel, 0.0, 1.0);
    float covered = _Radius > 0.0 ? clamp(0.5 - Outside(place, _Size.xy) / pixel, 0.0, 1.0) : 1.0;
    return mix(Premultiplied(square), Premultiplied(_BorderColor), frame) * covered;
}
#endif
