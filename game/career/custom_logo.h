// A picture of the player's own as a team's sign.
#pragma once
#include "engine/stage/texture.h"
#include <string_view>

// A .bmp file with 24 or 32 bits a pixel, as every paint program writes it. Throws a Fault for anything else.
std::shared_ptr<Texture> ReadBmp(std::string_view file);
