// Somebody who plays: he sees the road and the other cars a moment late, and turns what he sees into keys or
// a pad.
#pragma once
#include "engine/input/input.h"
#include "engine/scene/pose.h"
#include "game/car/driver/car_control.h"
#include "game/car/route/waypoint.h"
#include "game/car/vehicle.h"
#include "game/presentation/track_speeds.h"
#include "game/race/position_tracker.h"
#include <cmath>
#include <deque>

class Hands {
public:
    const char* name;
    bool keys;
    int delay;     // frames
    float courage; // of the advised speed
    bool toPits = false;
    bool taps = true; // with keys; a beginner holds them until he sees that it was too much
    float aside = 0;  // how far beside the best line he wants to be; right of it when above 0

    Hands(const char* name, bool keys, int delay, float courage)
        : name(name), keys(keys), delay(delay), courage(courage) {}

    void Connect(DeviceState& devices) const {
        if (!keys)
            devices.pads.push_back({.id = 1, .name = "Pad", .hardware = "", .parts = {}});
    }

    // One frame.
    void Drive(const Vehicle& car, DeviceState& devices) {
        constexpr float IntoTheLane = 55; // how fast he dares
        const float y = car.trackCounter->racePosition.y;
        const RoutePoint ahead = (toPits ? *Waypoint::pit : *Waypoint::track)
                                     .GetPositionOnRoute(toPits ? car.trackCounter->pitPosition.y : y,
                                                         15 + car.speed * (keys ? 0.7f : 0.45f));
        const Vec3 there = car.pose.ToLocal(ahead.position + ahead.across * (aside + WayRound(car, ahead)));
        const float angle = std::atan2(there.x, there.z), road = TrackSpeeds::GetTrackSpeed(y, 30) * courage,
                    advised = toPits ? std::min(road, IntoTheLane) : road;
        seen.emplace_back(angle - car.rigid->Spin().y * (keys ? 0.2f : 0.1f), advised - car.speed);
        const auto [side, spare] = seen.front();
        if (static_cast<int>(seen.size()) > delay)
            seen.pop_front();
        if (keys) {
            Tap(side * (taps ? 6 : 4)); // in fast bends a shy hand is carried wide
            const auto press = [&](const char* name, bool down) {
                devices.keys.set(static_cast<std::size_t>(KeyNumber(name)), down);
            };
            press("A", key < 0);
            press("D", key > 0);
            press("W", spare > 0);
            press("S", spare < -6);
        } else {
            devices.pads[0].parts[PadLeftX] = std::clamp(side * 5, -1.0f, 1.0f);
            devices.pads[0].parts[PadRightTrigger] = std::clamp(spare * 0.3f, 0.0f, 1.0f);
            devices.pads[0].parts[PadLeftTrigger] = spare < -4;
        }
    }

private:
    // Holds a key for as much of the time as he wants of the lock, a tenth of a second at least.
    void Tap(float lock) {
        if (!taps) {
            key = lock > 0.5f ? 1 : lock < -0.5f ? -1 : 0;
            return;
        }
        owed += std::clamp(lock, -1.0f, 1.0f);
        if (--held <= 0) {
            key = owed > 4 ? 1 : owed < -4 ? -1 : 0;
            held = key ? 5 : 2;
        }
        owed = std::clamp(owed - static_cast<float>(key), -10.0f, 10.0f);
    }

    // How far to the side he wants to be, so that he passes who is slower.
    static float WayRound(const Vehicle& car, const RoutePoint& ahead) {
        constexpr float Sees = 45, Room = 3.2f;
        const auto tracker = PositionTracker::inst;
        const Vehicle* next = nullptr;
        float nearest = Sees;
        for (const Ref<Vehicle>& other : tracker ? tracker->carsInRaceOrder : List<Ref<Vehicle>>()) {
            if (!other || other.Get() == &car || other->control->pitting)
                continue;
            const Vec3 there = car.pose.ToLocal(other->pose.position);
            if (there.z > 1 && there.z < nearest && std::abs(there.x) < Room + 1 &&
                other->speed < car.speed + 3) {
                nearest = there.z;
                next = other.Get();
            }
        }
        if (!next)
            return 0;
        const float theirs = next->trackCounter->racePosition.x;
        const bool left = theirs - ahead.left > ahead.right - theirs; // where there is more room
        return std::clamp(theirs + (left ? -Room : Room), ahead.left + 1, ahead.right - 1);
    }

    std::deque<std::pair<float, float>> seen; // wishes: to the side, and pedals
    float owed = 0;                           // frames that a key should have been down for
    int key = 0, held = 0;                    // -1 left, 1 right; frames until he thinks again
};
