// What sponsors want of the player at the moment, for screens.
#pragma once
#include "game/events/goal_selection.h"
#include <array>

class Goals : public Component {
public:
    static inline Ref<Goals> inst;
    List<Ref<Object>> goalTemplates; // cards, by the number of the kind

    void LocaliseGoalNames(); // after a load: in the language of the game
    static void ClearGoals();
    void ViewActiveGoals(Ref<Object> root);
    // Descriptions, rewards and progress into the children "Text_Desc1", "Text_Value1", "Img_Fill1" and so
    // on.
    void ShowGoalOutcomes(Ref<Object> root) { ShowGoalOutcomes(*root, Outcomes()); }

    struct Outcome {
        GoalSelection::Type goal = GoalSelection::Type::None;
        std::string wish;
        int reward = 0;
        float progress = 0; // 1: reached
    };
    static std::array<Outcome, 3> Outcomes(); // as the three stand
    static void ShowGoalOutcomes(Object& root, const std::array<Outcome, 3>& outcomes);

    void OnCreated() override;
    static void Describe(Type<Goals>& type);
};
