// A rounded box with a tip, drawn exactly for each pixel. Texture coordinates are places around the middle of the box.
#pragma blend alpha
#pragma depth none
#pragma cull none

uniform vec4 _Size;
uniform float _Radius;
uniform vec4 _FillColor;
uniform float _OutlineWidth;
uniform float _OutlinePosition;  // 0 inside, 1 outside, 2 centred on the edge
uniform vec4 _OutlineColor;
uniform float _TipEnabled;
uniform vec4 _TipApex;
uniform vec4 _TipBaseA;
uniform vec4 _TipBaseB;
uniform float _TipRoundness;
Passed vec2 place;
Passed vec4 tint;

#ifdef VERTEX
vec4 Vertex() {
    place = Uv0.xy;
    tint = Premultiplied(Color);
    return WorldToClip * (ToWorld * vec4(Position, 1));
}
#else
// How far a point is outside; negative inside.
float Box(vec2 point) {
    float radius = clamp(_Radius, 0.0, min(_Size.x, _Size.y) / 2.0);
    vec2 beyond = abs(point) - _Size.xy / 2.0 + radius;
    return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
}

vec2 ToEdge(vec2 point, vec2 a, vec2 b) {
    vec2 edge = b - a, way = point - a;
    vec2 off = way - edge * clamp(dot(way, edge) / max(dot(edge, edge), 1e-6), 0.0, 1.0);
    return vec2(dot(off, off), way.x * edge.y - way.y * edge.x);
}
float Tip(vec2 point) {
    vec2 a = _TipApex.xy, b = _TipBaseA.xy, c = _TipBaseB.xy;
    float turn = sign((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x));
    vec2 ab = ToEdge(point, a, b), bc = ToEdge(point, b, c), ca = ToEdge(point, c, a);
    float off = sqrt(min(ab.x, min(bc.x, ca.x)));
    bool inside = max(turn * ab.y, max(turn * bc.y, turn * ca.y)) < 0.0;
    return (inside ? -off : off) - _TipRoundness;
}

vec4 Fragment() {
    float outside = Box(place);
    if (_TipEnabled > 0.5) outside = min(outside, Tip(place));
    float pixel = max(length(vec2(dFdx(place.x), dFdy(place.x))), 1e-6);
    float outer = _OutlinePosition < 0.5 ? 0.0 : _OutlinePosition < 1.5 ? _OutlineWidth : _OutlineWidth / 2.0;
    float covered = clamp(0.5 - (outside - outer) / pixel, 0.0, 1.0);
    float outlined = _OutlineWidth > 0.0 ? clamp(0.5 + (outside - outer + _OutlineWidth) / pixel, 0.0, 1.0) : 0.0;
    return mix(Premultiplied(_FillColor), Premultiplied(_OutlineColor), outlined) * covered * tint;
}
#endif
