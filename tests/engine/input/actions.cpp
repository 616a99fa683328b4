// What an action is, from the keys that are held.
#include "engine/base/log.h"
#include "tests/engine/input/table.h"

namespace {
// Counts what a component would see in its frames and in its physics steps.
class Reader : public Component {
public:
    Ref<InputPlayer> player;
    int presses = 0, pressesInSteps = 0, stepsHeld = 0;
    static void Describe(Type<Reader>&) {}
    void OnFrame() override { presses += player->Pressed("Boost"); }
    void OnStep() override {
        pressesInSteps += player->Pressed("Boost");
        stepsHeld += player->Held("Boost");
    }
};

class Actions : public Table {
protected:
    InputPlayer& player = input.Player(0);
};

TEST_F(Actions, APressIsSeenOnceByFramesAndOnceBySteps) {
    Map("Keyboard", {{"Space", "Boost"}});
    input.Use(controls);
    Reader& reader = world.Scene().AddChild(Name("Reader")).Add<Reader>();
    reader.player = player;
    struct Case {
        double frame; // seconds: some frames have no step, some have several
        int framesHeld, stepsHeld;
    };
    for (const Case& each : {Case{0.005, 1, 1}, {0.005, 8, 2}, {0.02, 3, 3}, {0.06, 1, 3}}) {
        reader.presses = reader.pressesInSteps = reader.stepsHeld = 0;
        Hold("Space");
        for (int i = 0; i < each.framesHeld; ++i)
            Frame(each.frame);
        Hold("Space", false);
        for (int i = 0; i < 8; ++i)
            Frame(each.frame);
        EXPECT_EQ(reader.presses, 1) << each.frame;
        EXPECT_EQ(reader.pressesInSteps, 1) << each.frame;
        EXPECT_EQ(reader.stepsHeld, each.stepsHeld) << each.frame;
    }
}

TEST_F(Actions, KeysPullAnAxis) {
    Map("Keyboard", {{"W", "Accelerate"}, {"UpArrow", "Accelerate"}, {"S", "Accelerate", -1}});
    input.Use(controls);
    struct Case {
        std::vector<const char*> keys;
        float value;
    };
    for (const Case& each :
         {Case{{}, 0}, {{"W"}, 1}, {{"W", "UpArrow"}, 1}, {{"S"}, -1}, {{"W", "UpArrow", "S"}, 0}}) {
        devices.keys.reset();
        for (const char* key : each.keys)
            Hold(key);
        Frame();
        EXPECT_EQ(player.Axis("Accelerate"), each.value) << each.keys.size();
    }
}

TEST_F(Actions, AKeySteersGently) {
    controls.Add<InputActions>().action = {{"Steer", "", 0.5f, 5}};
    Map("Keyboard", {{"A", "Steer", -1}, {"D", "Steer"}});
    input.Use(controls);
    Hold("D");
    Frame();
    EXPECT_FLOAT_EQ(player.Axis("Steer"), 0.1f);
    for (int i = 0; i < 20; ++i)
        Frame();
    EXPECT_FLOAT_EQ(player.Axis("Steer"), 1);
    Hold("D", false);
    Hold("A");
    Frame();
    EXPECT_FLOAT_EQ(player.Axis("Steer"), -0.1f) << "the other way begins in the middle";
}

TEST_F(Actions, ALongPressComesOnceAndOnlyAfterAPress) {
    controls.Add<InputActions>().action = {{"Respawn", "", 0.1f, 0}};
    Map("Keyboard", {{"R", "Respawn"}});
    input.Use(controls);
    int longPresses = 0;
    const auto frames = [&](int count) {
        for (int i = 0; i < count; ++i) {
            Frame();
            longPresses += player.LongPressed("Respawn");
        }
    };
    Hold("R");
    frames(3);
    EXPECT_EQ(longPresses, 0);
    frames(20);
    EXPECT_EQ(longPresses, 1);
    player.SwitchMaps(false);
    frames(2);
    player.SwitchMaps(true); // with the key still down
    frames(20);
    EXPECT_EQ(longPresses, 1);
}

// Whoever chooses "Space" for braking still has the finger on it.
TEST_F(Actions, WhatIsHeldWhenItIsBoundOrSwitchedOnIsNoPress) {
    Map("Keyboard", {{"B", "UIBack", 1, "Back"}, {"Space", "UISelect", 1, "Select"}});
    input.Use(controls);
    Hold("Space");
    Frame();
    player.Rebind(0, 0, KeyNumber("Space"));
    Frame();
    EXPECT_TRUE(player.Held("UIBack"));
    EXPECT_FALSE(player.Pressed("UIBack"));
    player.SwitchMaps(DeviceKind::Keyboard, false);
    Frame();
    EXPECT_FALSE(player.Held("UISelect"));
    player.SwitchMaps(DeviceKind::Keyboard, true);
    Frame();
    EXPECT_TRUE(player.Held("UISelect"));
    EXPECT_FALSE(player.Pressed("UISelect"));
    Hold("Space", false);
    Frame();
    Hold("Space");
    Frame();
    EXPECT_TRUE(player.Pressed("UIBack"));
}

TEST_F(Actions, SpareKeysGiveWayToThePlayersOwn) {
    Map("Keyboard", {{"Space", "Boost", 1, "Boost"}});
    Map("Keyboard", {{"UpArrow", "Accelerate"}, {"DownArrow", "Accelerate", -1}}).spare = true;
    input.Use(controls);
    Hold("UpArrow");
    Frame();
    EXPECT_EQ(player.Axis("Accelerate"), 1);
    player.Rebind(0, 0, KeyNumber("UpArrow"));
    Frame();
    EXPECT_EQ(player.Axis("Accelerate"), 0);
    EXPECT_TRUE(player.Held("Boost"));
}

TEST_F(Actions, FourPlayersShareAKeyboard) {
    const char* keys[][2] = {{"A", "D"}, {"J", "L"}, {"LeftArrow", "RightArrow"}, {"Keypad4", "Keypad6"}};
    for (int id = 0; id < 4; ++id)
        Map("Keyboard", {{keys[id][0], "Steer", -1}, {keys[id][1], "Steer"}}, {id});
    input.Use(controls);
    for (int id = 0; id < 4; ++id)
        Hold(keys[id][id % 2]);
    Frame();
    for (int id = 0; id < 4; ++id)
        EXPECT_EQ(input.Player(id).Axis("Steer"), id % 2 ? 1 : -1);
    devices.keys.set(); // everything at once
    Frame();
    for (int id = 0; id < 4; ++id)
        EXPECT_EQ(input.Player(id).Axis("Steer"), 0);
}

TEST_F(Actions, AMadeDeviceIsMovedByTheGame) {
    Map("Touch", {{"Steer", "Steer"}, {"Boost", "Boost"}}, {0});
    input.Use(controls);
    EXPECT_TRUE(player.Move(Name("Touch"), Name("Steer"), -0.25f));
    EXPECT_FALSE(player.Move(Name("Touch"), Name("Brake"), 1));
    EXPECT_FALSE(player.Move(Name("Tilt"), Name("Steer"), 1));
    player.Move(Name("Touch"), Name("Boost"), 1);
    player.Move(Name("Touch"), Name("Boost"), 0); // a tap within one frame
    Frame();
    EXPECT_EQ(player.Axis("Steer"), -0.25f);
    EXPECT_TRUE(player.Pressed("Boost"));
    Frame();
    EXPECT_EQ(player.Axis("Steer"), -0.25f);
    EXPECT_FALSE(player.Held("Boost"));
}

TEST_F(Actions, MistakesInContentAreToldAndCostThemselvesOnly) {
    std::string said;
    const LogListener listener([&](Level, std::string_view text) { said += std::string(text) + "\n"; });
    Map("Keyboard", {{"Spoce", "Boost"}, {"Space", "Boost"}}, {0, 7});
    Map("Pad", {{"", "Boost"}, {"LeftX*", "Boost"}});
    input.Use(controls);
    Hold("Space");
    Frame();
    EXPECT_TRUE(player.Held("Boost"));
    EXPECT_FALSE(player.Held("Bost"));
    for (const char* what :
         {"no part 'Spoce'", "no player 7", "no part ''", "no part 'LeftX*'", "did you mean 'Boost'"})
        EXPECT_NE(said.find(what), said.npos) << what << "\n" << said;
}

TEST_F(Actions, ARecordingDoesTheSameAgain) {
    controls.Add<InputActions>().action = {{"Steer", "", 0.5f, 7}, {"UI Back", "", 0.1f, 0}};
    Map("Keyboard", {{"D", "Steer"}, {"Escape", "UI Back"}, {"Space", "Boost"}});
    input.Use(controls);
    std::string trace;
    const auto frame = [&](double seconds) {
        Frame(seconds);
        for (const char* action : {"Steer", "UI Back", "Boost"})
            trace += std::to_string(player.Axis(action)) + (player.Held(action) ? "h" : "") +
                     (player.ByKey(action) ? "k" : "") + (player.Pressed(action) ? "p" : "") +
                     (player.LongPressed(action) ? "l " : " ");
    };
    Recording recording;
    Hold("Space");
    Frame();
    input.Record(recording); // while a key is held
    for (int i = 0; i < 60; ++i) {
        Hold("D", i % 20 > 5);
        Hold("Escape", i / 7 % 2);
        Hold("Space", i < 30);
        frame(i < 40 ? 1.0 / 60 : 0.021);
    }
    input.StopRecording();
    const std::string first = std::exchange(trace, "");
    devices.keys.reset();
    const Recording again = Recording::Read(recording.Text());
    EXPECT_EQ(again, recording);
    player.Rebind(0, 0, KeyNumber("X")); // no matter
    input.Play(again);
    for (std::uint64_t i = 0; i < again.frames; ++i)
        frame(again.LengthOf(i));
    EXPECT_EQ(trace, first);
    Frame();
    EXPECT_FALSE(input.Playing());
    EXPECT_FALSE(player.Held("Boost"));
}

TEST(Recordings, WhatIsNoneIsRefusedWithItsLine) {
    for (const char* text :
         {"0 lasts", "0 lasts nan", "5 end\n3 end", "0 player 0 Boost", "0 player -1 Boost 1",
          "x player 0 Boost 1", "0 player 0 Boost 1 pressed", "0 player 0 Boost inf"})
        EXPECT_THROW(Recording::Read(text), Fault) << text;
    EXPECT_EQ(Recording::Read("# a note\n\n0 player 1 UI_Back 1 press\n9 end").changes[0].action,
              Action("UI Back"));
}
} // namespace
