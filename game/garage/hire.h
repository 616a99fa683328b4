// More people for the workshop: how many, and what they cost.
#pragma once
#include "engine/canvas/control.h"

class HireMinionDialog : public Component {
public:
    int minionsToHire = 1;
    Ref<Control> hire, fewer, more;

    void IncreaseMinions() { Change(1); }
    void DecreaseMinions() { Change(-1); }
    void HireMinions();
    void OnEnabled() override;
    static void Describe(Type<HireMinionDialog>& type);

private:
    void Change(int by);
    void Refresh();
};
