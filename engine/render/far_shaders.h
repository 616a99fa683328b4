// Far things, sky and sprites.
#pragma once

namespace shaders {
// Far things: lit at the corners, shadow included.
// Tint: with TINTED leaf colour and floodlight; else thickness of the air, and 1 in alpha for the baked
// shadow.
inline constexpr const char* FarVertex = R"(
uniform sampler2DShadow uFarMap;
out vec3 vLit;
void main() {
    vec3 w = placed(aPlace), n = turned(aNormal.xyz);
#ifdef TINTED
    vec3 b = aColour.rgb * mix(vec3(1.), aTint.rgb, aColour.a);
    float air = 1., lamp = aTint.a, baked = 1.;
#else
    vec3 b = aColour.rgb;
    float air = aTint.x, lamp = aTexture.x, baked = aTint.a;
#endif
    float sunlight = baked < .5 ? 1. : texture(uFarMap, (uFarShadow * vec4(w + n * 2.2, 1.)).xyz);
    vec3 c = b * b * (uSunColour.rgb * (max(dot(n, uSun.xyz), 0.) * sunlight) + roundLight(n) + uLamp.rgb * lamp);
    vec4 f = haze(w, air);
    vLit = tone(mix(c, f.rgb, f.a));
#ifdef MIRROR
    w = mirrored(w, uPlane.xyz);
#endif
    gl_Position = uView * vec4(w, 1.);
}
)";
inline constexpr const char* FarFragment = R"(
in vec3 vLit;
out vec4 oColour;
#ifdef MIRROR
in float vOver;
#endif
void main() {
#ifdef MIRROR
    if (vOver < -.02) discard;
#endif
    oColour = vec4(vLit, 1.);
}
)";

inline constexpr const char* SkyVertex = R"(
uniform mat4 uBack;
out vec3 vWay;
void main() {
    vec2 p = vec2(float((gl_VertexID << 1) & 2), float(gl_VertexID & 2)) * 2. - 1.;
    vec4 w = uBack * vec4(p, 1., 1.);
    vWay = w.xyz / w.w - uEye.xyz;
    gl_Position = vec4(p, 1., 1.);
}
)";
inline constexpr const char* SkyFragment = R"(
in vec3 vWay;
out vec4 oColour;
uniform sampler2D uDetail;
void main() {
    vec3 d = normalize(vWay), c = skyColour(d);
#ifndef WET
    c += uSunColour.rgb * smoothstep(.9992, .9997, max(dot(d, uSun.xyz), 0.)) * 6.;
#endif
    if (d.y > .02) {
        vec2 q = d.xz / (d.y + .22);
        float n = texture(uDetail, vec2(q.x * .05, q.y * .15) + uEye.w * .0004).b * .7 +
                  texture(uDetail, q * vec2(.1, .34)).a * .3;
        float streak = smoothstep(.52, .80, n) * smoothstep(.02, .3, d.y) * .42;
        c = mix(c, uHorizon.rgb * .7 + uSunColour.rgb * .16, streak);
#ifdef WET // rain clouds
        float heap = texture(uDetail, q * .11 + uEye.w * .001).b * .65 + texture(uDetail, q * .31).b * .35;
        c *= 1. + (heap - .5) * 1.3 * smoothstep(.02, .25, d.y);
#endif
    }
    oColour = vec4(tone(c), 1.);
}
)";

// Flat pictures that face the camera. CLOUD: on the sky; GLOW and SPARK: added light; else smoke, dust and
// spray.
inline constexpr const char* SpriteVertex = R"(
layout(location=0) in vec4 aPlace;  // w: size; a cloud: angle, height, width, height of the picture
layout(location=1) in vec4 aColour; // a cloud: layer, turned round, how clear, cover
layout(location=2) in float aTurn;
uniform vec4 uRight, uUp;
out vec2 vTexture;
out vec4 vColour;
out vec3 vWay;
void main() {
    vec2 corner = vec2(float(gl_VertexID & 1), float(gl_VertexID >> 1)), k = corner * 2. - 1.;
    vColour = aColour;
#ifdef CLOUD
    vec3 d = vec3(sin(aPlace.x), aPlace.y, cos(aPlace.x)), r = normalize(cross(vec3(0., 1., 0.), d));
    vec3 w = uEye.xyz + (d + r * k.x * aPlace.z + vec3(0., k.y * aPlace.w, 0.)) * 3000.;
    vTexture = vec2(aColour.y > .5 ? 1. - corner.x : corner.x, 1. - corner.y);
#else
    k = k * cos(aTurn) + vec2(-k.y, k.x) * sin(aTurn);
    vec3 w = aPlace.xyz + (uRight.xyz * k.x + uUp.xyz * k.y) * aPlace.w;
    vTexture = corner;
#endif
    vWay = w - uEye.xyz;
    gl_Position = uView * vec4(w, 1.);
#ifdef CLOUD
    gl_Position.z = gl_Position.w * .99999;
#endif
}
)";
inline constexpr const char* SpriteFragment = R"(
in vec2 vTexture;
in vec4 vColour;
in vec3 vWay;
out vec4 oColour;
uniform sampler2DArray uClouds;
uniform sampler2D uPuff;
uniform vec4 uBright, uDark;
void main() {
#if defined(CLOUD)
    vec4 t = texture(uClouds, vec3(vTexture, vColour.x));
    vec3 d = normalize(vWay);
    float s = max(dot(d, uSun.xyz), 0.);
    vec3 c = mix(uDark.rgb, uBright.rgb, t.r * t.r * 1.25) + uGlow.rgb * s * s * s * s * .35 * (1.2 - t.r);
    oColour = vec4(tone(mix(skyColour(d), c, vColour.z * smoothstep(.01, .16, d.y))), t.a * vColour.w);
#elif defined(GLOW)
    float l = max(0., 1. - length(vTexture * 2. - 1.)), l3 = l * l * l;
    oColour = vec4(vColour.rgb * (l3 * .55 + l3 * l3 * l * l * 1.2), 0.);
#elif defined(SPARK)
    vec4 t = texture(uPuff, vTexture);
    oColour = vec4(vColour.rgb * t.rgb * (t.a * vColour.a), 0.);
#else
    vec4 t = texture(uPuff, vTexture);
    oColour = vec4(tone(vColour.rgb * (uAbove.rgb * .9 + uSunColour.rgb * .33 + uLamp.rgb * .12)) * t.r, t.a * vColour.a);
#endif
}
)";

} // namespace shaders
