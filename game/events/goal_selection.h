// What sponsors want of the player: three goals at a time out of 28 kinds. Each league has a set; it answers
// queries such as "Goals.RewardWinGP" and is saved with the career.
//
//     CONT::Goals->IncWinGP();    // counts when that goal is one of the three
#pragma once
#include "game/core/data/context.h"
#include <cstdint>
#include <span>

class GoalSelection : public BaseMonoContext {
public:
    enum class Type {
        None,
#define GOAL(name) name,
#include "game/events/goals.inc"
#undef GOAL
        Count
    };
    using TypeMask = std::uint64_t; // a bit for each kind
    static constexpr TypeMask Mask(Type kind) {
        return TypeMask(1) << static_cast<int>(kind);
    }

    std::string goal1String, goal2String, goal3String; // what the three ask for
    Type goal1 = Type::None, goal2 = Type::None, goal3 = Type::None;
    int reward1 = 0, reward2 = 0, reward3 = 0; // Bux
    int eventsRaced = 0, goalEndFixture = 0;   // the count at which the goals end; 0: never

    // ---- of this race ----
    int pitstopCount = 0;
    float worstImpact = 0; // with another car
    int countOvertakeBoost = 0, countOvertake = 0, countOvertakeLap = 0;

    // ---- of each kind: how often it must happen, how often it has, what it pays ----
#define GOAL(name) int goal##name = 0, progress##name = 0, reward##name = 0;
#include "game/events/goals.inc"
#undef GOAL
    int specBeatRival = 0;                                            // the driver, by his place in the cast
    int specBeatTTBy = 0;                                             // seconds
    int specOvertakeBoost = 0, specOvertake = 0, specOvertakeLap = 0; // rivals

#define GOAL(name)                                                                                           \
    void Inc##name() {                                                                                       \
        Increase(Type::name);                                                                                \
    }
#include "game/events/goals.inc"
#undef GOAL

    void Randomise(int randOffset); // three new goals; sets that are made in one frame want different offsets
    bool CanPursueGoal(Type kind) const;
    bool IsGoalActive(Type kind) const {
        return !NotPursuing(Mask(kind));
    }
    bool NotPursuing(TypeMask kinds) const;
    std::string GetTargetDescription(Type kind) const;
    int GetRewardValue(Type kind) const;
    float GetProgressFraction(Type kind) const;
    int GoalFixturesLeft() const {
        return goalEndFixture > 0 ? goalEndFixture - eventsRaced : 0;
    }
    void CloneFrom(GoalSelection& other);
    // Shows the three goals below "Hook0" to "Hook2", each from the template of its kind's number.
    void ViewActive(Object& root, const List<Ref<Object>>& templates);

    std::string UID() const override;
    Value Contextualise(std::string_view key) override;
    void ContextSet(std::string_view key, const Value& value) override;
    void SaveCareerData() override;
    void LoadCareerData() override;
    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(::Type<GoalSelection>& type);

private:
    void Increase(Type kind);
    void ViewGoal(Object& root, Type kind, std::string_view hook, const List<Ref<Object>>& templates);
};
std::span<const Word> Words(GoalSelection::Type);

// The three that count: goals.*slot for each of them.
inline constexpr GoalSelection::Type GoalSelection::*GoalSlots[] = {
    &GoalSelection::goal1, &GoalSelection::goal2, &GoalSelection::goal3};
