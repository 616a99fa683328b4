// What breaks during a race: a part of the player's car that the career let down, and now and then a rival.
#pragma once
#include "game/car/parts/part.h"

class RacingDriver;
class TeamData;
class Tyre;

class PlayerMechanicalFailure : public Component, public ISnapshot {
public:
    Ref<Vehicle> vehicle;
    float malfunctionPoint = 1'000'000; // grains
    bool hasMalfunctioned = false;
    float severity = 1;

    void ScheduleMalfunction();
    void Malfunction(std::string_view component);

    void Store(Floats& buffer, std::size_t& offset) override {
        MyExtensions::Push(buffer, offset, hasMalfunctioned);
    }
    void Retrieve(const Floats& buffer, std::size_t& offset) override {
        hasMalfunctioned = MyExtensions::PullBool(buffer, offset);
    }
    void OnStarted() override;
    void OnFrame() override;
    void OnDestroyed() override;
    static void Describe(Type<PlayerMechanicalFailure>& type);
};

struct BreakdownRecord {
    Ref<RacingDriver> driver;
    std::string title, news; // text keys
    int severity = 0;        // 0: nothing happened
};

class MechanicalFailure : public Component, public ISnapshot {
public:
    enum Kind { BlowOut, EngineFailure, BrakeFailure, SuspensionFailure, GearboxFailure };

    static inline BreakdownRecord mostNewsworthy;
    static inline Ref<TeamData> forceTeamFailure;
    static inline List<Ref<TeamData>> potentialFailures;
    Ref<Vehicle> vehicle;

    static void ChoosePotentialFailures(World& world); // four teams of the grid
    Routine Fail(Kind kind);

    // A rival's chassis and gearbox: engine and brakes do it themselves, and players' cars in their contexts.
    bool Include() override;
    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    void OnStarted() override;
    static void Describe(Type<MechanicalFailure>& type);

private:
    void Decide();
    void Break(Kind kind, std::size_t wheel);
    void Begin(Kind kind) { StartRoutine(Fail(kind)); }
    Random& Chance() const { return Owner().InWorld().random; }

    Ref<Tyre> bent; // by the suspension
    Vec3 bend{0};
    float toe = 0;
};
