// The crews of the pits: they run out of their garage when its car comes in, and back when it has gone.
// Before the start they stand beside it on the grid.
#pragma once
#include "engine/scene/pose.h"
#include "engine/stage/track_plan.h"

class PitGarage;
class Vehicle;

class PitCrews : public Component {
public:
    float seconds = 1.4f; // from the garage to their places
    float way = 9;        // units

    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<PitCrews>& type);

private:
    // Who works where: on the garage's side, on that of the lane, before the car.
    enum Group { Near, Far, Front, Groups };
    struct Crew {
        Ref<PitGarage> garage;
        float side = 1; // where it lies, seen from the car: 1 right, -1 left
        Ref<Object> groups[Groups];
        float out[Groups]{}; // share of the way
    };
    void Move(Crew& crew, int group, bool wanted);
    void Place(Crew& crew, int group, const Pose& car, Vec3 at) const;
    void StandOnGrid(Crew& crew, const Vehicle& car) const;
    std::shared_ptr<const TrackPlan> plan;
    std::vector<Crew> crews;
};
