/*
 * Runs the layers of a machine on an object. Each frame OnFrame takes every layer on in time with
 * Advance, which makes the calls that are due and follows the first way out that holds; then Show
 * blends what the layers say and writes it once. Awake stands before whatever changes the state:
 * it binds the machine to the things it moves and enters the first states. Empty `layers` mean
 * asleep. Calls made by clips and states may play another state or hide the object, so after them
 * the code checks `layers` and the layer's `entered` before it goes on.
 */
#include "engine/animation/animator.h"
#include "engine/animation/movement.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/base/text.h"
#include "engine/scene/content.h"
#include <algorithm>
#include <cmath>
#include <utility>

void Animator::Describe(Type<Animator>& type) {
    type.order(1000); // sees what this frame's code wants; late calls see what it shows
    type.field("machine", &Animator::machine).field("speed", &Animator::speed);
    type.operation("Play", &Animator::CallPlay).operation("Trigger", &Animator::CallTrigger);
    type.operation("On", &Animator::CallOn).operation("Off", &Animator::CallOff);
}

void Animator::Complain(const std::string& what) {
    // The list is not cleared when the object is hidden, so a fault that comes back each frame or
    // at each showing is logged once.
    if (std::ranges::count(complaints, what))
        return;
    complaints.push_back(what);
    Log(Level::Error, Owner().Path() + ", Animator: " + what);
}

// ---- waking up ----

bool Animator::Awake() {
    // After a failed Bind it stays asleep for good, as nothing sets `failed` back.
    if (!Owner().Active() || failed)
        return false;
    // If a moved thing has gone, everything is bound anew.
    if (!layers.empty() && runs && !moves.Lost())
        return true;
    if (!Bind())
        return false;
    // Bound anew while running: the states, parameters and weights stay as they are.
    if (!layers.empty())
        return true;
    // Values stand in the order of the machine's parameters, so the number that Find gives is the
    // index here and in `spent`.
    values.clear();
    for (const Machine::Parameter& parameter : runs->Parameters())
        values.push_back(parameter.first);
    spent.assign(values.size(), false);
    // All layers exist before the first is entered, so a call made while entering finds the
    // animator awake and does not start it a second time.
    layers.resize(runs->layer.size());
    for (std::size_t i = 0; i < layers.size(); ++i)
        layers[i].weight = runs->layer[i].weight;
    // The size is read again each time round, because a call in Enter may hide the object and
    // empty the list. The answer is then false.
    for (std::size_t i = 0; i < layers.size(); ++i)
        Enter(i, 0, 0, 0);
    return !layers.empty();
}

bool Animator::Bind() {
    try {
        if (!runs)
            runs = machine.empty() ? Owner().Get<Machine>()
                                   : Owner().InWorld().Use<Content>().Template(machine).Get<Machine>();
        if (!runs)
            throw Fault(machine.empty() ? "its object has no Machine" : machine + " has no Machine");
        runs->Prepare();
    } catch (const std::exception& fault) {
        failed = true;
        Complain(fault.what());
        return false;
    }
    // Must come before Clear: the list holds the values from before the animation. Otherwise Add
    // would take an animated value for the original one, and Restore would bring that back.
    moves.Restore();
    moves.Clear();
    table.clear();
    // Gives the index of the moved thing, or -1. Keys is called for its effect: it reads the keys
    // for this kind of thing now, which KeyAt and At rely on later. A move with bad keys is logged
    // and stays out of the table.
    const auto number = [&](const Move& move) {
        const int found = moves.Add(Owner(), move.what);
        try {
            if (found >= 0)
                move.Keys(moves[static_cast<std::size_t>(found)]);
            return found;
        } catch (const Fault& fault) {
            Complain(fault.what());
            return -1;
        }
    };
    // Goes through all clips first so that the number of moved things is settled before the tables
    // are laid out by it.
    for (const Animation& clip : runs->clip)
        for (const Move& move : clip.move)
            number(move);
    for (const Machine::Layer& layer : runs->layer) {
        // One row for each state, one column for each moved thing: with 3 things, thing 1 in state
        // 2 is at 2 * 3 + 1 = 7. Null means that the state leaves the thing alone. The pointers
        // lead into the machine, whose clips must not change meanwhile.
        std::vector<const Move*>& states = table.emplace_back(layer.state.size() * moves.Count());
        for (std::size_t i = 0; i < layer.state.size(); ++i)
            if (const Animation* clip = layer.state[i].plays)
                for (const Move& move : clip->move)
                    if (const int found = number(move); found >= 0)
                        states[i * moves.Count() + static_cast<std::size_t>(found)] = &move;
    }
    return true;
}

