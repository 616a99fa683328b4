// Which of several screens has the pad.
#include "engine/base/log.h"
#include "game/input/go_back.h"
#include "tests/engine/input/table.h"

namespace {
class Bell : public Component { // what an event rings
public:
    std::string* rung = nullptr;
    static void Describe(Type<Bell>& type) { type.operation("Ring", &Bell::Ring); }
    void Ring(const std::string& who) { *rung += who; }
};

class Menus : public Table {
protected:
    using Entry = ControllerButtonEvents::ControllerButtonAction;
    using Button = ControllerButtonEvents::VirtualButton;
    std::string rung;
    Bell& bell = world.Scene().AddChild(Name("Bell")).Add<Bell>();

    Menus() {
        bell.rung = &rung;
        ControllerButtonEvents::frameTriggered = GoBack::frameTriggered = 0;
        for (auto& stack : ControllerButtonEvents::stack)
            stack.clear();
        Map("Keyboard",
            {{"Return", "UISelect"}, {"Escape", "UIBack"}, {"Escape", "UI Back"}, {"X", "Upgrades"}}, {0});
        Map("Keyboard", {{"Space", "UISelect"}}, {1});
        input.Use(controls);
        world.Scene().AddChild(Name("Players")).Add<PlayerInputWrapper>();
        Frame();
    }
    Event Rings(const char* who) {
        Event event;
        event.push_back({bell, "Ring", who, {}});
        return event;
    }
    Entry On(Button button, const char* who, bool repeats = false) {
        Entry entry;
        entry.buttons = {button};
        entry.actions = Rings(who);
        entry.autoRepeat = repeats;
        return entry;
    }
    // Asleep until the test has set it up.
    ControllerButtonEvents& Screen(const char* name, int priority, List<Entry> entries, int player = 0) {
        Object& object = world.Scene().AddSleeping(Name(name));
        auto& handler = object.Add<ControllerButtonEvents>();
        handler.priority = priority;
        handler.playerNumber = player;
        handler.buttonActions = std::move(entries);
        return handler;
    }
    std::string Tap(const char* key, int frames = 1, double seconds = Clock::Step) {
        Hold(key);
        for (int i = 0; i < frames; ++i)
            Frame(seconds);
        Hold(key, false);
        Frame(seconds);
        return std::exchange(rung, "");
    }
};

TEST_F(Menus, TheUppermostThatCanReactHasThePad) {
    auto &below = Screen("Below", 0, {On(Button::UISelect, "b")}),
         &above = Screen("Above", 10, {On(Button::UISelect, "a")});
    Canvas& canvas = above.Owner().Add<Canvas>();
    above.Owner().Wake();
    below.Owner().Wake(); // later, yet lower
    Frame();
    EXPECT_EQ(Tap("Return", 3), "a");
    EXPECT_EQ(Tap("X"), "") << "what the upper one does not use does not fall through";
    canvas.Switch(false);
    EXPECT_EQ(Tap("Return"), "b");
    canvas.Switch(true);
    auto& equal = Screen("Equal", 10, {On(Button::UISelect, "e")});
    equal.Owner().Wake();
    EXPECT_EQ(Tap("Return"), "e");
    equal.Owner().Switch(false);
    EXPECT_EQ(Tap("Return"), "a");
    auto& always = Screen("Always", -1, {On(Button::UISelect, "!")});
    always.Owner().Wake();
    consoleOnScreen = true;
    EXPECT_EQ(Tap("Return"), "!");
    consoleOnScreen = false;
    always.Owner().Destroy();
    above.Owner().Destroy();
    Frame();
    EXPECT_EQ(Tap("Return"), "b");
}

TEST_F(Menus, AHeldButtonRepeatsAlsoInAPause) {
    auto& list = Screen("List", 0, {On(Button::UISelect, "s", true), On(Button::Upgrades, "u")});
    list.Owner().Wake();
    const TimeHold pause = world.clock.Hold();
    EXPECT_EQ(Tap("Return", 33, 0.03), "ssss"); // after 0, 0.5, 0.7 and 0.9 s
    EXPECT_EQ(Tap("Return", 15, 0.03), "s");
    for (int i = 0; i < 10; ++i)
        Frame(0.1);
    EXPECT_EQ(rung, "") << "it has been let go";
    Hold("Return");
    Frame(0.1);
    EXPECT_EQ(Tap("X", 10, 0.1), "su") << "another button ends it";
    Hold("Return", false);
    Frame();
    Hold("Return");
    Frame(0.1);
    list.Owner().Switch(false);
    for (int i = 0; i < 10; ++i)
        Frame(0.1);
    EXPECT_EQ(std::exchange(rung, ""), "s");
}

TEST_F(Menus, FallbacksAreAskedOnceEach) {
    auto &first = Screen("First", 10, {}), &second = Screen("Second", 0, {On(Button::UISelect, "2")});
    first.fallback = second;
    second.fallback = first;
    first.Owner().Wake();
    second.Owner().Wake();
    EXPECT_EQ(Tap("Return"), "2");
    EXPECT_EQ(Tap("X"), "");

    auto back = [&](const char* name) -> GoBack& {
        return world.Scene().AddSleeping(Name(name)).Add<GoBack>();
    };
    GoBack &lower = back("Lower"), &upper = back("Upper");
    lower.actions = Rings("l");
    lower.otherButtonActions.push_back({{Button::Upgrades}, Rings("x")});
    upper.actions = Rings("u");
    upper.fallback = lower;
    lower.fallback = upper;
    lower.Owner().Wake();
    upper.Owner().Wake();
    EXPECT_EQ(Tap("Escape"), "u");
    lower.Switch(false);
    EXPECT_EQ(Tap("X"), "x") << "also a handler that is off";
    upper.Owner().Destroy();
    Frame();
    EXPECT_EQ(Tap("Escape"), "");
}

TEST_F(Menus, OneHandlerServesAllPlayers) {
    auto& all = Screen("All", 5, {On(Button::UISelect, "s")});
    all.readAllControllers = true;
    all.Owner().Wake();
    Frame();
    EXPECT_EQ(all.Owner().GetAll<ControllerButtonEvents>().size(), 4u);
    EXPECT_EQ(Tap("Space"), "s");
    EXPECT_EQ(Tap("Return"), "s");
    all.Owner().Switch(false);
    all.Owner().Switch(true);
    Frame();
    EXPECT_EQ(all.Owner().GetAll<ControllerButtonEvents>().size(), 4u);
    EXPECT_EQ(Tap("Space"), "s");
    all.ChangePlayerNumber(1); // reads player 1's buttons until it is enabled again
    EXPECT_EQ(Tap("Return"), "s");
    EXPECT_THROW(all.ChangePlayerNumber(4), Fault);
}
} // namespace
