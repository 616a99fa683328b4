// Beside a camera: what lies at the edge of its picture streams past.
#pragma once
#include "engine/scene/component.h"

class Rush : public Component {
public:
    float amount = 0; // 0: all is sharp; 1: as at the highest speed
    static void Describe(Type<Rush>& type) { type.field("amount", &Rush::amount); }
};
