// A state machine, as authors write it. One file in content/animation for many animators:
//
//     <object>
//         <Machine flags="Open" numbers="Level=1" triggers="Bump">
//             <clip name="In"> ... </clip>
//             <layer>
//                 <state name="Closed"/>
//                 <state name="Open" clip="In"><enter call="Speaker.Play" with="Swish"/></state>
//                 <go from="Closed" to="Open" when="Open, Level>0.5" time="0.1"/>
//                 <go from="Open" to="Closed" when="not Open"/>
//             </layer>
//         </Machine>
//     </object>
//
// The first state of a layer is where it begins. What a state does not move is as it was before the machine.
#pragma once
#include "engine/animation/clip.h"

class Machine : public Component {
public:
    struct State {
        std::string name, clip; // no clip: everything rests
        float speed = 1;        // below 0: backwards, from the end
        std::string by;         // a number that says how far the clip is, 0 to 1, instead of the time
        List<Act> enter, leave;
        static void Describe(Type<State>& type);
        const Animation* plays = nullptr;
        int number = -1; // the parameter `by`
    };

    // A way from one state to another.
    struct Go {
        List<std::string> from; // states; none: from everywhere
        std::string to, when;   // "Open, not Busy, State=3, Level>0.5, Bump": all of it
        float after = 0;        // how much of the state must have passed: 1 is all of it
        float time = 0;         // seconds in which one state turns into the other
        static void Describe(Type<Go>& type);

        struct Condition {
            int parameter = 0;
            char sign = '='; // = ! < > { }, the last two for <= and >=
            float value = 0;
            bool trigger = false;
        };
        std::vector<Condition> conditions;
        std::vector<std::size_t> starts;
        std::size_t end = 0;
        bool triggered = false; // by a trigger: may lead to the state where it is already
    };

    struct Layer {
        std::string name;
        float weight = 1; // over the layers before it
        List<State> state;
        List<Go> go;
        static void Describe(Type<Layer>& type);
    };

    // The parameters. "Level=1" begins with that value; the others begin with no and 0.
    List<std::string> flags, triggers, wholes, numbers;
    bool real = false; // in real time: goes on while the game is paused
    List<Animation> clip;
    List<Layer> layer;
    static void Describe(Type<Machine>& type);

    struct Parameter {
        std::string name;
        float first = 0;
        bool trigger = false;
    };
    const std::vector<Parameter>& Parameters() const { return parameters; }
    int Find(std::string_view parameter) const; // -1: none
    // Finds what the names mean, once. Throws a Fault that says which one means nothing.
    void Prepare();

private:
    void TakeParameters(const List<std::string>& list, bool trigger);
    void PrepareWay(Layer& of, Go& go);
    Go::Condition ReadCondition(std::string_view text) const;
    std::vector<Parameter> parameters;
    bool ready = false;
};
