// What sponsors want of the player, wherever he looks: on a card in menus, and as news while he races.
#pragma once
#include "game/events/goal_selection.h"
#include <array>
#include <optional>

class Feedback;

// The three goals of a set below the children "Hook0" to "Hook2". It follows what the player reaches.
class GoalsView : public Component {
public:
    std::string set = "Goals"; // the box that holds it
    Ref<Object> panel;         // is there only while there is a goal
    bool inRace = false;       // and, then, only where it counts

    void OnEnabled() override { Look(); }
    void OnFrame() override { Look(); }
    static void Describe(Type<GoalsView>& type);

private:
    using State = std::array<std::pair<GoalSelection::Type, float>, 3>; // what is wanted, how far it is
    void Look();
    std::optional<State> shown;
};

// Tells each step towards a goal while a race is on, and what can no longer be reached in it.
class GoalNews : public Component {
public:
    Ref<Feedback> feedback;

    void OnEnabled() override;
    void OnFrame() override;
    static void Describe(Type<GoalNews>& type);

private:
    std::array<float, 3> known{};  // of each goal: the share that the player was told of
    std::array<double, 3> until{}; // the time at which that note goes: one a goal is enough to read at speed
    bool boosted = false, crashed = false;
};
