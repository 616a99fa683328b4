// The stack of screens of a scene. A scene change leaves the old one behind.
#pragma once
#include "engine/scene/component.h"

class MenuStack : public Component {
public:
    static inline Ref<MenuStack> inst;
    void OnCreated() override { inst = this; }
    static void Describe(Type<MenuStack>&) {}
};
