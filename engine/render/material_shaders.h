// What the materials of shapes can be made of. Names that begin with _ are set by name from code; what nobody
// set is white, 1 or 0 as coats.cpp says.
#pragma once

namespace shaders {
// Any solid thing: a picture in a colour, dull to polished. Tint: its colour, and the gloss in alpha.
inline constexpr const char* Solid = R"(
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST, _Color, _EmissionColor;
vec4 surface() {
    vec4 t = texture(_MainTex, vTexture * _MainTex_ST.xy + _MainTex_ST.zw) * vColour * _Color;
    vec3 b = t.rgb * vTint.rgb, v = normalize(uEye.xyz - vPlace), n = normalize(vNormal);
    b *= b;
    if (dot(n, v) < 0.) n = -n;
    vec3 r = reflect(-v, n);
    float sunlight = shadow(), gloss = vTint.a, edge = 1. - max(dot(n, v), 0.), edge2 = edge * edge;
    float share = (.04 + .6 * edge2 * edge2 * edge) * gloss, s = power8(max(dot(r, uSun.xyz), 0.));
    vec3 c = lit(b, n, sunlight, 0.) * (1. - share) + skyColour(vec3(r.x, max(r.y, 0.), r.z)) * share;
    c += uSunColour.rgb * sunlight * gloss * gloss * power8(s) * 1.6 + b * _EmissionColor.rgb;
    return vec4(c, t.a);
}
)";

// Not lit at all: signs, ghosts, marks on the road. The colour may exceed 1.
// INK is a line around a thing: its back, a little larger, in metres.
inline constexpr const char* FlatVertex = R"(
out vec4 vColour, vHaze;
out vec2 vTexture;
#ifdef INK
uniform float _Line;
#endif
void main() {
    vec3 w = placed(aPlace);
#ifdef INK
    w += turned(aNormal.xyz) * _Line;
#endif
    vColour = aColour * aTint, vTexture = aTexture, vHaze = haze(w, 1.);
#ifdef INK
    vColour = vec4(1.);
#endif
    gl_Position = uView * vec4(w, 1.);
}
)";
inline constexpr const char* FlatFragment = R"(
in vec4 vColour, vHaze;
in vec2 vTexture;
out vec4 oColour;
uniform sampler2D _MainTex;
uniform vec4 _MainTex_ST, _Color;
uniform float _Clear; // 1: seen through any air
void main() {
    vec4 t = texture(_MainTex, vTexture * _MainTex_ST.xy + _MainTex_ST.zw) * _Color * vColour;
    float air = vHaze.a * (1. - _Clear);
#ifdef ADDED
    oColour = vec4(t.rgb * t.a * (1. - air), 0.);
#else
    oColour = vec4(mix(t.rgb, tone(vHaze.rgb), air), t.a);
#endif
}
)";

// A car that is not there: clear in the middle, bright where its surface turns away.
inline constexpr const char* GhostVertex = R"(
out vec3 vPlace, vNormal;
void main() {
    vPlace = placed(aPlace), vNormal = turned(aNormal.xyz);
    gl_Position = uView * vec4(vPlace, 1.);
}
)";
inline constexpr const char* GhostFragment = R"(
in vec3 vPlace, vNormal;
out vec4 oColour;
uniform vec4 _Color;
void main() {
    float edge = 1. - abs(dot(normalize(vNormal), normalize(uEye.xyz - vPlace)));
    oColour = vec4(_Color.rgb + edge * edge * .5, _Color.a * mix(.6, 1., edge * edge));
}
)";
inline constexpr const char* MissingFragment = R"(
in vec4 vColour, vHaze;
in vec2 vTexture;
out vec4 oColour;
void main() {
    vec2 q = floor(gl_FragCoord.xy / 12.);
    oColour = vec4(mod(q.x + q.y, 2.) < 1. ? vec3(1., 0., 1.) : vec3(0.), 1.);
}
)";

// Rubber on the road. A point's red counts the marks laid until then, alpha is how dark it is.
inline constexpr const char* SkidFragment = R"(
in vec4 vColour, vHaze;
in vec2 vTexture;
out vec4 oColour;
uniform float _FadeTime, _Marks; // laid until now; until one has gone
void main() {
    float age = clamp((_FadeTime - vColour.r) / max(_Marks, 1.), 0., 1.), side = abs(vTexture.x * 2. - 1.);
    float cover = vColour.a * (1. - age * age) * smoothstep(1., .7, side) * .75 * (1. - vHaze.a);
    oColour = vec4(vec3(.025, .025, .03), cover);
}
)";

