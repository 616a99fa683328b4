// A folder of content that a test writes, and a world that reads it.
#pragma once
#include "engine/scene/loader.h"
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

class Shelf : public testing::Test {
protected:
    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("content-" + std::to_string(::getpid()));
    World world;
    Types types;
    Loader loader{world, types, folder};

    ~Shelf() override { std::filesystem::remove_all(folder); }
    void Write(const std::string& name, const std::string& text, const char* kind = ".xml") {
        std::filesystem::create_directories((folder / name).parent_path());
        std::ofstream(folder / (name + kind)) << text;
    }
};
