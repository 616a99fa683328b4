// A piece of advice in the pause menu, another one each time. The player may leaf through them.
#pragma once
#include "engine/canvas/text.h"

class PauseMenuTip : public Component {
public:
    int currentTip = 1;
    Ref<Text> tipMessage;

    void RefreshTip();
    void CycleTips(int direction);
    void OnEnabled() override;
    static void Describe(Type<PauseMenuTip>& type);
};
