// Conditions with a name, for rules of screens. A rule that is written exactly like a name asks the code
// behind it, which is quick and may know what no query tells.
#pragma once
#include "game/core/data/context.h"
#include <string>
#include <string_view>
#include <vector>

class Hard {
public:
    using BoolDelegate = bool (*)();
    using PrepContext = void (*)();

    // Null when nothing has this name.
    static BoolDelegate CodedBool(std::string_view name);
    static PrepContext CodedContext(std::string_view name);
    static std::string CodedInfo(std::string_view name); // what it is about, for authors

    // The player whose race the conditions read: a preparation chooses one before each pass of a pump.
    static inline ContextBox* racingContext = nullptr;

    // What a driver feels of the gears. The cars' room says how to find that out; without it nobody changes
    // gears.
    struct Gears {
        int targetGear = 1, ratios = 2;        // neutral is one of the ratios
        float inputRpm = 0, changeDownRpm = 0; // now, and after changing down
        float changeUpAt = 0, changeDownAt = 0;
    };
    static inline Gears (*readGears)(const Provider& racer) = nullptr;

    static std::vector<std::string> Names(); // of all conditions and preparations
};
