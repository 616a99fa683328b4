#include "game/career/custom_logo.h"
#include "engine/base/fault.h"

namespace {
std::uint32_t Number(std::string_view file, std::size_t at, std::size_t bytes) { // the lowest byte first
    if (at + bytes > file.size())
        throw Fault("the picture ends too early");
    std::uint32_t number = 0;
    for (std::size_t i = 0; i < bytes; ++i)
        number |= static_cast<std::uint32_t>(static_cast<unsigned char>(file[at + i])) << 8 * i;
    return number;
}
} // namespace

std::shared_ptr<Texture> ReadBmp(std::string_view file) {
    constexpr int Largest = 2048;
    const std::size_t pixels = Number(file, 10, 4);
    const auto width = static_cast<std::int32_t>(Number(file, 18, 4)),
               height =
                   static_cast<std::int32_t>(Number(file, 22, 4)); // below 0: the highest row comes first
    const std::size_t bytes = Number(file, 28, 2) / 8;
    const bool packed = Number(file, 30, 4) != 0 && bytes != 4;
    if (!file.starts_with("BM") || packed || (bytes != 3 && bytes != 4) || width < 1 || width > Largest ||
        height == 0 || height > Largest || height < -Largest)
        throw Fault("this is no picture of 24 or 32 bits a pixel");
    const int rows = std::abs(height);
    const std::size_t row = (static_cast<std::size_t>(width) * bytes + 3) / 4 * 4;
    if (pixels > file.size() || file.size() - pixels < row * static_cast<std::size_t>(rows))
        throw Fault("the picture ends too early");
    const auto texture = std::make_shared<Texture>(width, rows);
    for (int y = 0; y < rows; ++y)
        for (int x = 0; x < width; ++x) {
            const char* from = file.data() + pixels +
                               row * static_cast<std::size_t>(height > 0 ? y : rows - 1 - y) +
                               static_cast<std::size_t>(x) * bytes;
            const auto part = [&](int i) { return static_cast<std::uint8_t>(from[i]); };
            texture->Pixels()[static_cast<std::size_t>(y * width + x)] = {
                part(2), part(1), part(0), bytes == 4 ? part(3) : std::uint8_t(255)};
        }
    texture->Changed();
    return texture;
}
