// When the next frame is due.
#pragma once
#include <chrono>

class Clock;

// Real time counts and the clock's cap on frames is kept. When nobody watches, a frame is always as long, so
// that every run is the same, and none waits.
class Pace {
public:
    Pace(const Clock& clock, bool watched) : clock(clock), watched(watched) {}
    void Skip() { // what has passed since the last frame does not count
        last = Time::now();
        owed = 0;
    }
    // Returns when the frame shall begin; answers the seconds since the last one began. With `hurry` a frame waits
    // though nobody watches, so many times as fast as real time passes.
    double Next(double hurry = 0);

private:
    using Time = std::chrono::steady_clock;
    const Clock& clock;
    double Even(double passed, double usual);
    bool watched;
    double owed = 0; // seconds that have passed and no frame has had yet
    Time::time_point last = Time::now();
};
