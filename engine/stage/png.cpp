#include "engine/stage/png.h"
#include "engine/base/fault.h"
#include <stb/stb_image_write.h>

void SavePng(const Texture& texture, const std::filesystem::path& file, bool solid) {
    const std::vector<Texture::Pixel>& pixels = texture.Pixels();
    const int width = texture.Width(), height = texture.Height(), parts = solid ? 3 : 4;
    if (pixels.size() != static_cast<std::size_t>(width) * static_cast<std::size_t>(height))
        throw Fault("there is nothing yet to write into " + file.string());
    std::vector<unsigned char> bytes;
    bytes.reserve(pixels.size() * static_cast<std::size_t>(parts));
    for (const Texture::Pixel& pixel : pixels)
        for (int part = 0; part < parts; ++part)
            bytes.push_back(pixel[part]);
    stbi_flip_vertically_on_write(1); // row 0 is the lowest
    stbi_write_force_png_filter = 1;  // each pixel beside the one before: as small as a choice for every row,
    stbi_write_png_compression_level = 5; // and written in two thirds of the time
    if (!stbi_write_png(file.c_str(), width, height, parts, bytes.data(), width * parts))
        throw Fault("cannot write the picture " + file.string());
}
