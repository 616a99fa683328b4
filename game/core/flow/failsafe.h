// Long chains of routines over authored content. Whatever fails in them ends them in order, and whoever
// started them is told, so that the game never waits for something that is no longer coming.
#pragma once
#include "engine/routine/waits.h"
#include <functional>
#include <memory>
#include <string>

class Component;
struct WaitForFailsafeCoroutine;

class FailsafeCoroutine {
public:
    // True when all went well. One that fails itself is called a second time, with false.
    using CompletionCallback = std::function<void(bool success)>;

    // Runs the routine on `host`, which may stop it: then it stays marked as running and nobody is told.
    // With `propagateCrash` the routine ends with any other that it waits for and that fails; without, it
    // goes on.
    static WaitForFailsafeCoroutine Start(Component& host, Routine routine, CompletionCallback onCompletion,
                                          bool propagateCrash);

    bool IsRunning() const { return running; }
    bool HasCrashed() const { return crashed; }

private:
    FailsafeCoroutine(std::string name, CompletionCallback onCompletion)
        : name(std::move(name)), onCompletion(std::move(onCompletion)) {}
    static Routine Run(std::shared_ptr<FailsafeCoroutine> self, Routine routine);
    void Finish();
    void Crash(const std::string& message);

    std::string name; // of the host
    CompletionCallback onCompletion;
    bool running = true, crashed = false;
};

// Waits until the run has ended, well or not. Inside another such run, a crash goes on to that one.
struct WaitForFailsafeCoroutine : Wait<WaitForFailsafeCoroutine> {
    std::shared_ptr<FailsafeCoroutine> wrapped;
    RoutineRef routine;

    bool await_suspend(Routine::Handle waiting);
    void await_resume() const;
    bool Over(const Clock&) const { return !wrapped->IsRunning(); }

private:
    bool inAnother = false;
    void (*forgive)(std::exception_ptr) = nullptr; // when the waiting one goes on after crashes
};
