// The colours that players paint their cars and suits with. Liveries name them by number.
#pragma once
#include "engine/scene/object.h"

class CarColourTable : public Component {
public:
    static inline Ref<CarColourTable> inst;
    List<Colour> liveryColours;

    static Colour Get(int index) { // white when there is none of that number
        const auto number = static_cast<std::size_t>(index);
        return inst && number < inst->liveryColours.size() ? inst->liveryColours[number] : Colour();
    }
    void OnCreated() override { inst = this; }
    static void Describe(Type<CarColourTable>& type) {
        type.field("liveryColours", &CarColourTable::liveryColours);
    }
};
