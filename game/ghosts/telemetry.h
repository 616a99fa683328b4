// For who tunes cars: the speeds of a lap as a picture. Its lower half shows them along the track, the upper
// one over the first minute. The player is grey, and white while he boosts; the fastest ghost blue and red.
#pragma once
#include "engine/stage/texture.h"
#include <filesystem>

class Vehicle;

class Telemetry {
public:
    void Note(const Vehicle& car); // in each physics step
    void Save(const std::filesystem::path& file) const;

private:
    static constexpr int Width = 1024, Height = 256; // of each half
    Texture picture{Width, 2 * Height, Texture::Pixel(0, 0, 0, 255)};
};
