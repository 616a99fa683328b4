#include "engine/canvas/missing.h"
#include "engine/base/log.h"
#include "engine/canvas/screen.h"

std::string MissingLetter(Screen& screen, std::string_view text) {
    std::string missing;
    const LogListener ear([&](Level level, std::string_view line) {
        if (level == Level::Error)
            missing = line;
    });
    screen.SpritesIn(text, ""); // reads all of it
    return missing;
}
