#include "game/core/flow/failsafe.h"
#include "engine/base/fault.h"
#include "engine/base/log.h"
#include "engine/scene/component.h"
#include "game/core/tools/errors.h"
#include <set>

namespace {
std::set<const RoutineState*> inside; // the routines that are such runs, from their first step to their end

struct Enter {
    const RoutineState* state = nullptr;
    bool await_ready() const { return false; }
    bool await_suspend(Routine::Handle routine) {
        state = routine.promise().state;
        inside.insert(state);
        return false;
    }
    void await_resume() const {}
    ~Enter() { inside.erase(state); }
};

void GoOn(std::exception_ptr error) {
    Log(Level::Information, "Nested FailsafeCoroutine crashed - continuing: " + ErrorText(error));
}
} // namespace

WaitForFailsafeCoroutine FailsafeCoroutine::Start(Component& host, Routine routine,
                                                  CompletionCallback onCompletion, bool propagateCrash) {
    if (!propagateCrash)
        routine.Forgive(GoOn);
    WaitForFailsafeCoroutine wait;
    wait.wrapped.reset(new FailsafeCoroutine(std::string(host.Info().name), std::move(onCompletion)));
    wait.routine = host.StartRoutine(Run(wait.wrapped, std::move(routine)));
    return wait;
}

Routine FailsafeCoroutine::Run(std::shared_ptr<FailsafeCoroutine> self, Routine routine) {
    Enter enter;
    co_await enter;
    const Outcome end = co_await Guarded(std::move(routine));
    if (!end)
        self->Crash("Failsafe Coroutine Crashed : " + ErrorText(end.error));
    else
        self->Finish();
}

void FailsafeCoroutine::Finish() {
    running = false;
    try {
        if (onCompletion)
            onCompletion(true);
    } catch (...) {
        Crash("Failsafe Coroutine Crashed : " + ErrorText(std::current_exception()));
    }
}

void FailsafeCoroutine::Crash(const std::string& message) {
    Log(Level::Information, name + " " + message);
    running = false;
    crashed = true;
    if (onCompletion)
        onCompletion(false);
}

bool WaitForFailsafeCoroutine::await_suspend(Routine::Handle waiting) {
    inAnother = inside.contains(waiting.promise().state);
    forgive = waiting.promise().forgive;
    if (!wrapped->IsRunning())
        return false;
    Wait::await_suspend(waiting);
    return true;
}

void WaitForFailsafeCoroutine::await_resume() const {
    if (!wrapped->HasCrashed() || !inAnother)
        return;
    const Fault crash("Nested FailsafeCoroutine crashed - propagating...");
    if (!forgive)
        throw crash;
    forgive(std::make_exception_ptr(crash));
}
