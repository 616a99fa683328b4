// Small signs of weather and travel.
#include "art/kit/ink.h"
#include "art/sprites.h"

namespace {
const char* const Cloud =
    "M-17 9 C-26 9 -26 -3 -17 -3 C-17 -14 -2 -17 3 -8 C10 -14 21 -8 18 0 C26 1 25 9 17 9 Z";

void PaintCloud(Painter& painter, const Colours&) {
    Outlined(painter, Path(Cloud), Hex(0xd5dce8), Ink, 4);
}

void PaintRain(Painter& painter, const Colours&) {
    painter.Push({0, -5});
    for (const float x : {-11.f, 0.f, 11.f})
        for (const bool edge : {true, false})
            painter.Line(Path().Move({x + 2, 11}).Line({x - 4, 22}), edge ? Ink : Hex(0x5db7f0),
                         edge ? 8 : 4);
    Outlined(painter, Path(Cloud), Hex(0x8a93ab), Ink, 4);
    painter.Pop();
}

// The sun looks over a cloud that rains already: it may become either.
void PaintChangeable(Painter& painter, const Colours&) {
    const Vec2 sun(-8, -10);
    for (const bool edge : {true, false}) {
        painter.Fill(Path::Disc(sun.x, sun.y, edge ? 14 : 10.5f), edge ? Ink : Gold);
        for (int ray = 0; ray < 8; ++ray) {
            painter.Push(sun, static_cast<float>(ray) * 45);
            painter.Line("M14 0 H17", edge ? Ink : Gold, edge ? 8 : 4);
            painter.Pop();
        }
    }
    painter.Push({4, 3}, 0, Vec2(0.84f));
    PaintRain(painter, {});
    painter.Pop();
}

// Seen from above, on its way to the right.
void PaintPlane(Painter& painter, const Colours&) {
    Outlined(painter,
             Path("M30 0 C30 -5 20 -5 10 -5 L-6 -28 L-13 -28 L-5 -5 L-18 -5 L-25 -13 L-30 -13 L-26 0 L-30 13 "
                  "L-25 13 "
                  "L-18 5 L-5 5 L-13 28 L-6 28 L10 5 C20 5 30 5 30 0 Z"),
             White, Ink, 4);
}

Sprite Centred(Vec2 half, void (*paint)(Painter&, const Colours&)) {
    return {Sprite::Kind::Whole,
            half * 2.f,
            {},
            {4, 4, 4, 4},
            [half, paint](Painter& painter, const Colours& colours) {
                painter.Push(half);
                paint(painter, colours);
                painter.Pop();
            }};
}
} // namespace

void AddWeatherSigns(SpriteTable& table) {
    table["icon/cloud"] = Centred(Vec2(27), PaintCloud);
    table["icon/rain"] = Centred(Vec2(27), PaintRain);
    table["icon/changeable"] = Centred(Vec2(27), PaintChangeable);
    table["icon/plane"] = Centred(Vec2(34), PaintPlane);
}
