// A number that grows: its text rolls to each new value.
#pragma once
#include "engine/scene/component.h"

class Counter : public Component {
public:
    int value = 0;
    float time = 0.6f; // seconds
    static void Describe(Type<Counter>& type);
    void OnEnabled() override;
    void OnFrame() override;
    void Set(int to) { value = to; }
    void Add(int more) { value += more; }

private:
    void Show();
    int shown = 0, from = 0, to = 0;
    float passed = 0;
};
