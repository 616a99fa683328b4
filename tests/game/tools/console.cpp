#include "game/tools/console.h"
#include "game/core/data/tweaks.h"
#include "game/tweaks/story.h"
#include "tests/engine/input/table.h"

namespace {
class Console : public Table {
protected:
    DebugConsole& console = Make();
    DebugConsole& Make() {
        Object& desk = world.Scene().AddChild(Name("Console"));
        Object& panel = desk.AddChild(Name("Panel"));
        panel.Switch(false);
        DebugConsole& made = desk.Add<DebugConsole>();
        made.output = panel.AddChild(Name("Log")).Add<Text>();
        panel.AddChild(Name("Line")).Add<TextField>();
        made.inputField = panel.Child("Line")->Get<TextField>();
        made.Switch(true);
        Frame();
        return made;
    }
    void Press(const char* key) {
        Hold(key);
        Frame();
        Hold(key, false);
        Frame();
    }
    std::string Answer(const std::string& line) {
        console.Clear();
        console.ForceCommand(line);
        return console.output->text;
    }
};

TEST_F(Console, AnswersWhatItIsAsked) {
    const std::pair<const char*, const char*> lines[] = {
        {"TWK:ConsoleTest:5", "StringTweak"}, // is made; the word may be in capitals
        {"twk:ConsoleTest", "5"},
        {"twk:NobodyKnowsThis", "no tweak"},
        {"cont:Nobody", "ContextFree"},
        {"cont:Nobody:ThisOneNeither", "Failed to find context provider "},
        {"prop:Nobody", "Couldn't find that provider or context."},
        {"prop:Nobody.Name:5", "Couldn't find that provider."},
        {"help:TWK", "Unknown command "},
        {"help", "framerate"},
        {"timescale:2", "Setting timescale: 2"},
        {"startleague:f3", "Invalid league choice"},
        {"swapdrivers:1", "Must specify two players by index"},
        {"sku:gramophone", "Unknown SKU gramophone"},
        {"award:NoSuchTrophy", "no such trophy"},
        {"framerate:fast", "whole number"},
        {"batch", "No command batches defined."},
        {"engineer", "color=#FF0000"}, // there is no career: it says so, and lives on
    };
    for (const auto& [line, part] : lines)
        EXPECT_NE(Answer(line).find(part), std::string::npos) << line << " answers " << console.output->text;
    EXPECT_EQ(world.clock.Scale(), 2);
}

TEST_F(Console, WhatWasTypedComesBackOnce) {
    Press("Home");
    ASSERT_TRUE(consoleOnScreen);
    EXPECT_EQ(TWK::BlockInput, 1);
    for (const char* line : {"twk:ConsoleTest:1", "cls", "twk:ConsoleTest:1", ":"}) {
        console.inputField->Set(line);
        Hold("Return");
        console.inputField->Edit(false);
        Frame();
        Hold("Return", false);
        Frame();
    }
    EXPECT_EQ(console.history, (List<std::string>{"cls", "twk:ConsoleTest:1", ":"}));
    for (const char* line : {":", "twk:ConsoleTest:1", "cls", "cls"}) {
        Press("UpArrow");
        EXPECT_EQ(console.inputField->text, line);
    }
    Press("Home");
    EXPECT_FALSE(consoleOnScreen);
    EXPECT_EQ(TWK::BlockInput, 0);
}
} // namespace
