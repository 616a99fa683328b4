// Pictures as files.
#pragma once
#include "engine/stage/texture.h"
#include <filesystem>

// What such a file holds; none when it cannot be read.
std::shared_ptr<Texture> ReadPng(std::string_view bytes);

// Without what shines through when `solid`. Throws a Fault when the file cannot be written. What a camera
// drew has to be read first: Stage::Read.
void SavePng(const Texture& texture, const std::filesystem::path& file, bool solid = false);
