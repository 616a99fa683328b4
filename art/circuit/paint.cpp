// Pictures of the painted layers, 512 x 512 each. A corner of a mesh names its layer in its colour's alpha.
// A picture's alpha is its glow: 1 lamps and screens, 0.8 windows that are lit after dark.
#include "art/circuit/paint.h"
#include "art/circuit/layers.h"
#include "art/kit/lettering.h"
#include "art/kit/noise.h"

namespace art {
namespace {
struct Brush {
    static constexpr int N = 512;
    Random rng;
    Image im{N, N, u8vec4(255, 255, 255, 0)};

    void Rect(float x, float y, float w, float h, int c, float glow = 0) {
        u8vec4 colour = Rgb(c, glow);
        for (int j = std::max(0, int(y)); j < std::min(N, int(y + h)); ++j)
            for (int i = std::max(0, int(x)); i < std::min(N, int(x + w)); ++i)
                im.At(i, j) = colour;
    }
    void Disc(float x, float y, float r, int c) {
        for (int j = int(-r); j <= r; ++j)
            for (int i = int(-r); i <= r; ++i)
                if (i * i + j * j <= r * r && x + i >= 0 && y + j >= 0 && x + i < N && y + j < N)
                    im.At(int(x) + i, int(y) + j) = Rgb(c, 0);
    }
    void Text(const char* s, float x, float y, float size, int c, float wide = 1, float glow = 0) {
        Write(im, s, x, y, size, Rgb(c, glow), wide);
    }
    void Grain(float amount) {
        for (int y = 0; y < N; ++y)
            for (int x = 0; x < N; ++x) {
                u8vec4& p = im.At(x, y);
                p = Shade(p, 1 - amount * Hash(x / 2, y / 2, 8) - amount * Noise(x / 24.0f, y / 24.0f, 9));
            }
    }

