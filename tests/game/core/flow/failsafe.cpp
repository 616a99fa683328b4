// Routines that fail at some depth, and who hears of it.
#include "game/core/flow/failsafe.h"
#include "engine/scene/world.h"
#include <gtest/gtest.h>

namespace {
class Host : public Component {
public:
    static void Describe(Type<Host>&) {}
};

class Failsafe : public testing::Test {
protected:
    World world;
    Host& host = world.Scene().AddChild(Name("Host")).Add<Host>();
    std::string trace;

    FailsafeCoroutine::CompletionCallback Done(std::string name) {
        return [this, name](bool success) { trace += name + (success ? " well " : " crashed "); };
    }
    void Frames(int count) {
        for (int i = 0; i < count; ++i)
            world.Frame(0);
    }
    Routine Fail(int frames) {
        for (; frames > 0; --frames)
            co_await NextFrame();
        throw Fault("no");
    }
    Routine Outer(int frames) {
        co_await Fail(frames);
        trace += "after ";
    }
    Routine Waiter(bool propagate, int frames) {
        co_await FailsafeCoroutine::Start(host, Outer(frames), Done("inner"), propagate);
        trace += "waited ";
    }
};

TEST_F(Failsafe, ACrashEndsOrPassesBy) {
    for (int frames : {0, 2}) {
        FailsafeCoroutine::Start(host, Outer(frames), Done("strict"), true);
        Frames(3);
        EXPECT_EQ(std::exchange(trace, ""), "strict crashed ");
        FailsafeCoroutine::Start(host, Outer(frames), Done("easy"), false);
        Frames(3);
        EXPECT_EQ(std::exchange(trace, ""), "after easy well ");

        host.StartRoutine(Waiter(true, frames));
        Frames(4);
        EXPECT_EQ(std::exchange(trace, ""), "inner crashed waited ") << "a plain routine only waits";
        FailsafeCoroutine::Start(host, Waiter(true, frames), Done("outer"), true);
        Frames(4);
        EXPECT_EQ(std::exchange(trace, ""), "inner crashed outer crashed ");
        FailsafeCoroutine::Start(host, Waiter(true, frames), Done("outer"), false);
        Frames(4);
        EXPECT_EQ(std::exchange(trace, ""), "inner crashed waited outer well ");
    }
}

TEST_F(Failsafe, TheCallbackHearsOfItsOwnFailure) {
    const auto run = FailsafeCoroutine::Start(
        host, Waiter(false, 1),
        [this](bool success) {
            trace += success ? "well " : "crashed ";
            if (success)
                throw Fault("no");
        },
        true);
    Frames(3);
    EXPECT_EQ(trace, "after inner well waited well crashed ");
    EXPECT_TRUE(run.wrapped->HasCrashed());

    const auto stopped = FailsafeCoroutine::Start(host, Outer(1), Done("stopped"), true);
    host.StopRoutines();
    trace.clear();
    Frames(3);
    EXPECT_EQ(trace, "");
    EXPECT_TRUE(stopped.wrapped->IsRunning());
}
} // namespace
