// What lies flat on a canvas.
#pragma once

namespace shaders {
// Where a pixel may show: inside of its clip, and as far as it lies in all the round and turned masks.
inline constexpr const char* CanvasEdges = R"(
flat in vec4 clip;
flat in float mask;
uniform sampler2D masks;
bool Outside() {
    return any(lessThan(gl_FragCoord.xy, clip.xy)) || any(greaterThan(gl_FragCoord.xy, clip.zw));
}
float Inside() {
    float inside = 1.0;
    int number = int(mask);
    for (int i = 0; i < 8 && number > 0; ++i) {
        vec4 turn = texelFetch(masks, ivec2(0, number - 1), 0), box = texelFetch(masks, ivec2(1, number - 1), 0);
        vec2 ends = texelFetch(masks, ivec2(2, number - 1), 0).xy;
        vec2 past = abs(mat2(turn.xy, turn.zw) * gl_FragCoord.xy + box.xy) - box.zw + ends.x;
        inside *= clamp(0.5 + ends.x - length(max(past, 0.0)) - min(max(past.x, past.y), 0.0), 0.0, 1.0);
        number = int(ends.y);
    }
    return inside;
}
)";

// The looks of shapes that are not lit serve here as well: they find what they read in the world, without air
// in between. `main` is theirs until CanvasEnd.
inline constexpr const char* CanvasVertex = R"(
layout(location = 0) in vec2 at;
layout(location = 1) in vec2 spot;
layout(location = 2) in vec4 tint;
layout(location = 3) in vec4 edges;
layout(location = 4) in float within;
uniform vec4 screen; // width, height, what a spot is counted in
out vec4 vColour, vHaze;
out vec2 vTexture;
flat out vec4 clip;
flat out float mask;
void main() {
    vTexture = spot / screen.zw;
    vColour = vec4(tint.rgb / max(tint.a, .001), tint.a);
    vHaze = vec4(0.);
    clip = edges;
    mask = within;
    gl_Position = vec4(at / screen.xy * 2. - 1., 0., 1.);
}
)";
inline constexpr const char* CanvasBegin = "#define main paintLook\n";
inline constexpr const char* CanvasEnd = R"(
#undef main
void main() {
    if (Outside())
        discard;
    paintLook();
#ifndef ADDED
    oColour.rgb *= oColour.a;
#endif
    if (mask > 0.)
        oColour *= Inside();
}
)";
} // namespace shaders
