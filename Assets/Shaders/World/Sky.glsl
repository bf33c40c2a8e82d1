// A gradient from the horizon upwards, with a band of round clouds that drifts slowly.
#pragma cull none
#pragma animated

uniform vec3 _Horizon, _Zenith, _Clouds;
Passed vec3 ray;

#ifdef VERTEX
vec4 Vertex() {
    vec4 far = inverse(WorldToClip) * vec4(Position.xy, 0, 1);
    ray = far.xyz / far.w - CameraPosition;
    return vec4(Position.xy, 0.999999, 1);
}
#else
float Ball(vec2 place, vec2 centre, float radius) { return length(place - centre) - radius; }

// Negative inside. One cloud in each of nine sectors around the horizon, each at a height and size of its own.
float CloudAt(vec3 direction) {
    float around = (atan(direction.x, direction.z) / 6.2831853 + Time * 0.0006) * 9.0;
    float own = fract(mod(floor(around), 9.0) * 0.618);
    vec2 place = vec2((fract(around) - 0.5) * 0.7, direction.y - 0.13 - own * 0.2) / (0.075 + 0.04 * fract(own * 7.0));
    float puffs = min(min(Ball(place, vec2(-0.15, 0.2), 0.62), Ball(place, vec2(0.6, 0.05), 0.46)),
                      min(Ball(place, vec2(-0.9, -0.05), 0.36), Ball(place, vec2(1.15, -0.1), 0.26)));
    return max(puffs, -0.27 - place.y);
}

vec4 Fragment() {
    vec3 direction = normalize(ray);
    vec3 sky = mix(_Horizon, _Zenith, smoothstep(-0.02, 0.36, direction.y));
    return vec4(mix(sky, _Clouds, 0.9 * (1.0 - smoothstep(-0.05, 0.03, CloudAt(direction)))), 1);
}
#endif
