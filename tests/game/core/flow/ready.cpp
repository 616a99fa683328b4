// Flags that are raised, withdrawn and waited for, also by callbacks that raise, wait and forget themselves.
#include "game/core/flow/ready.h"
#include "engine/base/log.h"
#include "engine/scene/world.h"
#include <gtest/gtest.h>

namespace {
class Ready : public testing::Test {
protected:
    World world;
    ReadySteadyRelay& waiting = world.Scene().AddChild(Name("A")).Add<ReadySteadyRelay>();
    ReadySteadyRelay& leaving = world.Scene().AddChild(Name("B")).Add<ReadySteadyRelay>();
    std::string trace, errors;
    LogListener listener{[this](Level level, std::string_view text) {
        if (level == Level::Error)
            errors += std::string(text) + "\n";
    }};

    ~Ready() override { ReadySteady::Reset(""); }
    void Wait(const char* flags, const char* says) {
        ReadySteady::WaitForIt(flags, waiting, [this, says] { trace += says; });
    }
};

TEST_F(Ready, CallsOnceWhenAllAreRaised) {
    Wait("R_a&R_b", "1");
    Wait("R_a&R_b", "2");
    Wait("R_b&S_c", "3");
    ReadySteady::Go("R_a");
    EXPECT_EQ(trace, "");
    ReadySteady::Go("R_b");
    EXPECT_EQ(trace, "12");
    ReadySteady::Go("R_b");
    Wait("R_a&R_b", "4");
    EXPECT_EQ(trace, "124") << "who comes late is called at once";

    ReadySteady::Go("S_d");
    ReadySteady::Reset("R_");
    EXPECT_FALSE(ReadySteady::Check("R_a"));
    EXPECT_TRUE(ReadySteady::Check("S_d"));
    EXPECT_FALSE(ReadySteady::Check("never named"));
    ReadySteady::Go("S_c");
    EXPECT_EQ(trace, "124");
    ReadySteady::Go("R_b");
    EXPECT_EQ(trace, "1243") << "waiting goes on after a withdrawal";

    Wait("S_e", "5");
    ReadySteady::Reset("");
    ReadySteady::Go("S_e");
    EXPECT_EQ(trace, "1243") << "and ends with a whole reset";
}

TEST_F(Ready, CallbacksMayDoAnything) {
    ReadySteady::WaitForIt("R_a", waiting, [&] {
        trace += "1";
        ReadySteady::Go("R_a"); // nobody is called twice
        ReadySteady::WaitForIt("R_a", waiting, [&] { trace += "4"; });
        ReadySteady::WaitForIt("R_b", waiting, [&] { trace += "3"; });
        throw Fault("no");
    });
    ReadySteady::WaitForIt("R_a", leaving, [&] { trace += "gone"; });
    ReadySteady::WaitForIt("R_a", waiting, [&] {
        trace += "2";
        ReadySteady::Go("R_b");
    });
    leaving.Owner().Destroy();
    world.Frame(0);
    ReadySteady::Go("R_a");
    EXPECT_EQ(trace, "1234");
    EXPECT_EQ(errors, "ReadySteady Exception: no\n");

    std::function<void()> again = [&] { ReadySteady::WaitForIt("R_a", waiting, again); };
    again();
    EXPECT_NE(errors.find("without end"), errors.npos);

    ReadySteady::WaitForIt("R_c", waiting, [] { ReadySteady::Reset(""); });
    Wait("R_c", "after the reset");
    ReadySteady::Go("R_c");
    EXPECT_EQ(trace, "1234");
}

Routine WaitFor(std::string& trace) {
    co_await ReadySteady::WaitForIt("R_a&R_b");
    trace += "both ";
    co_await ReadySteady::WaitForIt("R_a");
    trace += "at once ";
}

TEST_F(Ready, RoutinesWait) {
    waiting.StartRoutine(WaitFor(trace));
    ReadySteady::Go("R_a");
    world.Frame(0);
    EXPECT_EQ(trace, "");
    ReadySteady::Go("R_b");
    world.Frame(0);
    EXPECT_EQ(trace, "both at once ");
}
} // namespace
