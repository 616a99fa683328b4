/*
 * Writes a texture to a PNG file and turns encoded bytes back into a texture, both through stb.
 * Each way flips the rows, because stb starts at the top and a texture at the bottom. Failures
 * differ: writing throws a Fault, reading returns null.
 */
#include "engine/stage/png.h"
#include "engine/base/fault.h"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>

void SavePng(const Texture& texture, const std::filesystem::path& file, bool solid) {
    const std::vector<Texture::Pixel>& pixels = texture.Pixels();
    const int width = texture.Width(), height = texture.Height(), parts = solid ? 3 : 4;
    // A camera's texture has a size but no pixels until it is read, so it stops here instead of
    // leaving the buffer short.
    if (pixels.size() != static_cast<std::size_t>(width) * static_cast<std::size_t>(height))
        throw Fault("there is nothing yet to write into " + file.string());
    std::vector<unsigned char> bytes(pixels.size() * static_cast<std::size_t>(parts));
    unsigned char* next = bytes.data();
    for (const Texture::Pixel& pixel : pixels)
        for (int part = 0; part < parts; ++part)
            *next++ = pixel[part];
    stbi_flip_vertically_on_write(1); // row 0 is the lowest
    stbi_write_force_png_filter = 1;  // each pixel beside the one before: as small as a choice for every row,
    stbi_write_png_compression_level = 3; // and written in a part of the time
    // The last argument is the length of a row in bytes: a solid picture 100 wide has 300.
    if (!stbi_write_png(file.c_str(), width, height, parts, bytes.data(), width * parts))
        throw Fault("cannot write the picture " + file.string());
}

std::shared_ptr<Texture> ReadPng(std::string_view bytes) {
    constexpr int Parts = 4;
    int width = 0, height = 0, found = 0;
    stbi_set_flip_vertically_on_load(1);
    // Asking for four parts makes stb convert whatever the file holds, so the copy below need not
    // look at `found`. The deleter frees the buffer on each way out.
    const std::unique_ptr<stbi_uc, decltype(&stbi_image_free)> read(
        stbi_load_from_memory(reinterpret_cast<const stbi_uc*>(bytes.data()), static_cast<int>(bytes.size()),
                              &width, &height, &found, Parts),
        stbi_image_free);
    if (!read)
        return {};
    std::vector<Texture::Pixel> pixels(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
    const stbi_uc* next = read.get();
    for (Texture::Pixel& pixel : pixels)
        for (int part = 0; part < Parts; ++part)
            pixel[part] = *next++;
    return std::make_shared<Texture>(width, height, std::move(pixels));
}
