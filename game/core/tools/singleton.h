// A component of which the game has one: the first that is created, until it is destroyed.
#pragma once
#include "engine/scene/component.h"

template <class T> class MonoSingleton : public Component {
public:
    static inline Ref<T> inst;
    static Ref<T> Instance() { return inst; }

    void OnCreated() override {
        if (!inst)
            inst = static_cast<T*>(this);
    }
    void OnDestroyed() override {
        if (inst.Get() == this)
            inst = {};
    }
};
