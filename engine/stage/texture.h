// A picture on surfaces: painted by art, pixel by pixel by the game, or by a camera.
#pragma once
#include "engine/base/values.h"
#include <cstdint>
#include <glm/gtc/type_precision.hpp>
#include <memory>

class Texture : public std::enable_shared_from_this<Texture> {
public:
    using Pixel = glm::u8vec4;

    bool repeats = false; // beyond its edges; otherwise the edge goes on
    bool smooth = true;   // between pixels
    bool blurs = true;    // has smaller copies for the distance
    bool passes = false;  // its pixels go when the graphics card has them: for what nobody reads

    Texture(int width, int height, Pixel fill = Pixel(0));
    Texture(int width, int height, std::vector<Pixel> pixels);
    // For a camera to draw into. Its pixels are here after Stage::Read.
    static std::shared_ptr<Texture> ForCamera(int width, int height);

    int Width() const { return width; }
    int Height() const { return height; }
    bool Drawn() const { return drawn; } // by cameras

    // Row 0 is the lowest. A place outside is that on the nearest edge.
    Colour Get(int x, int y) const;
    void Set(int x, int y, Colour colour);
    std::vector<Pixel>& Pixels() { return pixels; } // row by row; one made for a camera has none until read
    const std::vector<Pixel>& Pixels() const { return pixels; }

    void Changed() { ++version; } // call it when all is written: the next picture shows it
    std::uint64_t Version() const { return version; }

private:
    std::size_t Place(int x, int y) const;
    int width, height;
    bool drawn = false;
    std::vector<Pixel> pixels;
    std::uint64_t version = 1;
};
