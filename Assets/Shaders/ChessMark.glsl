// Sprites that lie on the board and end where its round corners do.
#pragma blend alpha
#pragma depth none
#pragma cull none

uniform sampler2D _MainTexture;
uniform vec4 _ChessBoardClip;  // size of the board around the world's origin, and the radius of its corners
Passed vec2 uv;
Passed vec2 place;
Passed vec4 tint;

#ifdef VERTEX
vec4 Vertex() {
    vec4 world = ToWorld * vec4(Position, 1);
    uv = Uv0.xy;
    place = world.xy;
    tint = Premultiplied(Color);
    return WorldToClip * world;
}
#else
vec4 Fragment() {
    vec4 color = texture(_MainTexture, uv) * tint;
    float radius = _ChessBoardClip.z;
    if (radius <= 0.0) return color;
    float pixel = max(length(vec2(dFdx(place.x), dFdy(place.x))), 1e-6);
    vec2 beyond = abs(place) - _ChessBoardClip.xy * 0.5 + radius;
    float outside = length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
    return color * clamp(0.5 - outside / pixel, 0.0, 1.0);
}
#endif
