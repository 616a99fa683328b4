// What single parts of screens are made of: bills, lamps, gauges, places on the grid.
#include "art/kit/ink.h"
#include "art/sprites.h"

namespace {
using enum Sprite::Kind;

// The end of a bill that was torn off: a tooth, with the paper above it.
void PaintTorn(Painter& painter, const Colours& colours) {
    constexpr const char* edge = "M-24 2 L-12 16 L0 2 L12 16 L24 2 L36 16 L48 2";
    painter.Push({3, 5});
    painter.Fill("M-24 -8 V2 L-12 16 L0 2 L12 16 L24 2 L36 16 L48 2 V-8 Z", Ink, 0.3f);
    painter.Pop();
    painter.Fill("M-24 -4 V2 L-12 16 L0 2 L12 16 L24 2 L36 16 L48 2 V-4 Z", colours.own);
    painter.Line(edge, Ink, 4);
}

void PaintSheet(Painter& painter, const Colours& colours) { // of a bill: no line above and below
    painter.Fill(Path::Box(-4, 0, 48, 40), Ink);
    painter.Fill(Path::Box(0, 0, 40, 40), colours.own);
}

void PaintLamp(Painter& painter, const Colours& colours) { // own: its light
    painter.Fill(Path::Disc(22, 22, 24), Ink);
    painter.Fill(Path::Disc(22, 22, 20.5f), Lighter(colours.own, 0.45f));
    painter.Fill(Path::Disc(22, 22, 18.5f), colours.own);
    painter.Fill(Path::Oval(16, 14.5f, 6, 3.6f), Lighter(colours.own, 0.75f));
}

void PaintDark(Painter& painter, const Colours&) { // a lamp that is off
    painter.Fill(Path::Disc(22, 22, 24), Ink);
    painter.Fill(Path::Disc(22, 22, 20), Hex(0x4b2a31));
}

// White lines on the road around a place on the grid, open towards the viewer.
void PaintGrid(Painter& painter, const Colours& colours) {
    painter.Fill(Path::Box(0, 0, 60, 12), colours.own);
    painter.Fill(Path::Box(0, 0, 12, 60), colours.own);
    painter.Fill(Path::Box(48, 0, 12, 60), colours.own);
}

void PaintDigit(Painter& painter, const Colours&) { // a plate of a counter that flips
    painter.Fill(Path::Box(0, 0, 40, 60, 10), Paint({{0, White}, {1, Hex(0xcfd5e4)}}, {0, 0}, {0, 60}));
}

// A slick on its rim, seen from the side. own: the band that tells what it is made of.
void PaintSlick(Painter& painter, const Colours& colours) {
    painter.Push({50, 50});
    painter.Fill(Path::Disc(0, 0, 50), Ink);
    painter.Fill(Path::Disc(0, 0, 46), Paint({{0, Hex(0x3a3d4a)}, {1, Hex(0x1d1f28)}}, {-20, -46}, {20, 46}));
    painter.Line(Path::Disc(0, 0, 37), colours.own, 6);
    painter.Fill(Path::Disc(0, 0, 29), Ink);
    painter.Fill(Path::Disc(0, 0, 26), Hex(0x8f97a8));
    for (int spoke = 0; spoke < 6; ++spoke) {
        painter.Push({}, static_cast<float>(spoke) * 60);
        painter.Fill("M-4 -3 L-3 -26 H3 L4 -3 Z", Hex(0xe6eaf2));
        painter.Pop();
    }
    painter.Fill(Path::Disc(0, 0, 8), Hex(0xe6eaf2));
    painter.Fill(Path::Disc(0, 0, 4.5f), colours.own);
    painter.Line("M-35 -25 A43 43 0 0 1 -10 -42", White, 3.5f, 0.7f);
    painter.Pop();
}
} // namespace

void AddParts(SpriteTable& table) {
    table["bill"] = {Slices, Vec2(40), {12, 4, 12, 4}, {4, 0, 4, 0}, PaintSheet};
    table["bill.torn"] = {Tiles, {24, 22}, {}, {}, PaintTorn};
    table["lamp"] = {Whole, Vec2(44), {}, {3, 3, 3, 3}, PaintLamp};
    table["lamp.off"] = {Whole, Vec2(44), {}, {3, 3, 3, 3}, PaintDark};
    table["grid"] = {Slices, Vec2(60), {26, 26, 26, 26}, {}, PaintGrid};
    table["digit"] = {Slices, {40, 60}, {14, 14, 14, 14}, {}, PaintDigit};
    table["gauge"] = {Tiles, {28, 13}, {}, {}, [](Painter& painter, const Colours& colours) {
                          painter.Fill(Path::Box(1, 2, 26, 9, 2), colours.own);
                      }};
    table["level"] = {Tiles, {24, 10}, {}, {}, [](Painter& painter, const Colours& colours) {
                          painter.Fill("M3 0 H22 L19 10 H0 Z", colours.own);
                      }};
    table["slick"] = {Whole, Vec2(100), {}, {2, 2, 2, 2}, PaintSlick};
    table["dot"] = {Whole, Vec2(16), {}, {3, 3, 3, 3}, [](Painter& painter, const Colours& colours) {
                        painter.Fill(Path::Disc(8, 8, 10), Ink);
                        painter.Fill(Path::Disc(8, 8, 7), colours.own);
                    }};
}
