// Two who play at one keyboard.
#include "game/friends/shared_keyboard.h"
#include "game/tweaks/screens.h"
#include "tests/engine/input/table.h"

namespace {
class OneKeyboard : public Table {
protected:
    OneKeyboard() {
        Map("Keyboard", {{"UpArrow", "Accelerate"}}, {0}).category = "Arrows";
        Map("Keyboard", {{"UpArrow", "Accelerate"}}, {1}).category = "Neighbour";
        Map("Pad", {{"A", "Boost"}}).category = "Menu";
        input.Use(controls);
        TWK::InMultiplayerMode = TWK::P1KeyboardInput = 1;
        Hold("UpArrow");
    }
    ~OneKeyboard() override { TWK::InMultiplayerMode = TWK::P1KeyboardInput = 0; }
    std::string Drive() { // who does
        Frame();
        Frame();
        std::string drive;
        for (int player = 0; player < 2; ++player)
            if (input.Player(player).Held("Accelerate"))
                drive += std::to_string(player + 1);
        return drive;
    }
};

TEST_F(OneKeyboard, TheArrowsAreTheSecondPlayersOnlyWithoutAPad) {
    devices.pads = {{.id = 0, .name = "Pad", .hardware = "", .parts = {}}};
    Frame();
    input.Give(0, 1);
    world.Scene().AddChild(Name("Friends")).Add<SharedKeyboard>();
    input.Player(1).SwitchMaps(true); // as whenever a pad comes or a race begins
    EXPECT_EQ(Drive(), "1");
    devices.pads.clear();
    EXPECT_EQ(Drive(), "2");
}
} // namespace
