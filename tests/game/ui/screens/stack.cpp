// Screens that take each other's place.
#include "engine/base/log.h"
#include "engine/scene/world.h"
#include "game/core/flow/pump.h"
#include "game/ui/menu_stack.h"
#include <gtest/gtest.h>

namespace {
class Pusher : public Component { // a screen that opens another one as it leaves
public:
    static inline int left = 0;
    void OnDisabled() override {
        if (left-- > 0)
            MenuStack::SPush("Dialog_Warning");
    }
    static void Describe(Type<Pusher>&) {}
};

class Stack : public testing::Test {
protected:
    World world;
    MenuStack& stack = world.Scene().AddChild(Name("Menu")).Add<MenuStack>();

    Stack() {
        MenuStack::inst = stack;
        for (const char* name : {"Screen_League", "Screen_Settings", "Dialog_Team_Details", "Dialog_Warning"})
            world.Scene().AddChild(Name(name)).Switch(false);
    }
    Ref<Object> Get(const char* name) { return world.Scene().Find(name); }
    std::string Shown() {
        std::string shown;
        for (const auto& child : world.Scene().Children())
            if (child->Active() && child->GetName() != Name("Menu"))
                shown += child->GetName().Text() + " ";
        return shown;
    }
};

TEST_F(Stack, ScreensReplaceEachOtherAndDialogsLieOnTop) {
    EXPECT_EQ(MenuStack::SHideAndPush("Screen_League"), Get("Screen_League"));
    MenuStack::Push("Dialog_Team_Details");
    EXPECT_EQ(Shown(), "Screen_League Dialog_Team_Details ");
    EXPECT_EQ(MenuStack::SPop(), Get("Screen_League"));
    EXPECT_EQ(Shown(), "Screen_League ");
    MenuStack::SHideAndPush("Screen_Settings");
    MenuStack::SHideAndPush("Screen_Settings"); // twice on the stack
    EXPECT_EQ(Shown(), "Screen_Settings ");
    EXPECT_EQ(MenuStack::SPop(), Get("Screen_Settings"));
    EXPECT_EQ(MenuStack::SPop(), Get("Screen_League"));
    EXPECT_FALSE(MenuStack::SHideAndPush("Screen_Nowhere"));
    EXPECT_EQ(Shown(), "Screen_League ") << "an unknown name changes nothing";
    EXPECT_FALSE(MenuStack::SPop());
    EXPECT_FALSE(MenuStack::SPop());
    EXPECT_EQ(Shown(), "");
}

TEST_F(Stack, WhatALeavingScreenPushesSurvivesAReset) {
    Pusher::left = 1;
    Get("Screen_League")->Add<Pusher>();
    MenuStack::SHideAndPush("Screen_League");
    MenuStack::ResetStack("Screen_Settings");
    EXPECT_EQ(Shown(), "Screen_Settings Dialog_Warning ");
    EXPECT_EQ(stack.stack.size(), 2u);
    Get("Dialog_Warning")->Destroy();
    world.Frame(0.02);
    MenuStack::Push("Dialog_Team_Details");
    EXPECT_EQ(MenuStack::SPop(), Get("Screen_Settings")) << "what was destroyed is passed over";
}

TEST_F(Stack, ButtonsMayOnlySayWhereTheyWantToGo) {
    class Ear : public Flow {
    public:
        std::string& heard;
        explicit Ear(std::string& heard) : heard(heard) {}
        FlowStep Message(const Packet& pack) override {
            heard += pack.name + " ";
            return Self();
        }
    };
    std::string heard;
    world.Scene().AddChild(Name("Flow")).Add<FlowPump>();
    FlowPump::Begin(Step<Ear>(heard));
    stack.Push(Get("Screen_League"));
    MenuStack& asking = world.Scene().AddChild(Name("Asking")).Add<MenuStack>();
    EXPECT_EQ(MenuStack::inst.Get(), &stack) << "the first one stays";
    asking.redirectToFlowSystem = true;
    asking.HideAndPush(Get("Screen_Settings"));
    asking.Pop();
    EXPECT_EQ(heard, "GoToMenu_Screen_Settings MenuPop ");
    asking.redirectToFlowSystem = false;
    asking.HideAndPush(Get("Screen_Settings"));
    EXPECT_EQ(stack.stack.size(), 2u);
    asking.Remove(Get("Screen_Settings"));
    EXPECT_TRUE(Get("Screen_League")->Active());
}
} // namespace