void Animator::OnEnabled() {
    // Shows the first states at once instead of waiting for the next frame.
    if (Awake())
        Show();
}

void Animator::OnDisabled() {
    if (Owner().Active())
        return; // only itself is off: it holds still
    // Emptying the layers also tells loops that are still running further up the stack to stop.
    layers.clear();
    moves.Restore();
}

// ---- parameters ----

int Animator::Parameter(std::string_view name) const {
    // Before the first waking there is no machine yet, and any name gives -1.
    return runs ? runs->Find(name) : -1;
}

float Animator::Number(std::string_view name) const {
    const int number = Parameter(name);
    // The old values are still there while the object is hidden, so the layers decide whether they
    // count.
    return number < 0 || layers.empty() ? 0 : values[static_cast<std::size_t>(number)];
}

int Animator::Whole(std::string_view name) const {
    return HalfEven(Number(name));
}

void Animator::Set(std::string_view name, float value) {
    if (!Awake())
        return;
    const int number = runs->Find(name);
    if (number < 0)
        return Complain("its machine has no parameter " + Quoted(name));
    float& now = values[static_cast<std::size_t>(number)];
    // Only a different value asks for a new picture. The ways between states are tried each frame
    // in any case.
    changed = changed || now != value;
    now = value;
}

// ---- states ----

Animator::Run* Animator::RunOf(int layer) {
    // The pointer leads into `layers`, so it must not be kept across a call that could hide the
    // object.
    return layer >= 0 && static_cast<std::size_t>(layer) < layers.size() && runs
               ? &layers[static_cast<std::size_t>(layer)]
               : nullptr;
}

int Animator::Layers() const {
    return static_cast<int>(layers.size());
}

std::string_view Animator::Now(int layer) const {
    const Run* run = RunOf(layer);
    return run ? std::string_view(runs->layer[static_cast<std::size_t>(layer)].state[run->state].name)
               : std::string_view();
}

float Animator::Progress(int layer) const {
    const Run* run = RunOf(layer);
    if (!run)
        return 0;
    const Animation* clip = runs->layer[static_cast<std::size_t>(layer)].state[run->state].plays;
    const float length = clip ? clip->Length() : 0;
    // Without a clip, or with one of no length, a state counts as finished, so whoever waits for 1
    // does not wait for ever. After 3 seconds of a clip of 2 the answer is 1.5.
    return length > 0 ? run->passed / length : 1;
}

bool Animator::Changing(int layer) const {
    const Run* run = RunOf(layer);
    return run && run->change < 1;
}

void Animator::SetWeight(int layer, float weight) {
    if (Run* run = Awake() ? RunOf(layer) : nullptr) {
        changed = changed || run->weight != weight;
        // Holds until the object is hidden; waking takes the machine's weight again.
        run->weight = weight;
    }
}

void Animator::SetProgress(float progress, int layer) {
    if (Run* run = Awake() ? RunOf(layer) : nullptr) {
        const Animation* clip = runs->layer[static_cast<std::size_t>(layer)].state[run->state].plays;
        run->passed = clip ? progress * clip->Length() : 0;
        // Jumps without calls: neither those at the start nor those skipped over are made, and
        // Advance goes on from the new moment.
        run->fresh = false;
        Show();
    }
}

bool Animator::Has(std::string_view state) const {
    return runs && std::ranges::any_of(runs->layer, [&](const Machine::Layer& layer) {
               return std::ranges::count(layer.state, state, &Machine::State::name) > 0;
           });
}

bool Animator::Play(std::string_view name, int wanted, float progress) {
    if (!Awake())
        return false;
    for (std::size_t i = 0; i < layers.size(); ++i) {
        const List<Machine::State>& states = runs->layer[i].state;
        const auto found = std::ranges::find(states, name, &Machine::State::name);
        if (found == states.end() || (wanted >= 0 && static_cast<std::size_t>(wanted) != i))
            continue;
        // Time 0 means no blending. The calls on leaving and entering are made in here, and may
        // have hidden the object by the time it returns.
        Enter(i, static_cast<std::size_t>(found - states.begin()), progress, 0);
        if (!layers.empty())
            Show();
        return true;
    }
    Complain("its machine has no state " + Quoted(name));
    return false;
}

void Animator::Do(const List<Act>& acts) {
    for (std::size_t i = 0; i < acts.size() && !layers.empty(); ++i)
        acts[i].Do(Owner());
}