    // Boards were louder once: `decade` counts back from today's, 0, to the eighties, 3.
    void PaintAdverts(int decade) {
        struct Ad {
            const char* text;
            int back, ink, edge;
        };
        static const Ad ads[16] = {
            {"KURVENWERK", 0xd8232a, 0xffffff, 0xffffff},     {"NORTHLINE", 0x123a7a, 0xffffff, 0x4aa3ff},
            {"wobble oil", 0xf2f2f0, 0x0a6b3b, 0x0a6b3b},     {"TORQUE+", 0x111318, 0xffd400, 0xffd400},
            {"Meridian Tyres", 0xf6c000, 0x141414, 0x141414}, {"VOLTA NINE", 0x0b7d62, 0xffffff, 0xb8ffe0},
            {"pit stop cola", 0xffffff, 0xc2182b, 0xc2182b},  {"HALCYON", 0xe8590c, 0xffffff, 0xffd9a0},
            {"Brava Bean", 0x4a2412, 0xffe2b0, 0xe09a3c},     {"ORBIDEX", 0x5b21b6, 0xffffff, 0xd0a8ff},
            {"KITELEY", 0x0891b2, 0xffffff, 0xffffff},        {"FINNIGRIP", 0xffffff, 0x111827, 0xe11d48},
            {"Glimmo", 0xf472b6, 0xffffff, 0x831843},         {"Frizzolo", 0xbfe8ff, 0x0b4a8f, 0x0b4a8f},
            {"ROOKHOLM", 0x14532d, 0xf5e6a8, 0xf5e6a8},       {"ZENNARO", 0xfacc15, 0xb91c1c, 0xb91c1c}};
        for (int k = 0; k < 16; ++k) {
            const Ad& a = ads[k];
            float x = (k & 1) * 256.0f, y = k / 2 * 64.0f;
            Rect(x, y, 256, 64, a.back);
            if (decade == 3) { // a warm print with stripes all along
                Warm(x, y, 256, 64);
                for (int stripe = 0; stripe < 3; ++stripe) {
                    const int colours[] = {0xd8502a, 0xf0a832, 0x2f7f8c};
                    Rect(x, y + 3 + stripe * 4.0f, 256, 3, colours[stripe]);
                    Rect(x, y + 50 + stripe * 4.0f, 256, 3, colours[2 - stripe]);
                }
            } else if (decade == 2) // a zigzag below, in two loud colours
                for (int i = 0; i < 256; ++i) {
                    const float up = 5 + 7 * fabs(float(i % 24) / 12 - 1);
                    Rect(x + float(i), y + 64 - up, 1, up, i / 24 % 2 ? 0x18d0c0 : 0xff4fa0);
                    Rect(x + float(i), y, 1, 16 - up, i / 24 % 2 ? 0xff4fa0 : 0x18d0c0);
                }
            else if (decade == 1) // under gloss, in a frame of steel
                Gloss(x, y, 256, 64);
            else {
                Rect(x, y, 256, 4, a.edge);
                Rect(x, y + 60, 256, 4, a.edge);
            }
            Text(a.text, x + 14, y + 47, 45, a.ink,
                 std::min(1.15f, 8.2f / float(std::string_view(a.text).size())));
        }
    }
    void Warm(float x, float y, float w, float h) {
        for (int j = int(y); j < int(y + h); ++j)
            for (int i = int(x); i < int(x + w); ++i) {
                u8vec4& p = im.At(i, j);
                p = u8vec4(u8vec3(mix(vec3(p), vec3(236, 214, 170), 0.26f)), p.a);
            }
    }
    void Gloss(float x, float y, float w, float h) {
        for (int j = 0; j < int(h); ++j)
            for (int i = 0; i < int(w); ++i) {
                u8vec4& p = im.At(int(x) + i, int(y) + j);
                const bool frame = j < 4 || j > int(h) - 5;
                const float shine = j < int(h) / 2 ? 0.30f - 0.25f * float(j) / h : 0;
                p = frame ? Rgb(0xc8ced6, 0) : u8vec4(u8vec3(mix(vec3(p), vec3(255), shine)), p.a);
            }
    }
    void PaintSigns() {
        for (int k = 0; k < 16; ++k) {
            float x = k % 4 * 128.0f, y = k / 4 * 128.0f;
            std::string number = std::to_string(k < arrow ? 150 - 50 * k : k - firstNumber + 1);
            if (k < arrow) {
                Rect(x, y, 128, 128, 0xf8f8f4);
                Rect(x, y, 128, 10, 0xd8232a);
                Rect(x, y + 118, 128, 10, 0xd8232a);
                Text(number.c_str(), x + (k < metres50 ? 8 : 26), y + 90, 74, 0x111111, 0.9f);
            } else if (k == arrow) {
                Rect(x, y, 128, 128, 0xd8232a);
                for (int a = 0; a < 2; ++a)
                    for (int j = -44; j <= 44; ++j)
                        Rect(x + 62 + a * 50 - abs(j), y + 64 + j, 26, 1, 0xffffff);
            } else if (k < chequered) {
                Rect(x, y, 128, 128, 0x14181f);
                Text(number.c_str(), x + (number.size() > 1 ? 14 : 36), y + 98, 100, 0xffffff, 0.9f);
            } else if (k == chequered)
                for (int j = 0; j < 64; ++j)
                    Rect(x + j % 8 * 16, y + j / 8 * 16, 16, 16, (j + j / 8) & 1 ? 0x111111 : 0xffffff);
            else
                Rect(x, y, 128, 128, 0x18c850, 1);
        }
    }
    // Plaster or boards, tall windows with shutters, some balconies.
    void PaintHouse(bool wood) {
        Rect(0, 0, N, N, 0xf6f4ee);
        for (int y = 0; y < N && wood; ++y)
            Rect(0, float(y), N, 1, y % 16 < 2 ? 0x8a8a8a : 0xe8e8e8);
        for (int k = 0; k < 16; ++k) {
            float x = k % 4 * 128.0f, y = k / 4 * 128.0f;
            bool open = rng.Between(0, 1) < 0.75f, lit = rng.Between(0, 1) < 0.35f,
                 balcony = wood || rng.Between(0, 1) < 0.45f;
            if (!wood)
                Rect(x, y + 122, 128, 6, 0xcfcabc);
            PaintWindow(x, y, lit ? 0.8f : 0, open,
                        wood                       ? 0xb23a2a
                        : rng.Between(0, 1) < 0.5f ? 0x3f7d6a
                                                   : 0x50708c);
            if (balcony)
                PaintBalcony(x, y);
        }
        Grain(0.05f);
    }
    void PaintWindow(float x, float y, float glow, bool open, int shutter) {
        Rect(x + 38, y + 20, 52, 84, 0xffffff);
        Rect(x + 43, y + 25, 42, 74, 0x33506a, glow);
        Rect(x + 43, y + 25, 42, 26, 0x5c86a4, glow);
        Rect(x + 62, y + 25, 4, 74, 0xffffff);
        Rect(x + 43, y + 56, 42, 4, 0xffffff);
        for (float s : {x + (open ? 14 : 38), x + (open ? 90 : 64)}) {
            Rect(s, y + 20, open ? 24 : 26, 84, shutter);
            for (int j = 0; j < 10; ++j)
                Rect(s + 3, y + 25 + j * 8, open ? 18 : 20, 2, 0x2a4048);
        }
        Rect(x + 34, y + 104, 60, 5, 0xb8b2a4);
    }
    void PaintBalcony(float x, float y) {
        Rect(x + 8, y + 84, 112, 4, 0x2c3034);
        Rect(x + 6, y + 108, 116, 7, 0x9a958a);
        for (int j = 0; j < 14; ++j)
            Rect(x + 10 + j * 8, y + 84, 2, 26, 0x2c3034);
        for (int j = 0; j < 9; ++j)
            Disc(x + 16 + j * 12, y + 84, 7, j % 3 ? 0x3f8a3a : 0xe0405a);
    }
    void PaintFlats() { // bands of windows behind white balconies
        Rect(0, 0, N, N, 0xf4f4f2);
        for (int k = 0; k < 16; ++k) {
            float x = k % 4 * 128.0f, y = k / 4 * 128.0f, glow = rng.Between(0, 1) < 0.3f ? 0.8f : 0;
            Rect(x + 6, y + 18, 116, 76, 0x3b5d78, glow);
            Rect(x + 6, y + 18, 116, 22, 0x24394c, glow);
            for (int j = 0; j < 4; ++j)
                Rect(x + 6 + j * 38, y + 18, 3, 76, 0xe8e8e8);
            if (rng.Between(0, 1) < 0.4f)
                Rect(x + 12, y + 18, 70, 26, rng.Between(0, 1) < 0.5f ? 0xe8743a : 0xf0c040); // awning
            Rect(x, y + 82, 128, 30, 0xffffff);
            Rect(x, y + 110, 128, 6, 0xa8aeb4);
        }
        Grain(0.03f);
    }
    void PaintGlass() {
        Rect(0, 0, N, N, 0xdfe6ec);
        for (int k = 0; k < 64; ++k) {
            int g = 60 + int(70 * rng.Between(0, 1)) + k / 8 * 5,
                pane = g / 2 << 16 | g * 8 / 10 << 8 | std::min(255, g * 11 / 10);
            Rect(k % 8 * 64 + 3.0f, k / 8 * 64 + 3.0f, 58, 52, pane, rng.Between(0, 1) < 0.22f ? 0.7f : 0);
        }
    }
    void PaintCrowd() {
        const int shirts[] = {0xe03030, 0x2b60d0, 0xf4f4f4, 0x26262c, 0xf6c730, 0x2fa05a, 0xf08028, 0x60c8e8};
        for (int row = 0; row < 8; ++row) {
            Rect(0, row * 64.0f, N, 64, row & 1 ? 0x6a7480 : 0x5a6470);
            for (int s = 0; s < 21; ++s) {
                if (rng.Between(0, 1) < 0.08f)
                    continue;
                float x = s * 24.4f + rng.Between(0, 5), y = row * 64 + rng.Between(2, 10);
                Rect(x, y + 20, 20, 50, shirts[rng.Bits() % 8]);
                Disc(x + 10, y + 12, 8, rng.Between(0, 1) < 0.5f ? 0xe8b48c : 0xa06a48);
            }
        }
    }
    void PaintTyres() { // a wall of stacks
        for (int y = 0; y < N; ++y)
            for (int x = 0; x < N; ++x) {
                float a = fabs(x % 128 - 64) / 64.0f, b = fabs(y % 128 - 64) / 64.0f;
                float light =
                    sqrt(std::max(0.0f, 1 - a * a * 0.9f)) * (b > 0.86f ? 0.35f : 0.75f + 0.25f * (1 - b));
                im.At(x, y) = Shade(Rgb(0xffffff, 0), light * (b < 0.5f && x % 16 < 3 ? 0.8f : 1));
            }
    }
    void PaintScreen() { // a race on television
        for (int y = 0; y < N; ++y)
            Rect(0, float(y), N, 1, y < 210 ? 0x58a8f0 + y / 8 * 0x020100 : 0x3f8a38, 1);
        for (int y = 210; y < N; ++y)
            Rect(256 - (y - 200) * 0.95f, float(y), (y - 200) * 1.7f, 1, 0x6c6e78, 1);
        const int colours[] = {0xf6c000, 0x1c60d8, 0xe0262c};
        for (int k = 0; k < 3; ++k) {
            float s = 0.6f + k * 0.45f, x = 190 + k * 44.0f, y = 240 + k * 60.0f;
            Rect(x + 14 * s, y + 10 * s, 62 * s, 24 * s, colours[k], 1);
            Rect(x - 8 * s, y + 14 * s, 20 * s, 28 * s, 0x141414, 1);
            Rect(x + 78 * s, y + 14 * s, 20 * s, 28 * s, 0x141414, 1);
            Rect(x - 4 * s, y, 98 * s, 9 * s, colours[k], 1);
        }
        Rect(0, 0, 190, 64, 0xd8232a, 1);
        Text("LIVE", 20, 52, 58, 0xffffff, 1, 1);
        Rect(0, 436, N, 76, 0x10141c, 1);
        Text("LAP 12   1:24.381", 22, 492, 54, 0xffffff, 0.9f, 1);
    }
    void PaintRibs() {
        const int bands[] = {0xf4f4f4, 0xf4f4f4, 0xf4f4f4, 0xf4f4f4, 0x9a9a9a, 0xc4c4c4, 0xc4c4c4, 0xffffff};
        for (int x = 0; x < N; x += 4)
            Rect(float(x), 0, 4, N, bands[x / 4 % 8]);
        Grain(0.06f);
    }
    void PaintWire() { // alpha is cover here
        for (int y = 0; y < N; ++y)
            for (int x = 0; x < N; ++x)
                im.At(x, y) = u8vec4(190, 196, 204, (x + y) % 64 < 6 || (x - y + N) % 64 < 6 ? 255 : 18);
    }
    void PaintGarage() { // a lit ceiling, screens, cabinets
        Rect(0, 0, N, N, 0xf0f2f4);
        Rect(0, 0, N, 90, 0xffffff, 1);
        Rect(0, 90, N, 10, 0x30343c);
        for (int k = 0; k < 4; ++k) {
            float x = k * 128.0f;
            Rect(x + 10, 300, 108, 190, 0xd8d8dc);
            Rect(x + 10, 292, 108, 10, 0x24262c);
            for (int j = 0; j < 4; ++j)
                Rect(x + 18, 314 + j * 44.0f, 92, 34, 0x9aa0aa);
            Rect(x + 22, 150, 84, 62, 0x101820);
            Rect(x + 27, 155, 74, 52, k & 1 ? 0x40d0a0 : 0x50a0ff, 1);
        }
    }
};

} // namespace

Image Paint(int layer) {
    Brush p{Random(uint64_t(layer * 71 + 9))};
    switch (layer) {
    case adverts:
        p.PaintAdverts(0);
        break;
    case advertsThousands:
    case advertsNineties:
    case advertsEighties:
        p.PaintAdverts(1 + layer - advertsThousands);
        break;
    case signs:
        p.PaintSigns();
        break;
    case town:
        p.PaintHouse(false);
        break;
    case timber:
        p.PaintHouse(true);
        break;
    case flats:
        p.PaintFlats();
        break;
    case glass:
        p.PaintGlass();
        break;
    case crowd:
        p.PaintCrowd();
        break;
    case tyre:
        p.PaintTyres();
        break;
    case screen:
        p.PaintScreen();
        break;
    case ribs:
        p.PaintRibs();
        break;
    case wire:
        p.PaintWire();
        break;
    case lamp:
        p.Rect(0, 0, p.N, p.N, 0xffffff, 1);
        break;
    case garage:
        p.PaintGarage();
        break;
    }
    return std::move(p.im);
}
} // namespace art
