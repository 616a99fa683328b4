// The game itself, off-screen, with a folder of its own for its saves that goes with it.
#pragma once
#include "engine/base/fault.h"
#include <cstdlib>
#include <filesystem>
#include <string>
#include <unistd.h>

struct Game {
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("racing-figures-" + std::to_string(getpid()));

    Game() = default;
    Game(const Game&) = delete;
    ~Game() { std::filesystem::remove_all(folder); }
    void Run(const std::string& words) const {
        const std::filesystem::path program =
            std::filesystem::canonical("/proc/self/exe").replace_filename("racing");
        const std::string command = "'" + program.string() + "' --offscreen --data '" + folder.string() +
                                    "' " + words + " >/dev/null 2>&1";
        if (std::system(command.c_str()) != 0)
            throw Fault("the game did not end well: " + command);
    }
};
