// A state of the game: title, career hub, race. One is current; it says itself which one follows.
//
//     FlowStep F_Title::Message(const Packet& pack) {
//         if (pack.name == "Start")
//             return Step<F_SaveSlotSelect>();
//         return Self();
//     }
#pragma once
#include "engine/routine/routine.h"
#include "engine/routine/state.h"
#include "game/core/flow/failsafe.h"
#include "game/core/flow/packet.h"
#include <memory>

class Flow;
using FlowStep = std::shared_ptr<Flow>; // empty: the game ends

template <class F, class... Given> std::shared_ptr<F> Step(Given&&... given) {
    return std::make_shared<F>(std::forward<Given>(given)...);
}

class Flow : public std::enable_shared_from_this<Flow> {
public:
    Flow() = default;
    Flow(const Flow&) = delete;
    Flow& operator=(const Flow&) = delete;
    virtual ~Flow(); // its routines end first

    // Each answers which step is current afterwards.
    virtual FlowStep Pump() { return Self(); }                 // once a frame
    virtual FlowStep Message(const Packet&) { return Self(); } // what it does not know, it ignores
    virtual FlowStep Resume(const Packet&) { return Self(); }  // a step that it had handed over to is done
    FlowStep Resume() { return Resume(Packet::nullPack); }

protected:
    FlowStep Self() { return shared_from_this(); } // not yet in a constructor

    // They end when another step becomes current. A step may start them in its constructor.
    RoutineRef StartCoroutine(Routine routine);
    std::shared_ptr<FailsafeCoroutine>
    StartFailsafeCoroutine(Routine routine, FailsafeCoroutine::CompletionCallback onCompletion);
};
