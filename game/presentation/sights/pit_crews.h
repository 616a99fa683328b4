// The crews of the pits: they run out of their garage when its car comes in, and back when it has gone.
// They change wheels, fill the tank, jump back and turn the board. Before the start they stand beside it on the grid.
#pragma once
#include "engine/stage/track_plan.h"
#include "game/presentation/sights/pit_work.h"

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
    // Near: on the garage's side, far: on that of the lane. Two groups there: who carries wheels, who kneels.
    enum Group { Near, Far, NearGuns, FarGuns, Hose, Board, Front, Groups };
    struct Crew {
        Ref<PitGarage> garage;
        float side = 1;                       // where it lies, seen from the car: 1 right, -1 left
        Ref<Object> groups[Groups], signs[2]; // stop, go
        float out[Groups]{}, close[Groups]{}; // shares of the way to the car, and of the last step to it
        float go = 0;                         // how far the board is turned
        bool hasWheels = false;               // in their hands: those of the car that they look after
        PitWork work;
    };
    static float SideOf(const Crew& crew, int group); // of the car, as above
    static void GiveWheels(Crew& crew, const Vehicle& car);
    void Serve(Crew& crew, Vehicle* car);
    void Move(Crew& crew, int group, bool wanted, bool atWork = false);
    void Place(Crew& crew, int group, const Pose& car, Vec3 at) const;
    void StandOnGrid(Crew& crew, const Vehicle& car) const;
    std::shared_ptr<const TrackPlan> plan;
    std::vector<Crew> crews;
};
