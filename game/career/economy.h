// All prices and rewards of a career. Tables by league have five entries behind one for nobody: league 1 is
// the top. What comes out is a round sum, as people name prices.
#pragma once
#include "engine/scene/object.h"

class Economy : public Component {
public:
    static inline Ref<Economy> inst;

    struct Range {
        int low = 0, high = 0; // both may come
        static void Describe(Type<Range>& type);
    };
    struct HappinessPurchaseCosts {
        List<int> values; // by purchases made; the last repeats
        static void Describe(Type<HappinessPurchaseCosts>& type);
    };

    // ---- by league ----
    List<int> promotionBonus, engineerDemands, commercialDemands, pitCrewDemands;
    List<float> tierUpgradeCostMultipliers;
    List<int> shadyOffer, shadyCost, charitableDonations, medicalBills;
    List<Range> goalRewards, staffRequestCosts, buxAwards, buxCosts;
    List<HappinessPurchaseCosts> happinessPurchaseCosts;
    List<float> buxValueScales;
    // ---- by something else ----
    List<int> staffLevelCost;               // level
    List<int> upgradeCosts;                 // level
    List<float> repairCosts;                // level of the part
    List<int> minionHireCost, perkSlotCost; // how many there are; slot

    static bool Ready() { return static_cast<bool>(inst); }
    // Down to a multiple of `step`, but never below `least`; debts likewise.
    static int RoundDown(float value, int step, int least);

    static int MedicPurchaseCost(int league, int injuries);
    static int HappinessPurchaseCost(int league, int count, float modifier);
    static int StaffRequestCost(int league, float modifier);
    static int RandomAward(int league);
    static int RandomCost(int league);
    static int CharitableDonation(int league);
    static int StaffLevelCost(int currentLevel); // 0: there is no higher one
    static int GoalReward(int league, float difficulty);
    static float TierUpgradeCostMultiplier(int league);
    static int PerkSlotCost(int slot);
    static int ShadyOffer(int league);
    static int ShadyCost(int league);
    static int ContractToHappiness(int duration) { return duration * 5 + 10; }
    static int PromotionBonus(int league, float generosity);
    static int EngineerDemand(int league, float expense);
    static int CommercialDemand(int league, float expense);
    static int PitCrewDemand(int league, float expense);
    static int UpgradeBux(float modifier, int level); // the largest int: there is no further upgrade
    // Each part of a league's car. Half the price is due once it is not new, all of it when it is at its
    // worst.
    static int RenewalBux(int level, float reliability, float worst);
    static int RepairBux(float scalar, int level, float wear, float reliability);
    static int ExtraMinionsCost(int more);
    static int ScaleBuxValue(float value, int level);

    void OnCreated() override { inst = this; }
    void OnDisabled() override;
    static void Describe(Type<Economy>& type);
};
