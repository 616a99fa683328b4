#include "art/kit/lettering.h"
#include "engine/canvas/letters.h"
#include <mutex>

namespace art {
namespace {
constexpr const char* Font = "/usr/share/fonts/truetype/noto/NotoSans-CondensedBlack.ttf";

struct Writer {
    static constexpr int Size = 1024;
    Atlas atlas{Size};
    Letters letters{atlas, {{"paint", {Font}, "", ""}}};

    // No letter is needed again once it is written: a full atlas begins anew.
    const Letters::Placed& Get(const Letters::Look& look) {
        if (const Letters::Placed& spot = letters.Get(look); spot.fits)
            return spot;
        atlas.Clear(Size);
        letters.Clear();
        return letters.Get(look);
    }
};

// Mean cover of the letter's pixels from `from` to `to`.
float Cover(const Pixel* row, int width, float from, float to) {
    float sum = 0;
    for (int i = std::max(0, int(from)); i < width && float(i) < to; ++i)
        sum += row[i][3] * (std::min(to, i + 1.0f) - std::max(from, float(i)));
    return sum / (255 * (to - from));
}
} // namespace

void Write(Image& image, const std::string& text, float x, float y, float size, u8vec4 colour, float wide) {
    static std::mutex one;
    const std::lock_guard<std::mutex> turn(one);
    static Writer& writer = *new Writer; // never destroyed: cars are still painted while the program ends
    const float em = size * 0.86f;       // of a line's height
    for (const char letter : text) {
        const Letters::Placed& spot = writer.Get({0, char32_t(letter), em, 0, 0, 0, 0});
        const int columns = int(std::ceil(spot.spot.width * wide));
        for (int j = 0; j < spot.spot.height && spot.fits; ++j)
            for (int i = 0; i < columns; ++i) {
                const int X = int(x + spot.left * wide) + i, Y = int(y) - spot.top + j;
                if (X < 0 || Y < 0 || X >= image.w || Y >= image.h)
                    continue;
                const Pixel* row = writer.atlas.Picture().Row(spot.spot.y + j) + spot.spot.x;
                u8vec4& to = image.At(X, Y);
                to = u8vec4(
                    mix(vec4(to), vec4(colour), Cover(row, spot.spot.width, i / wide, (i + 1) / wide)));
            }
        x += writer.letters.Advance(0, char32_t(letter)) * em * wide;
    }
}
} // namespace art
