// Boxes with round corners, their borders and shadows, pictures and letters, all in one mesh.
#pragma blend alpha
#pragma depth none
#pragma cull none

uniform sampler2D _MainTexture;
Passed vec2 uv;
Passed vec2 place;   // from the middle of the box
Passed vec4 tint;
Passed vec4 shape;   // half the size, softness, kind: 0 box, 1 picture, 2 letter, 3 shadow
Passed vec4 radii;   // top left, top right, bottom right, bottom left
Passed vec4 border;  // left, top, right, bottom; of a shadow its offset and spread

#ifdef VERTEX
vec4 Vertex() {
    uv = Uv0.xy;
    place = Uv0.zw;
    tint = Premultiplied(Color);
    shape = Uv1;
    radii = Uv2;
    border = Uv3;
    return WorldToClip * (ToWorld * vec4(Position, 1));
}
#else
// Below zero inside; y grows downwards.
float Outside(vec2 point, vec2 halfSize, vec4 corners) {
    vec2 side = point.x < 0.0 ? corners.xw : corners.yz;
    float radius = point.y < 0.0 ? side.x : side.y;
    vec2 beyond = abs(point) - halfSize + radius;
    return length(max(beyond, 0.0)) + min(max(beyond.x, beyond.y), 0.0) - radius;
}

vec4 Fragment() {
    vec4 color = shape.w > 0.5 && shape.w < 2.5 ? texture(_MainTexture, uv) * tint : tint;
    float pixel = max(length(dFdx(place)), 1e-6);
    if (shape.w > 1.5 && shape.w < 2.5) return color;

    float outside = Outside(place, shape.xy, radii);
    if (shape.w > 2.5) {
        color *= shape.z > 0.0 ? 1.0 - smoothstep(-shape.z, shape.z, outside) : clamp(0.5 - outside / pixel, 0.0, 1.0);
        float outsideBox = Outside(place + border.xy, shape.xy - border.z, max(radii - border.z, 0.0));
        return color * clamp(1.5 + outsideBox / pixel, 0.0, 1.0);
    }
    color *= clamp(0.5 - outside / pixel, 0.0, 1.0);
    if (border == vec4(0)) return color;

    vec2 middle = (border.xy - border.zw) * 0.5;
    vec2 inner = shape.xy - (border.xy + border.zw) * 0.5;
    vec4 corners = max(radii - max(border, border.yzwx), 0.0);
    return color * clamp(0.5 + Outside(place - middle, inner, corners) / pixel, 0.0, 1.0);
}
#endif
