// Where a goal set keeps what belongs to each kind of goal.
#pragma once
#include "game/events/goal_selection.h"

struct GoalFields {
    std::string_view name;
    int GoalSelection::*goal = nullptr;
    int GoalSelection::*progress = nullptr;
    int GoalSelection::*reward = nullptr;
};
const GoalFields& FieldsOf(GoalSelection::Type kind); // an empty one for none
