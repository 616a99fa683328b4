/*
 * Holds a picture as rows of four-byte pixels, with access by column and row that clamps to the
 * edges. A texture for a camera has a size but no pixels at first; until they are filled, Get
 * returns clear black and Set does nothing.
 */
#include "engine/stage/texture.h"
#include <algorithm>

Texture::Texture(int width, int height, Pixel fill)
    : width(std::max(width, 1)), height(std::max(height, 1)),
      pixels(static_cast<std::size_t>(this->width) * static_cast<std::size_t>(this->height), fill) {}

Texture::Texture(int width, int height, std::vector<Pixel> pixels)
    : width(std::max(width, 1)), height(std::max(height, 1)), pixels(std::move(pixels)) {
    // Makes the count fit the size: missing pixels are added as zeros, extra ones are cut off.
    this->pixels.resize(static_cast<std::size_t>(this->width) * static_cast<std::size_t>(this->height));
}

std::shared_ptr<Texture> Texture::ForCamera(int width, int height) {
    // Starts at 1 by 1 and takes its real size afterwards, so that no full buffer is allocated
    // just to be cleared.
    auto texture = std::make_shared<Texture>(1, 1);
    texture->width = std::max(width, 1);
    texture->height = std::max(height, 1);
    texture->drawn = true;
    texture->blurs = false;
    texture->pixels.clear();
    return texture;
}

std::size_t Texture::Place(int x, int y) const {
    return static_cast<std::size_t>(std::clamp(y, 0, height - 1)) * static_cast<std::size_t>(width) +
           static_cast<std::size_t>(std::clamp(x, 0, width - 1));
}

Colour Texture::Get(int x, int y) const {
    if (pixels.empty())
        return {0, 0, 0, 0};
    const glm::vec4 pixel = glm::vec4(pixels[Place(x, y)]) / 255.0f;
    return {pixel.r, pixel.g, pixel.b, pixel.a};
}

void Texture::Set(int x, int y, Colour colour) {
    if (pixels.empty())
        return;
    const glm::vec4 parts(colour.red, colour.green, colour.blue, colour.alpha);
    // Adding a half rounds to the nearest step, as the conversion cuts off: 0.5 becomes 127.5,
    // then 128.
    pixels[Place(x, y)] = Pixel(glm::clamp(parts, 0.0f, 1.0f) * 255.0f + 0.5f);
}
