// The buttons of game pads, as texts show them: "Press <sprite=pad.a>".
#include "art/ink.h"
#include "art/sprites.h"

namespace {
constexpr Colour Blue = Hex(0x6cb8ff), Pink = Hex(0xff86b8);

constexpr const char *A = "M-5.5 7 L0 -7 L5.5 7 M-3.5 3 H3.5",
                     *B = "M-4 -7 V7 M-4 -7 H1 A3.5 3.5 0 0 1 1 0 H-4 M1 0 A3.5 3.5 0 0 1 1 7 H-4",
                     *X = "M-5 -7 L5 7 M5 -7 L-5 7", *Y = "M-5.5 -7 L0 0 L5.5 -7 M0 0 V7",
                     *L = "M-3.5 -6 V6 H4", *R = "M-4 6 V-6 H1 A3 3 0 0 1 1 0.5 H-4 M0 0.5 L4.5 6";

struct Sign {
    const char *name, *mark;
    Colour colour;
    enum Shape { Round, Flat, High } shape; // a button, a shoulder, a trigger
};
const Sign Signs[] = {
    {"a", A, Gain, Sign::Round},
    {"b", B, Loss, Sign::Round},
    {"x", X, Blue, Sign::Round},
    {"y", Y, Gold, Sign::Round},
    {"cross", "M-5.5 -5.5 L5.5 5.5 M5.5 -5.5 L-5.5 5.5", Blue, Sign::Round},
    {"circle", "M-6.5 0 A6.5 6.5 0 0 1 6.5 0 A6.5 6.5 0 0 1 -6.5 0 Z", Loss, Sign::Round},
    {"square", "M-5.5 -5.5 H5.5 V5.5 H-5.5 Z", Pink, Sign::Round},
    {"triangle", "M0 -7 L6.5 5 H-6.5 Z", Gain, Sign::Round},
    {"start", "M-6 -5 H6 M-6 0 H6 M-6 5 H6", Paper, Sign::Round},
    {"left", L, Paper, Sign::Flat},
    {"right", R, Paper, Sign::Flat},
    {"left.trigger", L, Paper, Sign::High},
    {"right.trigger", R, Paper, Sign::High},
};

Path Outline(Sign::Shape shape, float more) {
    const float r = 15 + more;
    return shape == Sign::Round  ? Path::Disc(0, 0, r)
           : shape == Sign::Flat ? Path::Box(-r, -11 - more, 2 * r, 22 + 2 * more, 6 + more)
                                 : Path::Box(-12 - more, -r, 24 + 2 * more, 2 * r, 9 + more);
}
} // namespace

void AddPadSigns(SpriteTable& table) {
    for (const Sign& sign : Signs)
        table[std::string("icon/pad.") + sign.name] = {
            Sprite::Kind::Whole, Vec2(36), {}, {}, [&sign](Painter& painter, const Colours&) {
                painter.Push(Vec2(18));
                painter.Fill(Outline(sign.shape, 2.5f), Ink);
                painter.Fill(Outline(sign.shape, 0), sign.colour);
                painter.Line(sign.mark, Ink, 3.4f);
                painter.Pop();
            }};
}
