// An arrow along a path with rounded corners, shown up to a certain length. Lengths are in squares, places count from the middle
// of the mesh, which is one unit wide and high before it is scaled to _CanvasSize.
#pragma blend alpha
#pragma depth none
#pragma cull back

uniform vec4 _Points[4];
uniform float _PointCount;
uniform vec4 _CanvasSize;
uniform float _StrokeWidth;
uniform float _HeadSize;
uniform float _HeadStrokeWidth;
uniform float _HeadStyle;  // 0 solid, 1 chevron
uniform float _CornerRadius;
uniform float _OutlineWidth;
uniform float _RevealLength;
uniform vec4 _Head;  // the tip and its direction
uniform vec4 _FillColor;
uniform vec4 _OutlineColor;
Passed vec2 place;

#ifdef VERTEX
vec4 Vertex() {
    place = Position.xy * _CanvasSize.xy;
    return WorldToClip * (ToWorld * vec4(Position, 1));
}
#else
const float Tiny = 0.0001;

float ToLine(vec2 point, vec2 from, vec2 to) {
    vec2 way = to - from;
    return distance(point, from + way * clamp(dot(point - from, way) / max(dot(way, way), Tiny * Tiny), 0.0, 1.0));
}

// The arc begins at centre + radius * start and sets off in the direction of way.
float ToArc(vec2 point, vec2 centre, float radius, vec2 start, vec2 way, float angle) {
    vec2 spoke = point - centre;
    float at = atan(dot(spoke, way), dot(spoke, start));
    if (at >= 0.0 && at <= angle) return abs(length(spoke) - radius);
    return distance(spoke, radius * (start * cos(angle) + way * sin(angle)));
}

// Follows the path as far as it shows.
float ToShaft(vec2 point, float length) {
    float nearest = 1e6, cutOff = 0.0;
    for (int i = 0; i < 3; ++i) {
        if (float(i + 1) >= _PointCount || length <= 0.0) break;
        vec2 from = _Points[i].xy, to = _Points[i + 1].xy;
        float whole = distance(from, to);
        if (whole < Tiny) continue;
        vec2 way = (to - from) / whole, onward = way;
        float turn = 0.0, radius = 0.0, trim = 0.0;
        float next = float(i + 2) < _PointCount ? distance(_Points[min(i + 2, 3)].xy, to) : 0.0;
        if (next > Tiny) {
            onward = (_Points[min(i + 2, 3)].xy - to) / next;
            turn = acos(clamp(dot(way, onward), -1.0, 1.0));
            if (turn > 0.01) {
                radius = min(_CornerRadius, 0.5 * min(whole, next) / tan(turn * 0.5));
                trim = tan(turn * 0.5) * radius;
            }
        }
        vec2 start = from + way * cutOff;
        float straight = whole - cutOff - trim;
        nearest = min(nearest, ToLine(point, start, start + way * min(straight, length)));
        length -= straight;
        if (length > 0.0 && trim > Tiny) {
            vec2 centre = to + normalize(onward - way) * radius / cos(turn * 0.5);
            vec2 entry = (to - way * trim - centre) / radius;
            nearest = min(nearest, ToArc(point, centre, radius, entry, way, min(length / radius, turn)));
            length -= radius * turn;
        }
        cutOff = trim;
    }
    return nearest;
}

// Seen from the tip, x runs back along the arrow and y is the distance from its axis.
float OutsideHead(vec2 point) {
    vec2 back = -_Head.zw, way = point - _Head.xy;
    vec2 seen = vec2(dot(way, back), abs(way.x * back.y - way.y * back.x));
    if (_HeadStyle > 0.5) return ToLine(seen, vec2(0), vec2(_HeadSize * 0.75)) - _HeadStrokeWidth * 0.5;
    const float slope = 0.6;
    float side = dot(seen, vec2(-slope, 1.0)) / length(vec2(slope, 1.0));
    return max(side, seen.x - _HeadSize);
}

vec4 Fragment() {
    // A solid head hides the end of the shaft, which would stick out of its tip.
    float shaft = _HeadStyle > 0.5 ? _RevealLength : _RevealLength - _HeadSize * 0.8;
    float outside = min(ToShaft(place, shaft) - _StrokeWidth * 0.5, OutsideHead(place));
    float pixel = max(length(vec2(dFdx(place.x), dFdy(place.x))), 1e-6);
    float filled = clamp(0.5 - outside / pixel, 0.0, 1.0);
    float covered = clamp(0.5 - (outside - _OutlineWidth) / pixel, 0.0, 1.0);
    return mix(Premultiplied(_OutlineColor), Premultiplied(_FillColor), filled) * covered;
}
#endif
