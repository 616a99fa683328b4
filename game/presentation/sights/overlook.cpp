/*
 * Places the camera once, on creation, behind and above the first spot of the track and aims it at
 * a point further on. Without a camera or a track it stays where the scene has it.
 */
#include "game/presentation/sights/overlook.h"
#include "engine/scene/pose.h"
#include "engine/scene/search.h"
#include "engine/stage/landscape.h"

void Overlook::Describe(Type<Overlook>& type) {
    type.field("camera", &Overlook::camera).field("behind", &Overlook::behind);
    type.field("high", &Overlook::high).field("ahead", &Overlook::ahead);
}

void Overlook::OnCreated() {
    const auto landscape = FindFirst<Landscape>(Owner().InWorld());
    const auto plan = landscape ? landscape->Track() : nullptr;
    if (!camera || !plan || plan->spots.empty())
        return;
    const TrackPlan::Spot& start = plan->spots[0];
    const Vec3 eye = start.at - start.ahead * behind + Vec3(0, high, 0);
    SetWorldPose(camera->Owner(), {eye, LookAlong(start.at + start.ahead * ahead - eye)});
}
