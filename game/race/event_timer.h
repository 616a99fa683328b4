// The clock of races that are driven against it. TWK::EventTime is what it shows.
#pragma once
#include "engine/canvas/text.h"
#include "game/tweaks/race.h"
#include <limits>

class NoiseMaker;

class EventTimer : public Component {
public:
    Ref<Text> countdownText, subCountdownText;             // minutes and seconds; hundredths
    Ref<Text> countdownUrgentText, subCountdownUrgentText; // the same when time runs out
    bool showUrgent = false, countUp = false;
    float lowerCap = std::numeric_limits<float>::lowest(), upperCap = std::numeric_limits<float>::max();
    bool raceStarted = false; // the first player has crossed the line

    bool CanUpdate() const;
    virtual void UpdateTime();
    void ShowTime(float time);
    static std::string AsStringMinSec(float seconds); // 1:30
    void StopUrgentSound();

    void OnStarted() override { Begin(); }
    void OnFrame() override;
    static void Describe(Type<EventTimer>& type);

protected:
    virtual void Begin();
};

// Each checkpoint brings more of it.
class CheckpointTimer : public EventTimer {
public:
    Ref<Text> addedSecondsText;
    void UpdateTime() override;
    static void Describe(Type<CheckpointTimer>& type);

protected:
    void Begin() override;

private:
    Routine ShowAddedTime(int added);
};

// Whenever it has run out, the last car is out.
class EliminationTimer : public EventTimer {
public:
    float resetTime = 20; // seconds
    void UpdateTime() override;
    static void Describe(Type<EliminationTimer>& type) { type.base<EventTimer>(); }
};

class TimeTrialTimer : public EventTimer {
public:
    bool shows = false; // what it is given, and counts nothing itself
    void UpdateTime() override {
        if (!shows)
            EventTimer::UpdateTime();
    }
    void Reset() { // until the line is crossed again
        Begin();
        Owner().Switch(shows = false);
    }
    static void Describe(Type<TimeTrialTimer>& type) { type.base<EventTimer>(); }
};

// The last seconds of a race among friends. Has a time of its own.
class MultiplayerTimer : public EventTimer {
public:
    float duration = 30; // seconds
    void OnFrame() override;
    static void Describe(Type<MultiplayerTimer>& type);

protected:
    void Begin() override;
};
