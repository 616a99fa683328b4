#include "game/career/goals.h"
#include "engine/canvas/graphic.h"
#include "game/core/data/career.h"
#include "game/core/data/cont.h"
#include "game/core/text/figures.h"
#include "game/core/text/scene_texts.h"
#include "game/tweaks/twk.h"

void Goals::Describe(Type<Goals>& type) {
    type.field("goalTemplates", &Goals::goalTemplates);
    type.operation("ViewActiveGoals", &Goals::ViewActiveGoals);
    type.operation("ShowGoalOutcomes", &Goals::ShowGoalOutcomes);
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
    TWK::ShowGoalsIcon = 0;
}

void Goals::ViewActiveGoals(Ref<Object> root) {
    CONT::Goals->ViewActive(*root, goalTemplates);
}

void Goals::ShowGoalOutcomes(Ref<Object> root) {
    ShowGoalOutcome(*root, CONT::Goals->goal1, "1");
    ShowGoalOutcome(*root, CONT::Goals->goal2, "2");
    ShowGoalOutcome(*root, CONT::Goals->goal3, "3");
}

void Goals::ShowGoalOutcome(Object& root, GoalSelection::Type goal, std::string_view postfix) {
    if (goal == GoalSelection::Type::None)
        return;
    const Ref<GoalSelection> goals = CONT::Goals;
    const auto child = [&](const char* name) { return name + std::string(postfix); };
    MyExtensions::SetChildText(root, child("Text_Desc"), goals->GetTargetDescription(goal));
    MyExtensions::SetChildText(root, child("Text_Value"), MyExtensions::ToBux(goals->GetRewardValue(goal)));
    if (const Ref<Image> fill = MyExtensions::GetImage(root, child("Img_Fill")))
        fill->fill = goals->GetProgressFraction(goal);
}
