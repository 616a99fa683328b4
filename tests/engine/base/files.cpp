// Names from outside reach files in their folder and nothing else.
#include "engine/base/files.h"
#include <fstream>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {
TEST(Files, StayInTheirFolder) {
    // The process number keeps test runs side by side out of each other's folder.
    const std::filesystem::path top =
        std::filesystem::temp_directory_path() / ("files-" + std::to_string(::getpid()));
    const Files files(top / "own");
    EXPECT_TRUE(files.Write("Pictures/Finish.txt", "first"));
    // The length is given because a plain literal would end at the zero byte: 6 + 1 + 3 = 10.
    EXPECT_TRUE(files.Write("Pictures/Finish.txt", std::string("second\0one", 10)));
    EXPECT_EQ(files.Read("Pictures/Finish.txt"), std::string("second\0one", 10));
    EXPECT_EQ(files.Names("Pictures"), std::vector<std::string>{"Finish.txt"});
    EXPECT_EQ(files.Read("Missing"), std::nullopt);
    EXPECT_EQ(files.Read("Pictures"), std::nullopt) << "a folder is no file";

    // It really exists next to the folder, so an empty answer below means refused, not missing.
    std::ofstream(top / "secret") << "not yours";
    // Climbing, absolute, empty and cut-off names: reading, writing and deleting must each turn
    // all of them down.
    for (const std::string& name :
         {std::string("../secret"), (top / "secret").string(), std::string("Pictures/../../secret"),
          std::string("..\\secret"), std::string(), std::string("."), std::string("a\0b", 3)}) {
        EXPECT_EQ(files.Read(name), std::nullopt) << name;
        EXPECT_FALSE(files.Write(name, "changed")) << name;
        EXPECT_FALSE(files.Delete(name)) << name;
    }
    EXPECT_TRUE(files.Delete("Pictures/Finish.txt"));
    std::filesystem::remove_all(top);
}
} // namespace
