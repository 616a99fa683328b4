/*
 * Turns the names in a state machine into indices, pointers and conditions, so that running it
 * needs no search by text. Prepare reads the parameters first, because states and conditions look
 * them up through Find, and then goes through the clips and the layers. The results point into the
 * machine's own lists, which must keep their order and size afterwards. The first name or value
 * that makes no sense ends it with a Fault.
 */
#include "engine/animation/machine.h"
#include "engine/base/text.h"
#include <algorithm>

void Machine::State::Describe(Type<State>& type) {
    type.field("name", &State::name).field("clip", &State::clip).field("speed", &State::speed);
    type.field("by", &State::by).field("enter", &State::enter).field("leave", &State::leave);
}

void Machine::Go::Describe(Type<Go>& type) {
    type.field("from", &Go::from).field("to", &Go::to).field("when", &Go::when);
    type.field("after", &Go::after).field("time", &Go::time);
}

void Machine::Layer::Describe(Type<Layer>& type) {
    type.field("name", &Layer::name).field("weight", &Layer::weight);
    type.field("state", &Layer::state).field("go", &Layer::go);
}

void Machine::Describe(Type<Machine>& type) {
    type.field("flags", &Machine::flags).field("triggers", &Machine::triggers);
    type.field("wholes", &Machine::wholes).field("numbers", &Machine::numbers);
    type.field("real", &Machine::real).field("clip", &Machine::clip).field("layer", &Machine::layer);
}

namespace {
// Answers the index of the first entry with that name; a later one of the same name is never
// reached.
template <class T> std::size_t Number(const List<T>& list, std::string_view name, const char* what) {
    const auto found = std::ranges::find(list, name, &T::name);
    if (found != list.end())
        return static_cast<std::size_t>(found - list.begin());
    std::vector<std::string> known;
    for (const T& each : list)
        known.push_back(each.name);
    throw Fault(std::string("no ") + what + " " + Quoted(name) + Nearest(name, known));
}

std::string_view Trimmed(std::string_view text) {
    // For text of blanks alone the search finds nothing, so all of it is removed and the +1 below
    // wraps round to 0: the answer is empty.
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    return text.substr(0, text.find_last_not_of(' ') + 1);
}
} // namespace

int Machine::Find(std::string_view name) const {
    const auto found = std::ranges::find(parameters, name, &Parameter::name);
    return found == parameters.end() ? -1 : static_cast<int>(found - parameters.begin());
}

void Machine::TakeParameters(const List<std::string>& list, bool trigger) {
    for (const std::string& text : list) {
        // "Level=1" gives the name Level and the value 1. Without a sign the whole text is the
        // name and the value stays 0.
        const std::size_t equals = std::min(text.find('='), text.size());
        Parameter one{std::string(Trimmed(std::string_view(text).substr(0, equals))), 0, trigger};
        bool yes = false;
        // Yes or no is tried before a number and is kept as 1 or 0, so flags and numbers share one
        // float.
        if (const std::string_view value =
                Trimmed(std::string_view(text).substr(std::min(equals + 1, text.size())));
            Read(value, yes))
            one.first = yes;
        else if (!value.empty() && !Read(value, one.first))
            throw Fault("a parameter begins with a number, not " + Quoted(value));
        if (!one.name.empty())
            parameters.push_back(std::move(one));
    }
}

// Brings each form down to a sign and a number: "Level>0.5" is > 0.5, "Level>=2" is } 2, "Open" is
// ! 0, and "not Open" keeps the = 0 that a Condition starts with.
Machine::Go::Condition Machine::ReadCondition(std::string_view text) const {
    Go::Condition condition;
    std::string_view name = text;
    if (const std::size_t sign = text.find_first_of("=!<>"); sign != text.npos) {
        name = text.substr(0, sign);
        const bool wide = sign + 1 < text.size() && text[sign + 1] == '=';
        condition.sign = !wide ? text[sign] : text[sign] == '<' ? '{' : text[sign] == '>' ? '}' : '!';
        if (!Read(Trimmed(text.substr(sign + 1 + wide)), condition.value))
            throw Fault("a condition compares with a number, unlike " + Quoted(text));
    } else if (text.starts_with("not ")) {
        name = text.substr(4);
    } else {
        condition.sign = '!'; // than 0
    }
    condition.parameter = Find(Trimmed(name));
    if (condition.parameter < 0) {
        std::vector<std::string> known;
        for (const Parameter& each : parameters)
            known.push_back(each.name);
        throw Fault("no parameter " + Quoted(Trimmed(name)) + Nearest(name, known));
    }
    condition.trigger = parameters[static_cast<std::size_t>(condition.parameter)].trigger;
    return condition;
}

void Machine::PrepareWay(Layer& of, Go& go) {
    go.end = Number(of.state, go.to, "state");
    // Prepare may come here again after a Fault, so starts and conditions are emptied first;
    // otherwise they would pile up.
    go.starts.clear();
    for (const std::string& from : go.from)
        go.starts.push_back(Number(of.state, from, "state"));
    go.conditions.clear();
    for (const std::string_view each : Split(go.when, ','))
        if (!each.empty())
            go.conditions.push_back(ReadCondition(each));
    go.triggered = std::ranges::any_of(go.conditions, &Go::Condition::trigger);
}

void Machine::Prepare() {
    if (ready)
        return;
    parameters.clear();
    for (const List<std::string>* list : {&flags, &wholes, &numbers})
        TakeParameters(*list, false);
    // The place in `parameters` is the number that conditions and states keep. Triggers come last,
    // so another parameter of the same name hides a trigger from Find.
    TakeParameters(triggers, true);
    for (Animation& each : clip) {
        // The result is dropped: Split is called for the Fault it throws when a time is missing or
        // falls.
        for (const Move& move : each.move)
            move.Split();
        each.Length();
    }
    for (Layer& of : layer) {
        if (of.state.empty())
            throw Fault("a layer has no state");
        for (State& state : of.state) {
            // This points into `clip`, so no clip may be added or removed once the machine is
            // prepared.
            state.plays = state.clip.empty() ? nullptr : &clip[Number(clip, state.clip, "clip")];
            if (!state.by.empty() && (state.number = Find(state.by)) < 0)
                throw Fault("no parameter " + Quoted(state.by));
        }
        for (Go& go : of.go)
            PrepareWay(of, go);
    }
    // Set at the very end, so that after a Fault the next call starts over.
    ready = true;
}
