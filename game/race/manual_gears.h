// Decides whether gears can be changed by hand: not among friends, who share too few buttons, and not in the
// first lessons.
#pragma once
#include "engine/scene/component.h"

class ManageManualGears : public Component {
public:
    void OnFrame() override;
    static void Describe(Type<ManageManualGears>&) {}
};
