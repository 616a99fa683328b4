// The lap counter of one player. It also tells everybody how many laps the first of the local cars has
// driven.
#pragma once
#include "engine/canvas/text.h"
#include "engine/physics/contact.h"
#include "game/car/rewind/snapshot.h"

class Animator;
class RacingContext;

class RaceTimer : public Component, public ISnapshot, public Touched {
public:
    Ref<RacingContext> racingContext;
    Ref<Text> lapDisplay, subLapDisplay; // the current lap, and of how many
    Ref<Object> lapPanel;                // what holds both
    Ref<Animator> newLapAnim;            // its trigger "NewLap"
    int lapcounter = -1;                 // laps driven; -1: not yet over the start line
    float refTime = 0;                   // seconds of racing
    int displayedLap = 100;              // shown last: the first one is no news

    void Reset();
    void SetActiveLapPannel(bool active);

    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;

    void OnCreated() override;
    void OnStep() override;
    void OnFrame() override;
    void OnTriggerEnter(Collider& own, Collider& other) override;
    static void Describe(Type<RaceTimer>& type);
};
