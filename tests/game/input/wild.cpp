// Everything at once: pads come and go, keys are held and bound anew, players are blocked, scenes set up
// again.
#include "game/core/text/locale.h"
#include "game/input/detector.h"
#include "game/input/players.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/settings.h"
#include "tests/engine/input/plug.h"
#include "tests/engine/input/table.h"
#include <SDL2/SDL.h>

namespace {
class Wild : public Table {
protected:
    Devices machine;
    Random chance{7};
    std::vector<std::unique_ptr<Plug>> plugs;
    static constexpr const char* Actions[] = {"Steer", "Accelerate", "Boost"};

    int Any(int below) { return static_cast<int>(chance.Bits() % static_cast<std::uint32_t>(below)); }

    void DoSomething() {
        Plug& plug = *plugs[static_cast<std::size_t>(Any(6))];
        const int player = Any(4);
        switch (Any(12)) {
        case 0:
            return plug.Pull();
        case 1:
            return plug.Here() ? void() : plug.PlugIn();
        case 2:
            return plug.Here()
                       ? plug.Set(static_cast<PadPart>(PadButtonCount + Any(6)), chance.Between(-1, 1))
                       : void();
        case 3:
            return plug.Here()
                       ? plug.Set(static_cast<PadPart>(Any(PadButtonCount)), static_cast<float>(Any(2)))
                       : void();
        case 4:
        case 5: {
            SDL_Event event{};
            event.type = Any(2) ? SDL_KEYDOWN : SDL_KEYUP;
            event.key.keysym.scancode = static_cast<SDL_Scancode>(4 + Any(40));
            event.key.keysym.sym = SDL_GetKeyFromScancode(event.key.keysym.scancode);
            SDL_PushEvent(&event);
            return;
        }
        case 6:
            return ControllerDetector::RebindKey(Any(2) ? "Left" : "Right", 'a' + Any(26));
        case 7:
            return PlayerInputWrapper::GetPlayer(player).Block(Any(3) == 0);
        case 8:
            return PlayerInputWrapper::GetPlayer(player).BlockKeyboard(Any(3) == 0);
        case 9:
            return ControllerDetector::AssignJoystickToPlayer(player, Any(7) - 1);
        case 10:
            TWK::SwappedControls = Any(2);
            TWK::P1KeyboardInput = TWK::InMultiplayerMode = Any(2);
            return;
        default:
            if (Any(20) == 0)
                ControllerDetector::Initialise();
        }
    }
    void Check() {
        std::vector<int> held;
        for (int id = 0; id <= Input::System; ++id) {
            const InputPlayer& player = input.Player(id);
            for (const int pad : player.Pads()) {
                EXPECT_TRUE(input.FindPad(pad)) << "player " << id << " has a pad that is gone";
                EXPECT_EQ(std::ranges::count(held, pad), 0) << "two players have pad " << pad;
                held.push_back(pad);
            }
            for (const char* action : Actions) {
                EXPECT_LE(std::abs(player.Axis(action)), 1);
                EXPECT_TRUE(player.Held(action) || !player.Pressed(action));
            }
        }
    }
};

TEST_F(Wild, NobodyLosesThePlot) {
    input.read = [this]() -> const DeviceState& { return machine.Poll(); };
    Map("Keyboard", {{"A", "Steer", -1, "Left"}, {"D", "Steer", 1, "Right"}, {"W", "Accelerate"}},
        {0, 1, 2, 3});
    Map("Pad", {{"LeftX", "Steer"}, {"RightTrigger", "Accelerate"}, {"A", "Boost"}});
    Map("Pad", {{"RightX", "Steer"}, {"LeftTrigger", "Accelerate"}, {"B", "Boost"}}).layout = "Swapped";
    input.Use(controls);
    for (int i = 0; i < 6; ++i)
        plugs.push_back(std::make_unique<Plug>("Pad", 1 + i % 4)); // some are of one kind
    Object& scene = world.Scene().AddChild(Name("Scene"));
    scene.Add<PlayerInputWrapper>();
    scene.Add<Locale>();
    scene.Add<ControllerDetector>();
    TWK::HasKeyboard = 1;
    Frame();
    ControllerDetector::Initialise();
    for (int i = 0; i < 3000 && !HasFailure(); ++i) {
        for (int many = Any(4); many >= 0; --many)
            DoSomething();
        Frame(chance.Between(0, 0.05f));
        Check();
    }
    plugs.clear();
    SDL_FlushEvent(SDL_KEYDOWN);
    for (int scancode = 0; scancode < 60; ++scancode) {
        SDL_Event event{};
        event.type = SDL_KEYUP;
        event.key.keysym.scancode = static_cast<SDL_Scancode>(scancode);
        SDL_PushEvent(&event);
    }
    Frame();
    Frame();
    for (int id = 0; id < Input::PlayerCount; ++id) {
        PlayerInputWrapper::GetPlayer(id).Block(false);
        for (const char* action : Actions)
            EXPECT_EQ(input.Player(id).Axis(action), 0) << "nobody touches anything";
    }
    for (const auto& player : PlayerInputWrapper::Players())
        player->keyboardBlocked = false;
    TWK::HasKeyboard = TWK::SwappedControls = TWK::P1KeyboardInput = TWK::InMultiplayerMode = 0;
}
} // namespace
