#include "art/car/sponsors.h"
#include "art/kit/lettering.h"

namespace art {
namespace {
struct Sponsor {
    const char* text;
    int ink;
};
constexpr Sponsor sponsors[50] = {
    {"NORTHLINE", 0xffffff}, {"VOLTA NINE", 0x7dffd0}, {"KURVENWERK", 0xff4a4a},  {"HALCYON", 0xff9a3c},
    {"TORQUE+", 0xffd400},   {"wobble oil", 0x2fd07a}, {"Meridian", 0xf6c000},    {"ORBIDEX", 0xc08aff},
    {"KITELEY", 0x4fd0ee},   {"FINNIGRIP", 0xff5a78},  {"Glimmo", 0xff8ac8},      {"Frizzolo", 0x8ad4ff},
    {"ROOKHOLM", 0xf5e6a8},  {"ZENNARO", 0xffd23c},    {"Brava Bean", 0xe8a860},  {"pit stop cola", 0xff6a6a},
    {"LUMENTA", 0xfff2a0},   {"Ostrova", 0x7ab8ff},    {"Pippin & Co", 0xb8e986}, {"GRAVELLO", 0xe0c090},
    {"SKYHOOK", 0x9ae0ff},   {"Tindra", 0xffffff},     {"MODULO", 0xff7a1c},      {"Quillon", 0xd0b0ff},
    {"BRIXHALL", 0xff5a3c},  {"Nimbus Air", 0xc8ecff}, {"Sable", 0xe8e8e8},       {"CORVANE", 0xffc21a},
    {"Yondo", 0x6ae0a0},     {"HEXAPORT", 0x4aa3ff},   {"Maple Lane", 0xffa060},  {"DRYADE", 0x8ad05a},
    {"Ferrous", 0xd0d4da},   {"PUNTO ORO", 0xffd86a},  {"Welkin", 0xa0c8ff},      {"ARCLIGHT", 0xfff06a},
    {"Tumbril", 0xe0a080},   {"SOLENT", 0x40c8d8},     {"Birdwhistle", 0xff9ab0}, {"KALLISTO", 0xb090ff},
    {"Oatfield", 0xf0d890},  {"RAMPART", 0xff5050},    {"Vespera", 0xd890ff},     {"JUNIPER", 0x70d890},
    {"Cobalt 7", 0x6090ff},  {"LODESTAR", 0xffffff},   {"Merrow", 0x60e0d0},      {"TANTIVY", 0xffb040},
    {"Upland", 0xa8d870},    {"ZEPHYR", 0xe0f4ff}};

constexpr int Wide = 256, High = 96; // pixels of a sign
constexpr float Size = 62;           // of its letters

float LengthOf(const std::string& text) {
    Image probe(int(Size * float(text.size())) + 8, int(Size) + 16);
    Write(probe, text, 0, Size, Size, u8vec4(255));
    for (int x = probe.w - 1; x > 0; --x)
        for (int y = 0; y < probe.h; ++y)
            if (probe.At(x, y).a > 0)
                return float(x + 1);
    return 1;
}

// A dark sticker: its letters can be read on paint of any colour.
void AddSign(Image& image, int left, int top, const Sponsor& sponsor) {
    constexpr float Edge = 4, Corner = 16, Margin = 16;
    const u8vec4 ink = Rgb(0x14161f);
    for (int y = 0; y < High; ++y)
        for (int x = 0; x < Wide; ++x) {
            const Vec2 half(Wide / 2.0f, High / 2.0f), from = abs(Vec2(x, y) + 0.5f - half),
                                                       past = max(from - half + Edge + Corner, Vec2(0));
            const float cover = clamp(Corner - length(past) + 0.5f, 0.0f, 1.0f);
            image.At(left + x, top + y) = u8vec4(u8vec3(ink), u8vec4::value_type(cover * 255));
        }
    const float room = Wide - 2 * Margin, length = LengthOf(sponsor.text),
                stretch = std::min(1.15f, room / length);
    Write(image, sponsor.text, float(left) + (Wide - length * stretch) / 2, float(top) + 69, Size,
          Rgb(sponsor.ink), stretch);
}
} // namespace

std::shared_ptr<Texture> Sponsors() {
    static const std::shared_ptr<Texture> made = [] {
        Image image(Wide * 5, High * 10);
        for (int i = 0; i < 50; ++i)
            AddSign(image, i % 5 * Wide, i / 5 * High, sponsors[i]);
        Image upright(image.w, image.h); // textures begin below
        for (int y = 0; y < image.h; ++y)
            std::copy_n(&image.At(0, y), image.w, &upright.At(0, image.h - 1 - y));
        return ToTexture(std::move(upright));
    }();
    return made;
}
} // namespace art
