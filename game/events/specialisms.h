// What the staff's special knowledge changes about research, repairs and races. Neutral unless somebody says
// otherwise.
#pragma once
#include "game/core/data/context.h"
#include "game/events/upgrade_node.h"

struct SpecialismValues {
    float fuelConsumption = 1, slipstreamDistanceModifier = 1, slipstreamDurationModifier = 1;
    float wetWeatherGrip = 1, dampWeatherGrip = 1;
    float repairMistakeChance = 0; // that a repair in the pits has to be done again, 0 to 1
    float refuellingRateMod = 1, pitTransitionTimeMod = 1, tyreChangeTimeMod = 1;
    int bonusMinions = 0, sponsorRequestCooldownMod = 0, goalDuration = 5;
    float bonusModifier = 1, controversyModifier = 1, ambitionModifier = 0;
};

class Specialisms : public BaseMonoContext, public SpecialismValues {
public:
    static inline Ref<Specialisms> inst;

    struct ForPart {
        int researchDelay = 0, researchMinions = 0; // are added to races and workers
        float researchCost = 1, repairCost = 1;
        float patchUpTime = 0, patchUpEffect = 1;
    };
    ForPart& Of(UpgradeNode::Part part) { return parts[part]; }
    void Refresh() { // all neutral
        static_cast<SpecialismValues&>(*this) = {};
        parts.clear();
    }

    std::string UID() const override { return "Specialisms"; }
    void OnCreated() override {
        inst = this;
        RegisterProvider();
    }
    static void Describe(Type<Specialisms>&) {}

private:
    std::map<UpgradeNode::Part, ForPart> parts;
};
