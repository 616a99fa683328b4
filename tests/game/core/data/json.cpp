#include "game/core/data/json_helper.h"
#include <gtest/gtest.h>
#include <map>

namespace {
TEST(Json, MapsTravelAsPairs) {
    std::map<std::string, int> wins{{"ANN", 3}, {"BOB|{\"", 1}}, read{{"OLD", 9}};
    const std::string text = MyExtensions::ToJSON(wins);
    EXPECT_TRUE(text.starts_with("{\"pairs\":[{\"key\":\"ANN\",\"value\":3},")) << text;
    MyExtensions::FromJSON(read, text);
    EXPECT_EQ(read, wins);
    for (const char* bad : {"", "no JSON", "{\"pairs\":[{\"key\":", "[]"}) {
        read = wins;
        MyExtensions::FromJSON(read, bad);
        EXPECT_TRUE(read.empty()) << bad;
    }
}
} // namespace
