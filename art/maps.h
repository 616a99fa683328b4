// Circuits as a line on paper, for menus: "minimap/valdor", "minimap/valdor mirror alt".
#pragma once
#include "art/circuit/circuit.h"

namespace art {
std::shared_ptr<Texture> PaintMinimap(const Circuit& circuit); // white: whoever shows it tints it
} // namespace art
