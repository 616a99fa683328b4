#include "game/presentation/flag_shot.h"
#include "engine/physics/physics.h"
#include "engine/scene/search.h"
#include "engine/stage/camera.h"
#include "game/car/environment.h"
#include "game/car/layers.h"
#include "game/car/vehicle.h"
#include "game/core/tools/blends.h"
#include "game/events/world_event.h"
#include "game/presentation/follow_cam.h"
#include "game/presentation/sights/chequered_flag.h"
#include "game/race/racing_context.h"
#include "game/tweaks/career.h"
#include "game/tweaks/race.h"
#include "game/tweaks/settings.h"

void FlagShot::Describe(Type<FlagShot>& type) {
    type.order(12); // after all that moves the camera, before what is hung over cars
}

// A moment before the line: then the flag is still ahead.
bool FlagShot::Due(const RacingContext& context) const {
    constexpr float Before = 4, Fast = 25; // grains; units a second: nobody celebrates at a crawl
    const auto event = WorldEvent::Current();
    const auto environment = MRC::Environment::inst;
    const auto contexts = RacingContextManager::inst;
    if (!event || event->laps <= 0 || event->raceType == "Multiplayer" || !environment || !contexts ||
        contexts->activeRacingContexts.size() != 1 || TWK::RaceState != "Racing" || TWK::LessMovement == 1)
        return false;
    const Vehicle& car = *context.vehicle;
    const float left =
        static_cast<float>(event->laps * environment->trackLength) - car.trackCounter->racePosition.y;
    return left < Before && left > -Before && car.speed > Fast &&
           car.raceRecord->LapsCompleted() >= event->laps - 1;
}

void FlagShot::Begin(const RacingContext& context) {
    const Clock& clock = Owner().InWorld().clock;
    seen = true;
    since = clock.RealTime();
    const Pose car = WorldPose(context.vehicle->rigid->Owner());
    const Ref<ChequeredFlag> flag = FindFirst<ChequeredFlag>(Owner().InWorld());
    side = flag && car.ToLocal(WorldPose(flag->Owner()).position).x > 0 ? -1.0f : 1.0f;
    Owner().InWorld().clock.SetScale(0.5);
    if (const Ref<CarControl> control = context.vehicle->control;
        flag && flag->arm && control && control->helmet)
        raised = Owner().InWorld().Copy(*flag->arm, *control->helmet);
}

void FlagShot::End() {
    if (since < 0)
        return;
    since = -1;
    if (raised)
        raised->Destroy();
    Owner().InWorld().clock.SetScale(1);
}

void FlagShot::OnLate() {
    constexpr double Lasts = 2;
    const Ref<FollowCam> eye = Owner().Get<FollowCam>();
    const Ref<RacingContext> context = eye ? eye->racingContext : Ref<RacingContext>();
    if (!context || !context->vehicle)
        return;
    MakeRoom(*context);
    if (since < 0) {
        const bool due = Due(*context);
        if (due && !seen)
            Begin(*context);
        seen = seen && due; // a rewind may bring him here once more
        if (since < 0)
            return;
    }
    const double passed = Owner().InWorld().clock.RealTime() - since;
    if (passed >= Lasts || Owner().InWorld().clock.Held())
        return End();
    Swing(*context, static_cast<float>(passed / Lasts));
}

bool FlagShot::UnderBanner(const RacingContext& context) {
    const auto contexts = RacingContextManager::inst;
    return contexts && contexts->activeRacingContexts.size() == 1 && TWK::PressToContinue == 1 &&
           context.vehicle->raceRecord->finishedRace;
}

// What there is to see moves up, above the banner.
void FlagShot::MakeRoom(const RacingContext& context) {
    constexpr float Up = 0.3f; // of half the height
    if (const Ref<Camera> lens = Owner().Get<Camera>(); lens && UnderBanner(context))
        lens->shift.y +=
            (Up - lens->shift.y) * MyExtensions::FR_LerpScaled(0.12f, Owner().InWorld().clock.Delta());
}

// From behind the car round its side to before it.
void FlagShot::Swing(const RacingContext& context, float share) {
    constexpr float From = 175, To = 28, Away = 8.6f, High = 1.5f, Gap = 0.5f, Lens = 46;
    const Pose car = WorldPose(context.vehicle->rigid->Owner());
    const float gone = glm::smoothstep(0.0f, 0.75f, share), turn = side * glm::mix(From, To, gone);
    const Vec3 aim = car.position + Vec3(0, 0.9f, 0),
               ahead = glm::normalize(car.Forward() * Vec3(1, 0, 1) + Vec3(0, 0, 1e-4f));
    const Vec3 way = Rotation({0, turn, 0}) * ahead * Away + Vec3(0, glm::mix(2.6f, High, gone), 0);
    const auto wall =
        Owner().InWorld().Use<Physics>().Ray(aim, way, glm::length(way) + Gap, 1 << Layer::Walls);
    const float room = wall ? std::max(wall->distance - Gap, 2.0f) / glm::length(way) : 1;
    const Vec3 eye = aim + way * std::min(room, 1.0f);
    SetWorldPose(Owner(), {eye, LookAlong(aim - eye)});
    if (const Ref<Camera> lens = Owner().Get<Camera>())
        lens->view = Lens;
}
