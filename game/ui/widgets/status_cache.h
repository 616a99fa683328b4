// Takes buttons and objects away for a while, and brings them back as they were.
#pragma once
#include "engine/canvas/control.h"

class UIStatusCache : public Component {
public:
    List<Ref<Control>> buttons;
    List<Ref<Object>> targetObjects;

    void Cache(); // remembers how they are
    void Disable();
    void Enable();
    void Restore(); // to what was remembered last; Disable and Enable remember first
    static void Describe(Type<UIStatusCache>& type);

private:
    void SetAll(bool on);
    std::vector<bool> cachedButtonStates, cachedObjectStates;
};
