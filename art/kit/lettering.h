// Words painted into pictures.
#pragma once
#include "art/kit/base.h"

namespace art {
// Threads may write at the same time: they take turns.
// x, y: where the first letter stands; size in pixels of a whole line; `wide` stretches.
void Write(Image& image, const std::string& text, float x, float y, float size, u8vec4 colour,
           float wide = 1);
} // namespace art