// The line to drive on. A point holds the speeds for three loads of fuel; _Speed: the own one on the same
// scale, the fuel, and two shares of the top speed.
inline constexpr const char* LineFragment = R"(
in vec4 vColour, vHaze;
in vec2 vTexture;
out vec4 oColour;
uniform vec4 _Speed, _Color;
void main() {
    float fuel = clamp(_Speed.y, 0., 1.) * 2.;
    float want = fuel < 1. ? mix(vColour.r, vColour.g, fuel) : mix(vColour.g, vColour.b, fuel - 1.);
    float over = clamp((_Speed.x - want) * 14., -1., 1.); // above 0: too fast
    vec3 c = over > 0. ? mix(vec3(1., .82, .1), vec3(.95, .12, .08), over) : mix(vec3(1., .82, .1), vec3(.1, .85, .3), -over);
    float side = abs(vTexture.y * 2. - 1.), arrow = fract(vTexture.x + side * .35); // points ahead
    float cover = smoothstep(1., .8, side) * smoothstep(.0, .06, arrow) * smoothstep(.62, .56, arrow);
    cover *= smoothstep(8., 13., 1. / gl_FragCoord.w); // metres: it begins before the car
    oColour = vec4(c * _Color.rgb, cover * .6 * _Color.a * (1. - vHaze.a));
}
)";

// Drops of rain in a box that travels with the camera. Red is 0 at a drop's tip, green and blue say where the
// other points stand around it, alpha is the share of rain from which on it falls.
inline constexpr const char* RainVertex = R"(
uniform vec4 _Centre, _Velocity, _PerpX, _PerpY, _Bounds; // units; _Velocity.w: how much of the rain falls
out vec4 vColour;
void main() {
    const float metre = 9. / 13.;
    vec3 box = max(_Bounds.xyz, vec3(1.)), at = placed(aPlace) / metre;
    at = _Centre.xyz + (fract((at - _Centre.xyz) / box + .5) - .5) * box;
    vec2 side = (aColour.gb * 255. - 128.) / 100.;
    at += aColour.r * (_Velocity.xyz * -.012 + _PerpX.xyz * side.x * .25 + _PerpY.xyz * side.y * .25);
    float shown = aColour.a <= _Velocity.w ? 1. : 0.;
    vColour = vec4(.80, .85, .95, shown * mix(.45, .0, aColour.r));
    gl_Position = shown > 0. ? uView * vec4(at * metre, 1.) : vec4(0., 0., 2., 1.);
}
)";
inline constexpr const char* RainFragment = R"(
in vec4 vColour;
out vec4 oColour;
void main() { oColour = vColour; }
)";

// A bar that is filled up to a share: _Fill, and up to _Next in a paler colour.
inline constexpr const char* BarFragment = R"(
in vec4 vColour, vHaze;
in vec2 vTexture;
out vec4 oColour;
uniform float _Fill, _Next;
uniform vec4 _Color, _Back;
void main() {
    vec4 c = vTexture.x < _Fill ? _Color : vTexture.x < _Next ? mix(_Color, vec4(1.), .55) : _Back;
    oColour = c * vColour;
}
)";

// A row of blocks: the picture's blue says how far along a pixel is, its alpha where a block is. The colour
// is no colour: red is how far the row can reach, green how far it does, and beyond blue it is marked.
inline constexpr const char* BlocksFragment = R"(
in vec4 vColour, vHaze;
in vec2 vTexture;
out vec4 oColour;
uniform sampler2D _MainTex;
void main() {
    vec2 size = vec2(textureSize(_MainTex, 0));
    float lean = (vTexture.y - .5) * .32 * size.y / size.x; // like all that the menus are made of
    vec4 block = texture(_MainTex, vec2(vTexture.x - lean, vTexture.y));
    float soon = step(vColour.b, block.b) * step(.5, vTexture.y);
    vec3 lit = mix(vec3(block.rg, .08), vec3(1.), soon);
    float dark = block.b < vColour.r ? .85 : .3;
    oColour = vec4(block.b < vColour.g ? lit : vec3(.078, .086, .122), block.a * (block.b < vColour.g ? 1. : dark));
}
)";
} // namespace shaders
