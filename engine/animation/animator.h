// Runs a state machine on an object and all below it.
//
//     <Animator machine="animation.Panel"/>            content/animation/Panel.xml
//     panel->SetFlag("Open", true);
//
// It takes calls as long as its object is active, and forgets everything when the object is hidden: it begins
// anew when it is shown again. Calls on a hidden one do nothing.
#pragma once
#include "engine/animation/machine.h"

class Animator : public Component {
public:
    std::string machine; // empty: the Machine on the same object
    float speed = 1;     // 0 holds it
    bool menu = false;   // moves a control: in real time whatever the machine says, and less when players ask
    static void Describe(Type<Animator>& type);

    // Parameters by name. One that the machine does not have is logged once.
    void Trigger(std::string_view name) { Set(name, 1); }
    void Untrigger(std::string_view name) { Set(name, 0); }
    void SetFlag(std::string_view name, bool value) { Set(name, value ? 1.f : 0.f); }
    void SetWhole(std::string_view name, int value) { Set(name, static_cast<float>(value)); }
    void SetNumber(std::string_view name, float value) { Set(name, value); }
    bool Flag(std::string_view name) const { return Number(name) != 0; }
    int Whole(std::string_view name) const;
    float Number(std::string_view name) const;
    int Parameter(std::string_view name) const; // its number; -1: the machine has none of that name

    // Goes to a state at once, on the first layer that has it, at a share of its way. Answers whether there
    // is such a state.
    bool Play(std::string_view state, int layer = -1, float progress = 0);
    bool Has(std::string_view state) const;

    int Layers() const;
    std::string_view Now(int layer = 0) const; // the state that it is in or goes to; empty when hidden
    bool Is(std::string_view state, int layer = 0) const { return Now(layer) == state; }
    float Progress(int layer = 0) const; // in the state: 1 when its clip has run once, then ever more
    void SetProgress(float progress, int layer = 0); // shows that moment at once
    bool Changing(int layer = 0) const;              // from one state to another
    void SetWeight(int layer, float weight);

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    struct Run { // of a layer
        std::size_t state = 0;
        float passed = 0; // seconds of its clip, counted from where it began
        float weight = 1;
        float change = 1, changeTime = 0;  // how far the change into the state is, and how long it takes
        std::vector<MovedValue> from, out; // what the change began with; what the layer shows
        unsigned entered = 0;              // counts the states, to notice that a call went on to another
        bool fresh = true;                 // the calls at its very start are still due
    };
    bool Awake(); // its object is active and there is a machine; brings it to its first states
    bool Bind();
    Run* RunOf(int layer);
    const Run* RunOf(int layer) const { return const_cast<Animator*>(this)->RunOf(layer); }
    void Set(std::string_view name, float value);
    void Complain(const std::string& what); // once
    bool Advance(std::size_t layer, float seconds);
    bool Holds(const Machine::Go& go, const Run& run, const Machine::Layer& layer) const;
    void Enter(std::size_t layer, std::size_t state, float progress, float time);
    void Do(const List<Act>& acts);
    void Show();
    void ShowLayer(std::size_t layer);

    // What buttons call with a word.
    void CallPlay(std::string state) { Play(state); }
    void CallTrigger(std::string name) { Trigger(name); }
    void CallOn(std::string flag) { SetFlag(flag, true); }
    void CallOff(std::string flag) { SetFlag(flag, false); }

    Ref<Machine> runs;
    std::vector<float> values; // of the parameters
    std::vector<Run> layers;   // empty: it begins anew
    std::vector<bool> spent;   // triggers that led somewhere in this frame
    std::vector<std::string> complaints;
    Moves moves;
    std::vector<std::vector<const Move*>> table; // by layer: what each state does to each moved thing
    bool failed = false, changed = false;
    bool calm = false; // what does not go round for ever is at its end at once
    int depth = 0;     // of states entered within calls of states entered
};
