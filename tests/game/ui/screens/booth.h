// A canvas with the components of this room, and somebody who writes down what events call.
#pragma once
#include "game/ui/screens/types.h"
#include "tests/engine/canvas/desk.h"

class Scribe : public Component {
public:
    static inline std::string heard;
    void Hear(const std::string& what) { heard += what + " "; }
    void HearThing(Ref<Object> thing) { heard += thing->GetName().Text() + " "; }
    static void Describe(Type<Scribe>& type) {
        type.operation("Hear", &Scribe::Hear).operation("HearThing", &Scribe::HearThing);
    }
};

class Booth : public Desk {
protected:
    Booth() {
        AddScreenTypes(types);
        types.add<Scribe>();
        Scribe::heard.clear();
    }
    static std::string Heard() { return std::exchange(Scribe::heard, ""); }
    void Frames(int count, double seconds = 0.02) {
        for (int i = 0; i < count; ++i)
            Frame(seconds);
    }
};