void Animator::Enter(std::size_t layer, std::size_t state, float progress, float time) {
    // A call on entering may play a state whose own call plays the next, and so on. The limit ends
    // such a ring before the stack runs out.
    constexpr int Deepest = 8;
    if (depth >= Deepest)
        return Complain("states call one another for ever");
    ++depth;
    const List<Machine::State>& states = runs->layer[layer].state;
    // Counted before any call, so that a nested Enter on this layer shows. In round 1 there is no
    // earlier state to leave.
    const unsigned round = ++layers[layer].entered;
    if (round > 1)
        Do(states[layers[layer].state].leave);
    if (layer < layers.size() && layers[layer].entered == round) { // else a call has gone elsewhere
        Run& run = layers[layer];
        run.state = state;
        run.passed = states[state].plays ? progress * states[state].plays->Length() : 0;
        run.fresh = true;
        run.changeTime = time;
        // Blends only if that takes time and the layer has shown something. So changeTime is above
        // 0 whenever change is below 1, and Advance can divide by it.
        run.change = time > 0 && !run.out.empty() ? 0 : 1;
        // Starts from what was last seen, so a change broken off halfway goes on from there
        // without a jump.
        run.from = run.out;
        changed = true;
        // Comes last, when the run is complete: these calls may empty `layers`, and `run` must not
        // be touched after them.
        Do(states[state].enter);
    }
    --depth;
}

bool Animator::Holds(const Machine::Go& go, const Run& run, const Machine::Layer& layer) const {
    // No starts means from any state. Such a way must not lead into the state it is already in, or
    // it would enter it again each frame; one with a trigger may, since the trigger is used up.
    if (go.starts.empty() ? go.end == run.state && !go.triggered : !std::ranges::count(go.starts, run.state))
        return false;
    if (go.after > 0) {
        const Animation* clip = layer.state[run.state].plays;
        // `after` is a share of the clip: 0.5 of 2 seconds holds from 1 second on. A state without
        // a clip does not wait.
        if (clip && run.passed < go.after * clip->Length())
            return false;
    }
    // With no conditions this is true at once. '{' stands for at most, '}' for at least, and any
    // sign not listed for unequal.
    return std::ranges::all_of(go.conditions, [&](const Machine::Go::Condition& condition) {
        const float value = values[static_cast<std::size_t>(condition.parameter)], other = condition.value;
        switch (condition.sign) {
        case '=':
            return value == other;
        case '<':
            return value < other;
        case '>':
            return value > other;
        case '{':
            return value <= other;
        case '}':
            return value >= other;
        default:
            return value != other;
        }
    });
}

// Answers whether the layer may look other than before. A call may have brought the machine to another state,
// or to its end.
bool Animator::Advance(std::size_t layer, float seconds) {
    const Machine::Layer& of = runs->layer[layer];
    Run& run = layers[layer];
    const Machine::State& state = of.state[run.state];
    const Animation* clip = state.plays;
    const float length = clip ? clip->Length() : 0, before = run.passed;
    bool moving = run.change < 1;
    // When calm, a change is over in its first frame.
    if (moving)
        run.change = calm ? 1.f : std::min(1.f, run.change + seconds / run.changeTime);
    // Here a parameter sets the place in the clip, not time: 0.5 in a clip of 2 seconds is second
    // 1, and it may go back as well.
    if (state.number >= 0)
        run.passed = values[static_cast<std::size_t>(state.number)] * length;
    else if (!calm)
        run.passed += seconds * std::abs(state.speed);
    else if (!clip || !clip->loop) // what moves for ever stands still, the rest has arrived
        run.passed = std::max(run.passed, length);
    // A clip that does not loop counts as moving up to the frame that passes its end, so that its
    // last moment is still shown.
    moving = moving || (length > 0 && run.passed != before && (clip->loop || before < length));
    const bool fresh = std::exchange(run.fresh, false);
    if (clip && !clip->act.empty() && (fresh || run.passed > before)) {
        const unsigned entered = run.entered;
        const auto act = [&](const Act& each) {
            each.Do(Owner());
            return layer < layers.size() && layers[layer].entered == entered;
        };
        const bool back = state.speed < 0;
        const auto call = [&](float from, float to) { // in seconds since its start
            // Backwards, the times are mirrored: in a clip of 2 seconds, the step from 0.5 to 1
            // covers 1.5 down to 1.
            back ? clip->EachAct(length - from, length - to, act) : clip->EachAct(from, to, act);
        };
        // Starting from -1 brings in calls at second 0, which a start from 0 would leave out. A
        // state entered partway starts from there, without the calls before it.
        const float start = fresh && before == 0 ? -1 : before, lap = std::floor(before / length) * length;
        if (!clip->loop || run.passed - lap < length)
            call(start - (clip->loop ? lap : 0), run.passed - (clip->loop ? lap : 0));
        else {
            // The step runs over the end of a round, so it is split. With length 2, from 3.5 to
            // 4.5: lap is 2, the first part goes from 1.5 to 2, the second from -1 to 0.5.
            const float rest = std::fmod(run.passed, length);
            call(start - lap, length);
            if (layer < layers.size() && layers[layer].entered == entered)
                call(-1, rest);
        }
        // A call has led elsewhere, so `run`, `state` and `clip` no longer describe this layer.
        if (layer >= layers.size() || layers[layer].entered != entered)
            return true;
    }
    // The first way that holds is taken, at most one for each layer and frame.
    for (const Machine::Go& go : of.go) {
        if (!Holds(go, layers[layer], of))
            continue;
        // The trigger is only marked here. OnFrame clears it after all layers have moved, so that
        // several layers can follow the same one.
        for (const Machine::Go::Condition& condition : go.conditions)
            if (condition.trigger)
                spent[static_cast<std::size_t>(condition.parameter)] = true;
        Enter(layer, go.end, 0, go.time);
        return true;
    }
    return moving;
}

