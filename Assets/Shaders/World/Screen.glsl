// A television's screen. The picture fills it, and what doesn't fit is cut off evenly.
#pragma default _ImageFit 1 1 0 0
#pragma default _ScreenUvTransform 1 1 0 0
#pragma default _BaseColor 1 1 1 1

uniform sampler2D _BaseMap;
uniform vec4 _BaseColor;
uniform vec4 _ImageFit;           // the part of the picture's width and height that is seen
uniform vec4 _ScreenUvTransform;  // scale and offset that bring the mesh's texture coordinates upright
uniform float _UnlockGlow;
Passed vec2 onScreen;

#ifdef VERTEX
vec4 Vertex() {
    onScreen = Uv0.xy * _ScreenUvTransform.xy + _ScreenUvTransform.zw - 0.5;
    return WorldToClip * ToWorld * vec4(Position, 1);
}
#else
vec4 Fragment() {
    vec3 picture = texture(_BaseMap, onScreen * _ImageFit.xy + 0.5).rgb * _BaseColor.rgb;
    return vec4(mix(picture * (1.0 - 0.25 * dot(onScreen, onScreen)), vec3(1.0, 0.93, 0.62), min(_UnlockGlow, 1.0)), 1);
}
#endif
