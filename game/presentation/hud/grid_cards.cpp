#include "game/presentation/hud/grid_cards.h"
#include "engine/scene/pose.h"
#include "engine/stage/camera.h"
#include "game/car/vehicle.h"
#include "game/presentation/hud/driver_info.h"
#include "game/presentation/hud/location_tracker.h"
#include "game/race/position_tracker.h"
#include "game/race/race_type_base.h"

void GridCards::Describe(Type<GridCards>& type) {
    type.field("card", &GridCards::card).field("camera", &GridCards::camera);
}

void GridCards::OnEnabled() {
    if (!card || !PositionTracker::inst)
        return;
    const List<Ref<Vehicle>>& cars = PositionTracker::inst->carsOnTrack;
    for (const Ref<Vehicle>& car : cars) {
        if (!car || !car->control->team)
            continue;
        // A few cars begin on the last places of the grid, and are counted from the first of them.
        const int place =
            1 + static_cast<int>(std::ranges::count_if(cars, [&](const Ref<Vehicle>& other) {
                return other && RaceType_Base::StartsFrom(*other) < RaceType_Base::StartsFrom(*car);
            }));
        Object& made = Owner().InWorld().Copy(*card, Owner(), [&](Object& copy) {
            if (const Ref<LocationTracker> tracker = copy.Get<LocationTracker>()) {
                tracker->target = car->Owner();
                tracker->trackFrom = camera;
            }
            car->driverInfo = copy.Get<DriverInfo>();
            if (!car->driverInfo)
                return;
            car->driverInfo->SetTeam(*car->control->team);
            car->driverInfo->SetTrackPosition(place);
        });
        cards.push_back(made);
        whose.push_back(car);
    }
}

void GridCards::OnFrame() {
    if (!camera)
        return;
    constexpr float Looks = 8; // units ahead: what is behind it has no card
    const Vec3 sight = WorldPose(camera->Owner()).ToWorld({0, 0, Looks});
    const auto away = [&](const Ref<Vehicle>& car) {
        return car ? glm::distance(WorldPose(car->Owner()).position, sight) : 1e9f;
    };
    const auto nearest = std::ranges::min_element(whose, {}, away) - whose.begin();
    for (std::size_t i = 0; i < cards.size(); ++i)
        if (cards[i])
            cards[i]->Switch(static_cast<std::ptrdiff_t>(i) == nearest);
}

void GridCards::OnDisabled() {
    for (const Ref<Object>& one : cards)
        if (one)
            one->Destroy();
    cards.clear();
    whose.clear();
}
