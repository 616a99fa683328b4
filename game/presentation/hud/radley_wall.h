// The man at the pit wall: he tells his driver what his last lap was worth, how far the car ahead is, and
// when the leader stops.
#pragma once
#include "engine/scene/component.h"

class InRaceFeedback;
class RacingContext;
class Vehicle;

class RadleyWall : public Component {
public:
    Ref<RacingContext> racingContext;
    int knownPlayerLap = -1;            // the last one that he spoke about
    int shownLeaderPittingMessage = -2; // the leader's lap when he spoke of him

    void OnFrame() override;
    static void Describe(Type<RadleyWall>& type);

private:
    void NewLapComment();
    void JudgeLap(int laps);
    void TellGap();
    void WatchLeader();
};
