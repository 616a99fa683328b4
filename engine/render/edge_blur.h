// Smears the outer part of a view away from its middle, as the eye does at high speed.
#pragma once
#include "engine/render/program.h"
#include "engine/render/target.h"
#include <memory>

class EdgeBlur {
public:
    ~EdgeBlur();
    void Draw(const Target& picture, const glm::ivec4& area, float amount); // `area`: pixels of it

private:
    std::unique_ptr<Target> before; // the picture as it was
    std::unique_ptr<Program> program;
    unsigned nothing = 0;
};
