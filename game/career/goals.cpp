/*
 * Names, shows and clears the goals picked in CONT::Goals, which holds their state; the component
 * itself adds just the card templates. OnCreated subscribes to the end of a career load, when the
 * descriptions are built anew. Outcomes copies the three slots into plain values, and the static
 * ShowGoalOutcomes draws from those alone, so a result taken before ClearGoals can still be shown
 * after it.
 */
#include "game/career/goals.h"
#include "engine/canvas/graphic.h"
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/core/text/figures.h"
#include "game/core/text/scene_texts.h"
#include "game/tweaks/garage.h"

void Goals::Describe(Type<Goals>& type) {
    type.field("goalTemplates", &Goals::goalTemplates);
    type.operation("ViewActiveGoals", &Goals::ViewActiveGoals);
    // The name is overloaded; the cast picks the member that takes a root and leaves out the
    // static one.
    type.operation("ShowGoalOutcomes", static_cast<void (Goals::*)(Ref<Object>)>(&Goals::ShowGoalOutcomes));
}

void Goals::OnCreated() {
    inst = this;
    CareerData::postCareerLoad.Add(*this, [this] { LocaliseGoalNames(); });
}

void Goals::LocaliseGoalNames() {
    const Ref<GoalSelection> goals = CONT::Goals;
    if (!goals)
        return;
    goals->goal1String = goals->GetTargetDescription(goals->goal1);
    goals->goal2String = goals->GetTargetDescription(goals->goal2);
    goals->goal3String = goals->GetTargetDescription(goals->goal3);
}

void Goals::ClearGoals() {
    if (const Ref<GoalSelection> goals = CONT::Goals)
        goals->goal1 = goals->goal2 = goals->goal3 = GoalSelection::Type::None;
    // Stands outside the check, so the icon goes even when there is no selection.
    TWK::ShowGoalsIcon = 0;
}

void Goals::ViewActiveGoals(Ref<Object> root) {
    CONT::Goals->ViewActive(*root, goalTemplates);
}

// An empty slot keeps its default Outcome, so an index in the result still matches the slot.
// CONT::Goals must be set.
std::array<Goals::Outcome, 3> Goals::Outcomes() {
    std::array<Outcome, 3> outcomes;
    const GoalSelection& goals = *CONT::Goals.Get();
    for (std::size_t i = 0; i < outcomes.size(); ++i)
        if (const GoalSelection::Type goal = goals.*GoalSlots[i]; goal != GoalSelection::Type::None)
            outcomes[i] = {goal, goals.GetTargetDescription(goal), goals.GetRewardValue(goal),
                           goals.GetProgressFraction(goal)};
    return outcomes;
}

void Goals::ShowGoalOutcomes(Object& root, const std::array<Outcome, 3>& outcomes) {
    int number = 0;
    for (const Outcome& outcome : outcomes) {
        // Counted before the skip: with the slots None, X, Y the texts go to Text_Desc2 and
        // Text_Desc3, and the children numbered 1 stay as they were.
        const std::string postfix = std::to_string(++number);
        if (outcome.goal == GoalSelection::Type::None)
            continue;
        MyExtensions::SetChildText(root, "Text_Desc" + postfix, outcome.wish);
        MyExtensions::SetChildText(root, "Text_Value" + postfix, MyExtensions::ToBux(outcome.reward));
        if (const Ref<Image> fill = MyExtensions::GetImage(root, "Img_Fill" + postfix))
            fill->fill = outcome.progress;
    }
}
