#include "game/presentation/big_screens.h"
#include "engine/scene/pose.h"
#include "engine/scene/search.h"
#include "engine/stage/landscape.h"
#include "engine/stage/placard.h"
#include "engine/stage/stage.h"
#include "game/car/vehicle.h"
#include "game/race/position_tracker.h"
#include "game/tweaks/settings.h"

void BigScreens::Describe(Type<BigScreens>& type) {
    type.order(13); // after the players' cameras
    type.link("eye", &BigScreens::eye, Link::Here);
}

void BigScreens::OnStarted() {
    const auto landscape = FindFirst<Landscape>(Owner().InWorld());
    const auto plan = landscape ? landscape->Track() : nullptr;
    eye->Switch(false);
    eye->picture = Texture::ForCamera(256, 144);
    for (std::size_t i = 0; plan && i < plan->screens.size(); ++i) {
        Object& screen = Owner().AddSleeping(Name("Screen"));
        SetWorldPose(screen, {plan->screens[i].at, LookAlong(plan->screens[i].ahead)});
        Placard& face = screen.Add<Placard>();
        face.size = {TrackPlan::ScreenWide, TrackPlan::ScreenHigh};
        face.given = eye->picture;
        screen.Switch(false);
        screen.Wake();
        screens.push_back(screen);
    }
}

bool BigScreens::Watched() const {
    constexpr float Far = 260; // units
    const Stage& stage = Owner().InWorld().Use<Stage>();
    const Ref<Camera> player = stage.MainCamera();
    return player && stage.drawNow && // else they would be white in the first picture
           std::ranges::any_of(screens, [&](const Ref<Object>& screen) {
               const Vec3 way = screen->at - WorldPose(player->Owner()).position;
               return glm::length(way) < Far && glm::dot(way, WorldPose(player->Owner()).Forward()) > 0;
           });
}

bool BigScreens::HasTime() {
    constexpr float Slow = 1 / 45.0f, Patience = 1;
    constexpr int Full = 1; // the setting for pictures: not light, and not 30 a second
    const auto frame = static_cast<float>(Owner().InWorld().clock.RealDelta());
    late = std::clamp(late + (frame > Slow ? frame : -frame), 0.0f, 2 * Patience);
    return TWK::PerformanceMode == Full && late < Patience;
}

void BigScreens::OnLate() {
    constexpr float Every = 0.1f;
    const bool can = HasTime();
    const auto race = PositionTracker::inst;
    const Ref<Vehicle> leader =
        race && !race->carsInRaceOrder.empty() ? race->carsInRaceOrder[0] : Ref<Vehicle>();
    if ((rest -= static_cast<float>(Owner().InWorld().clock.RealDelta())) > 0)
        return;
    rest = Every;
    const bool shows = can && leader && Watched();
    for (const Ref<Object>& screen : screens)
        screen->Switch(shows);
    if (!shows)
        return;
    Aim(*leader);
    eye->Draw();
}

// From the road ahead of him, as from a car with a camera.
void BigScreens::Aim(const Vehicle& leader) {
    const Pose car = WorldPose(leader.Owner());
    const Vec3 from = car.ToWorld({4.2f, 2.4f, 10.5f}), to = car.ToWorld({0, 0.6f, 0.5f});
    SetWorldPose(eye->Owner(), {from, LookAlong(to - from)});
}
