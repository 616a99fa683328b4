// The buttons of game pads, as texts show them: "Press <sprite=pad.a>".
#include "art/kit/ink.h"
#include "art/sprites.h"

namespace {
constexpr Colour Blue = Hex(0x6cb8ff), Pink = Hex(0xff86b8);

constexpr const char *A = "M-5.5 7 L0 -7 L5.5 7 M-3.5 3 H3.5",
                     *B = "M-4 -7 V7 M-4 -7 H1 A3.5 3.5 0 0 1 1 0 H-4 M1 0 A3.5 3.5 0 0 1 1 7 H-4",
                     *X = "M-5 -7 L5 7 M5 -7 L-5 7", *Y = "M-5.5 -7 L0 0 L5.5 -7 M0 0 V7",
                     *L = "M-3.5 -6 V6 H4", *R = "M-4 6 V-6 H1 A3 3 0 0 1 1 0.5 H-4 M0 0.5 L4.5 6",
                     *Bumper = "M-4 -6 V6 H1.5 A3 3 0 0 0 1.5 0 H-4 M1 0 A3 3 0 0 0 1 -6 H-4",
                     *Trigger = "M-4.5 -6 H4.5 M0 -6 V6", *One = "M-3 -3.5 L0.5 -6 V6";

struct Sign {
    const char *name, *mark;
    Colour colour;
    enum Shape { Round, Flat, High } shape; // a button, a shoulder, a trigger
    const char* second = nullptr; // a mark beside the first one: shoulders and triggers share L and R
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
    {"left.stick", "M-8 -4 L-12 0 L-8 4 M8 -4 L12 0 L8 4 M-3 0 A3 3 0 0 1 3 0 A3 3 0 0 1 -3 0 Z", Paper,
     Sign::Round},
    {"left", L, Paper, Sign::Flat, Bumper},
    {"right", R, Paper, Sign::Flat, Bumper},
    {"left.one", L, Paper, Sign::Flat, One},
    {"right.one", R, Paper, Sign::Flat, One},
    {"left.trigger", L, Paper, Sign::High, Trigger},
    {"right.trigger", R, Paper, Sign::High, Trigger},
};

Path Outline(Sign::Shape shape, float more) {
    const float r = 15 + more;
    return shape == Sign::Round  ? Path::Disc(0, 0, r)
           : shape == Sign::Flat ? Path::Box(-20 - more, -12 - more, 40 + 2 * more, 24 + 2 * more, 6 + more)
                                 : Path::Box(-20 - more, -r, 40 + 2 * more, 2 * r, 13 + more);
}

// A whole pad from above, 330 x 210.
void PaintPad(Painter& painter, const Colours& colours) {
    constexpr const char* Body = "M92 44 C60 44 44 62 36 92 L16 164 C8 196 46 208 64 182 L92 146 H238 L266 "
                                 "182 C284 208 322 196 314 164 "
                                 "L294 92 C286 62 270 44 238 44 Z";
    for (const float side : {0.f, 1.f}) { // triggers and shoulders
        const float x = side == 0 ? 62 : 206;
        Outlined(painter, Path::Box(x + 8, 6, 46, 30, 12), colours.second, Ink, 5);
        Outlined(painter, Path::Box(x, 30, 62, 22, 9), colours.second, Ink, 5);
    }
    Outlined(painter, Body, colours.own, Ink, 6);
    for (const Vec2& stick : {Vec2(96, 92), Vec2(202, 128)}) {
        Outlined(painter, Path::Disc(stick.x, stick.y, 22), Slate, Ink, 4);
        painter.Fill(Path::Disc(stick.x, stick.y, 12), colours.second);
    }
    painter.Line("M128 112 V144 M112 128 H144", colours.second, 13);
    constexpr Vec2 middle(236, 90);
    const std::pair<Vec2, Colour> buttons[] = {
        {{0, 22}, Gain}, {{22, 0}, Loss}, {{-22, 0}, Blue}, {{0, -22}, Gold}};
    for (const auto& [at, colour] : buttons)
        Outlined(painter, Path::Disc(middle.x + at.x, middle.y + at.y, 10.5f), colour, Ink, 3);
    painter.Fill(Path::Box(150, 78, 12, 8, 4), colours.second);
    painter.Fill(Path::Box(170, 78, 12, 8, 4), colours.second);
}
} // namespace

void AddPadSigns(SpriteTable& table) {
    table["gamepad"] = {Sprite::Kind::Whole, {330, 210}, {}, {4, 4, 4, 4}, PaintPad};
    for (const Sign& sign : Signs) {
        const Vec2 size(sign.second ? 46 : 36, 36);
        table[std::string("icon/pad.") + sign.name] = {
            Sprite::Kind::Whole, size, {}, {}, [&sign, size](Painter& painter, const Colours&) {
                painter.Push(size / 2.f);
                painter.Fill(Outline(sign.shape, 2.5f), Ink);
                painter.Fill(Outline(sign.shape, 0), sign.colour);
                if (sign.second) {
                    painter.Push({8, 0}, 0, Vec2(1.1f));
                    painter.Line(sign.second, Ink, 3.2f);
                    painter.Pop();
                    painter.Push({-8, 0}, 0, Vec2(1.1f));
                }
                painter.Line(sign.mark, Ink, 3.4f);
                if (sign.second)
                    painter.Pop();
                painter.Pop();
            }};
    }
}
