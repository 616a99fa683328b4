// The ways in which things are drawn, in the order in which they are: near and solid ones first, so that what
// they hide costs little; what one sees through last.
#pragma once
#include "engine/render/program.h"
#include "engine/stage/scenery.h"
#include <array>

enum class Blend { None, Cover, Add };

struct Coat {
    const char* name; // of the shader that materials ask for; null: for sceneries only
    int program;      // a row of coats.cpp's other table
    int mirrored;     // draws it upside down in wet roads; -1: it does not show there
    bool twoSided;
    Blend blend = Blend::None;
    bool lies = false; // close over a surface, and must not flicker with it
    bool lit = true;
};

class Coats {
public:
    static constexpr int Sky = 0, Cloud = 1, Glow = 2, Puff = 3, Spark = 4,
                         Depth = 5;                          // programs of their own
    static constexpr int Lacquer = 0, Livery = 1, Solid = 2; // coats

    static int Count();
    static const Coat& Get(int coat);
    static int Find(const std::string& shader); // `missing` for a name that nobody knows
    static int For(Scenery::Finish finish);
    // Whether a material with this shader can be told such a value. Needs no picture.
    static bool Reads(const std::string& shader, Name value);

    // Compiled on first use. `wet` and `lamps` make a difference to some.
    const Program& Use(int program, bool wet = false, bool lamps = false);
    const Program* UseOnCanvas(const std::string& shader); // null: what is lit cannot lie flat

private:
    std::map<int, std::unique_ptr<Program>> programs, flatPrograms;
};
