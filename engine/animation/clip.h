// A clip: fields that run through keys, and calls at its moments. Part of a state machine or of Clips.
//
//     <clip name="In" length="0.3">
//         <move what="Card/Rect.shift" keys="0: 64 0, 0.2: 0 0" ease="out"/>
//         <move what="Card/Image.sprite" keys="0: card, 0.25: card.won"/>
//         <act at="0.1" call="Speaker.Play" with="Swish"/>
//     </clip>
#pragma once
#include "engine/animation/ease.h"
#include "engine/animation/moved.h"

// A call of an operation. Its component is looked for on the object that is animated, above it, then below
// it.
struct Act {
    float at = 0;     // seconds from the start of the clip
    std::string call; // "Speaker.Play"
    std::string with;
    static void Describe(Type<Act>& type);
    void Do(Object& from) const; // guarded
};

// Goes from key to key. What has no middle between two values, such as a text, jumps.
struct Move {
    std::string what; // see moved.h
    std::string keys; // "0: 64 0, 0.2: 0 0": seconds and values
    Ease ease = Ease::Even;
    static void Describe(Type<Move>& type);

    struct Key {
        float at = 0;
        MovedValue value{};
        std::string text;
    };
    // The keys as values of the kind that is moved. Throws a Fault for what is none.
    const std::vector<Key>& Keys(const Moved& moved) const;
    std::vector<Key> Split() const; // texts alone; throws a Fault when a time is missing or falls
    MovedValue At(float time, const Moved& moved) const;
    std::size_t KeyAt(float time) const; // the last one that has begun

private:
    mutable std::vector<Key> known;
};

struct Animation {
    std::string name;
    float length = 0; // seconds; 0: up to the last key or call
    bool loop = false;
    List<Move> move;
    List<Act> act;
    static void Describe(Type<Animation>& type);
    float Length() const;
    // Hands over each call between two moments of a clip that runs on or back, the first moment excluded.
    // Stops when `function` answers no.
    template <class Function> void EachAct(float after, float until, Function&& function) const {
        const bool back = until < after;
        for (std::size_t i = 0; i < act.size(); ++i)
            if (const float at = act[i].at; back ? at < after && at >= until : at > after && at <= until)
                if (!function(act[i]))
                    return;
    }

private:
    mutable float measured = -1;
};

// All that one animation moves, with the values from before it.
class Moves {
public:
    // Answers a number for it; -1 for what is not there, which is logged once.
    int Add(Object& from, const std::string& what);
    std::size_t Count() const { return all.size(); }
    const Moved& operator[](std::size_t number) const { return all[number].moved; }
    bool Lost() const; // some of it is gone

    void Begin();                                                    // everything as it was before
    void Mix(std::size_t number, const MovedValue& to, float share); // on top of what was mixed so far
    const MovedValue& Now(std::size_t number) const { return all[number].now; }
    void Say(std::size_t number, const std::string* text) { all[number].text = text; } // for what jumps
    void Write();   // what is other than it was written last
    void Restore(); // writes back what was there before
    void Clear() { all.clear(); }

private:
    struct One {
        std::string what;
        Moved moved;
        MovedValue before{}, now{}, written{};
        std::string textBefore;
        const std::string *text = nullptr, *textWritten = nullptr; // null: the one from before
    };
    std::vector<One> all;
};