void Animator::OnFrame() {
    if (!Awake())
        return;
    World& world = Owner().InWorld();
    const bool real = runs->real || menu;
    const auto seconds = static_cast<float>(real ? world.clock.RealDelta() : world.clock.Delta()) * speed;
    calm = real && world.Use<Movement>().less;
    bool moving = false;
    // Advance stands to the left of ||, or a moving layer would keep those after it from
    // advancing.
    for (std::size_t i = 0; i < layers.size(); ++i)
        moving = Advance(i, seconds) || moving;
    for (std::size_t i = 0; i < spent.size() && !layers.empty(); ++i)
        if (spent[i]) {
            spent[i] = false;
            values[i] = 0;
        }
    // `changed` is taken first so that it is reset even when something moves. If neither holds,
    // nothing is written.
    if ((std::exchange(changed, false) || moving) && !layers.empty())
        Show();
}

// ---- what it looks like ----

void Animator::ShowLayer(std::size_t layer) {
    Run& run = layers[layer];
    const Machine::State& state = runs->layer[layer].state[run.state];
    const Animation* clip = state.plays;
    const float length = clip ? clip->Length() : 0;
    // A loop starts over, anything else stops at its end; without a clip the moment is 0.
    float moment = clip && clip->loop && length > 0 ? std::fmod(run.passed, length)
                                                    : std::clamp(run.passed, 0.f, length);
    if (state.speed < 0)
        moment = length - moment;
    const std::size_t count = moves.Count();
    run.out.resize(count);
    for (std::size_t i = 0; i < count; ++i) {
        const std::vector<const Move*>& all = table[layer];
        // Goes down the thing's column to see whether any state of this layer moves it. If none
        // does, the layer leaves it to the others.
        bool touched = false;
        for (std::size_t each = i; each < all.size() && !touched; each += count)
            touched = all[each] != nullptr;
        if (!touched)
            continue;
        const Move* move = all[run.state * count + i];
        // What cannot be mixed switches from key to key, and any weight above 0 counts in full.
        if (!moves[i].Mixes()) {
            if (move && run.weight > 0)
                moves.Say(i, &move->Keys(moves[i])[move->KeyAt(moment)].text);
            continue;
        }
        // A state that leaves the thing alone, though another state of the layer moves it, aims
        // for what the layers before have made of it. So it glides back instead of stopping where
        // it was.
        MovedValue value = move ? move->At(moment, moves[i]) : moves.Now(i);
        if (run.change < 1 && run.from.size() == count) {
            const MovedValue goal = value;
            value = run.from[i];
            moves[i].Mix(value, goal, run.change);
        }
        // Kept before the weight is applied, since the next change starts from the layer's own
        // value.
        run.out[i] = value;
        moves.Mix(i, value, run.weight);
    }
}

void Animator::Show() {
    // Every showing starts from the original values and lays the layers over them in order, so
    // later layers cover earlier ones. The things themselves are written once, at the end.
    moves.Begin();
    for (std::size_t i = 0; i < layers.size(); ++i)
        ShowLayer(i);
    moves.Write();
}
