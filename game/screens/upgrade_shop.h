// The garage's counter: what the player's car can be made better at, and what that costs.
#pragma once
#include "engine/scene/object.h"

class UpgradeShop : public Component {
public:
    static inline Ref<UpgradeShop> inst;
    Ref<Object> upgradeButtonsParent; // of "Button_Upgrade_Speed" and the other seven

    void BuyUpgrade(const std::string& stat);
    void RefreshUpgradeButtons();

    void OnCreated() override { inst = this; }
    void OnEnabled() override;
    static void Describe(Type<UpgradeShop>& type);
};
