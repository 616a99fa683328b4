// Makes a track scene a place to race on: lays its ground and its route, and marks where cars can stand.
#pragma once
#include "engine/scene/pose.h"
#include "engine/stage/track_plan.h"
#include "game/career/race_data.h"

class RaceSceneInitialiser : public Component {
public:
    Ref<RaceData> grid;                    // who races here when no career says so
    std::shared_ptr<const TrackPlan> plan; // set by who builds the scene, when there is no landscape

    static Ref<Object> Marker(World& world, const std::string& name); // none: the track has no such place

    void OnCreated() override;
    static void Describe(Type<RaceSceneInitialiser>& type);

private:
    void Mark(Object& parent, const std::string& name, Vec3 at, Vec3 ahead);
    void MarkPlaces();
    Routine AdviseSpeeds();
};

// Puts a car somewhere near the start line, at rest, and tells it how far along the lap that is.
void PlaceCar(Vehicle& car, const Pose& place);
