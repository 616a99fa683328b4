// Faces for the radio, by number: a text shows them with <sprite index=3 tint=1> from the sheet "emote/".
// They are white, so that they take the text's colour.
#include "art/kit/ink.h"
#include "art/sprites.h"

namespace {
constexpr const char
    *Dots = "M-5 -4.5 v1.6 M5 -4.5 v1.6",
    *Arcs = "M-8 -3 Q-5.2 -7 -2.4 -3 M2.4 -3 Q5.2 -7 8 -3",
    *Squint = "M-8 -6.5 L-3 -4 L-8 -1.5 M8 -6.5 L3 -4 L8 -1.5",
    *Wink = "M-5 -4.5 v1.6 M2.4 -3.4 Q5.2 -6 8 -3.4",
    *Crosses = "M-7.6 -6.4 l5 5 m0 -5 l-5 5 M7.6 -6.4 l-5 5 m0 -5 l5 5", *Lids = "M-8 -4 H-2.6 M2.6 -4 H8",
    *Aside = "M-3 -4.5 v1.6 M7 -4.5 v1.6",
    *Tears = "M-8 -4 Q-5.2 -1 -2.4 -4 M2.4 -4 Q5.2 -1 8 -4 M-5.5 1 v4.5 M5.5 1 v4.5",
    *Wide = "M-8 -4 a2.8 3.4 0 0 1 5.6 0 a2.8 3.4 0 0 1 -5.6 0 Z M2.4 -4 a2.8 3.4 0 0 1 5.6 0 a2.8 3.4 "
            "0 0 1 -5.6 0 Z",
    *Angry = "M-8.5 -8 L-3 -5.6 M8.5 -8 L3 -5.6 M-5 -3.4 v1.6 M5 -3.4 v1.6",
    *Worried = "M-8.5 -6.4 L-3.5 -8.6 M8.5 -6.4 L3.5 -8.6 M-5 -3.6 v1.6 M5 -3.6 v1.6";

constexpr const char *Smile = "M-6.5 4 Q0 10 6.5 4", *Smirk = "M-4 6.5 Q3 7 7 3", *Flat = "M-5.5 6.5 H5.5",
                     *Frown = "M-6 8.5 Q0 2.5 6 8.5", *Wave = "M-6.5 6.5 Q-3.3 3.5 0 6.5 Q3.3 9.5 6.5 6.5",
                     *Kiss = "M-1 3 Q4 4 1 6 Q4 8 -1 9", *Slant = "M-5 7.5 L5 5",
                     *Teeth = "M-6.5 4 H6.5 V8.5 H-6.5 Z M0 4 V8.5";
// Open mouths are filled.
constexpr const char *Laugh = "M-7 2.5 H7 C6.5 12 -6.5 12 -7 2.5 Z",
                     *Grin = "M-6.5 3.5 H6.5 C5 9.5 -5 9.5 -6.5 3.5 Z",
                     *Oh = "M-3 6.5 A3 3.6 0 0 1 3 6.5 A3 3.6 0 0 1 -3 6.5 Z",
                     *Wail = "M-6 10 C-6 1.5 6 1.5 6 10 Z";

struct Face {
    int number;
    const char *eyes, *mouth;
    bool open = false;            // the mouth
    const char* tongue = nullptr; // hangs out of it
};
constexpr const char *Down = "M-3 7 H3 V10.5 A3 3 0 0 1 -3 10.5 Z",
                     *Side = "M3 5 L8 4 L8.5 7.5 A2.5 2.5 0 0 1 4 8 Z";
constexpr Face Faces[] = {
    {0, Dots, Smile},
    {1, Aside, Smirk},
    {2, Wink, Grin, true},
    {3, Arcs, Smile},
    {4, Squint, Laugh, true},
    {5, Wink, Smile},
    {6, Dots, Flat},
    {7, Lids, Smirk},
    {8, Angry, Slant},
    {9, Worried, Wave},
    {10, Squint, Flat},
    {11, Worried, Frown},
    {12, Tears, Wail, true},
    {13, Crosses, Frown},
    {14, Angry, Frown},
    {15, Squint, Teeth},
    {16, Wide, Oh, true},
    {17, Wide, Wail, true},
    {18, Crosses, Flat},
    {19, Lids, Slant},
    {20, Worried, Teeth},
    {21, Lids, Flat},
    {23, Dots, Oh, true},
    {24, Squint, Grin, true, Down},
    {25, Dots, Flat, false, Down},
    {26, Arcs, Grin, true, Down},
    {27, Aside, Smirk, false, Side},
    {28, Arcs, Smile, false, Side},
    {29, Aside, Kiss},
    {30, Wink, Kiss},
    {31, Squint, Kiss},
};

void PaintFace(Painter& painter, const Face& face) {
    painter.Fill(Path::Disc(0, 0, 17.5f), Ink);
    painter.Fill(Path::Disc(0, 0, 15), White);
    painter.Line(face.eyes, Ink, face.eyes == Dots || face.eyes == Aside ? 3.6f : 2.4f);
    if (face.open)
        painter.Fill(face.mouth, Ink);
    else
        painter.Line(face.mouth, Ink, 2.4f);
    if (face.tongue)
        Outlined(painter, face.tongue, Hex(0xff9a9a), Ink, 1.8f);
}
} // namespace

void AddEmotes(SpriteTable& table) {
    const auto add = [&](int number, std::function<void(Painter&)> paint) {
        table["emote/" + std::to_string(number)] = {
            Sprite::Kind::Whole,
            Vec2(36),
            {},
            {},
            [paint = std::move(paint)](Painter& painter, const Colours&) {
                painter.Push(Vec2(18));
                paint(painter);
                painter.Pop();
            }};
    };
    for (const Face& face : Faces)
        add(face.number, [&face](Painter& painter) { PaintFace(painter, face); });
    add(22, [](Painter& painter) { // an exclamation mark
        Outlined(painter, "M-5 -15 H5 L3 4 H-3 Z", White, Ink, 3);
        Outlined(painter, Path::Disc(0, 11, 4), White, Ink, 3);
    });
}

// What the game's texts call by number.
void AddNumbered(SpriteTable& table) {
    const std::pair<int, const char*> numbered[] = {
        {2, "icon/tick"}, {10, "icon/pencil"}, {37, "icon/coin"}, {61, "icon/staff"}};
    for (const auto& [number, name] : numbered)
        table["text/" + std::to_string(number)] = table.at(name);
}
