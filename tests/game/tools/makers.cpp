#include "game/tools/makers.h"
#include <gtest/gtest.h>

TEST(Makers, AWheelThatTurnsSmearsItsBolts) {
    Texture wheel(32, 32, Texture::Pixel(0, 0, 0, 255));
    wheel.Pixels()[16 * 32 + 28] = Texture::Pixel(255, 0, 0, 255); // right of the middle
    const auto blurred = BlurMaker::Blur(wheel);
    const auto at = [&](int x, int y) { return blurred->Pixels()[static_cast<std::size_t>(y * 32 + x)]; };
    EXPECT_EQ(at(28, 16).r, 0);
    EXPECT_EQ(at(28, 16).g, 255);
    EXPECT_GT(at(28, 16).b, 0);
    EXPECT_LT(at(28, 16).b, 64);
    EXPECT_GE(at(25, 24).r, 35); // a good eighth of a turn away
    EXPECT_LE(at(25, 24).r, 45);
    EXPECT_EQ(at(4, 16).r, 255); // on the other side nothing ever comes by
}

TEST(Makers, EdgesGetTheNormalsOfTheSmoothMesh) {
    Mesh edges, smooth;
    edges.Add({0, 0, 0}, {0, 1, 0});
    edges.Add({1, 0, 0}, {0, 1, 0});
    smooth.Add({0, 0.005f, 0}, {0.6f, 0.8f, 0});
    smooth.Add({1, 0, 0}, {0, -1, 0}); // looks the other way
    const auto merged = WheelMaker::Merge(edges, smooth);
    EXPECT_NEAR(merged->colours[0].x, 0.6f, 0.01f);
    EXPECT_NEAR(merged->colours[0].y, 0.8f, 0.01f);
    EXPECT_EQ(merged->colours[1], glm::vec4(0));
}

TEST(Makers, SignsOfPitMessagesBecomeTextsOfTheirOwn) {
    const std::tuple<const char*, const char*, const char*> lines[] = {
        {"[BOX]\t<size=120%><voffset=-0.1em><color=#FFD24A>!</color></voffset> Box now", "[BOX]",
         "[BOX]\t</color> Box now\n[BOX_I]\t<color=#FFD24A>!</color>"},
        {"[BOX]\t<color=#FFD24A>ü</color> Rein", "[BOX]",
         "[BOX]\t</color> Rein\n[BOX_I]\t<color=#FFD24A>ü</color>"},
        {"[GO]\t<color=#FFD24A>Go</color>", "[GO]", "[GO]\t<color=#FFD24A>Go</color>\n[GO_I]\t "},
        {"[GO]\tGo <color=#", "[GO]", "[GO]\tGo <color=#\n[GO_I]\t "},
    };
    for (const auto& [line, key, fixed] : lines)
        EXPECT_EQ(FixPitmessages::FixLine(line, key), fixed);
}
