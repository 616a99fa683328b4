#include "game/presentation/television.h"
#include "engine/canvas/canvas.h"
#include "engine/physics/collider.h"
#include "engine/scene/pose.h"
#include "engine/scene/search.h"
#include "engine/stage/landscape.h"
#include "game/car/layers.h"
#include "game/car/vehicle.h"
#include "game/core/flow/ready.h"
#include "game/input/debug_helper.h"
#include "game/presentation/follow_cam.h"
#include "game/presentation/spectator.h"
#include "game/race/position_tracker.h"
#include "game/race/racing_context.h"

void Television::Describe(Type<Television>& type) {
    type.field("follows", &Television::follows).field("apart", &Television::apart);
    type.field("priority", &Television::priority);
}

void Television::OnStarted() {
    if (follows)
        ReadySteady::WaitForIt("R_ActivateFollowCam", *this, [this] {
            if (follows->vehicle)
                Watch(*follows, *follows->vehicle);
        });
}

void Television::OnDestroyed() {
    ReadySteady::Forget(*this);
}

// The car takes the view along from one camera to the next.
void Television::Mark(RacingContext& context, Vehicle& car) {
    Lay();
    std::erase_if(marks, [&](const Ref<Spectacle>& mark) {
        if (mark && mark->racingContext.Get() != &context)
            return false;
        if (mark)
            mark->Destroy();
        return true;
    });
    marks.push_back(car.Owner().Add<Spectacle>());
    marks.back()->racingContext = context;
}

void Television::Watch(RacingContext& context, Vehicle& car) {
    Mark(context, car);
    const List<Ref<SpectatorCam>> cameras = Owner().GetAll<SpectatorCam>();
    if (!context.raceCamera || cameras.empty())
        return;
    const auto nearest = std::ranges::min_element(cameras, {}, [&](const Ref<SpectatorCam>& camera) {
        return glm::distance(WorldPose(*camera->Owner().Children()[0]).position, car.pose.position);
    });
    context.raceCamera->spectatorCamTarget = car;
    context.raceCamera->spectate = true;
    (*nearest)->MakeCurrent(*context.raceCamera);
}

// Each stands before the barrier in the middle of its range, mostly where the road bends away from it: cars
// come towards it, pass, and leave.
void Television::Lay() {
    const auto landscape = FindFirst<Landscape>(Owner().InWorld());
    const auto plan = landscape ? landscape->Track() : nullptr;
    if (!plan || plan->spots.empty() || plan->step <= 0 || std::exchange(laid, true))
        return;
    // How high, and how far from the road at most: the low one has kerb and posts before its lens.
    constexpr Vec2 Stands[] = {{4.2f, 15}, {1.2f, 3}, {3.4f, 15}};
    constexpr float Before = 0.8f;
    const int count = std::max(static_cast<int>(plan->length / apart), 3);
    const auto spotAt = [&](float share) -> const TrackPlan::Spot& {
        const auto spots = static_cast<float>(plan->spots.size());
        return plan->spots[static_cast<std::size_t>(share * spots) % plan->spots.size()];
    };
    for (int i = 0; i < count; ++i) {
        const TrackPlan::Spot &begin = spotAt(static_cast<float>(i) / static_cast<float>(count)),
                              &middle = spotAt((static_cast<float>(i) + 0.5f) / static_cast<float>(count));
        const int right = middle.bend == 0 ? i % 2 : middle.bend < 0;
        Object& range = Owner().AddSleeping(Name("Range"));
        range.layer = Layer::Volumes;
        SetWorldPose(range, {begin.at, LookAlong(begin.ahead)});
        BoxCollider& line = range.Add<BoxCollider>();
        line.trigger = true;
        line.size = {begin.walls[0] + begin.walls[1], 12, 6};
        SpectatorCam& camera = range.Add<SpectatorCam>();
        camera.priority = priority;
        camera.fov = Curve{{{0, 48}, {12, 33}, {35, 13}, {90, 5}, {200, 2.5f}}};
        const float reach = std::min(middle.walls[right] - Before, middle.half + Stands[i % 3].y);
        const Vec3 place =
            middle.at + middle.right * (right ? 1.0f : -1.0f) * reach + Vec3(0, Stands[i % 3].x, 0);
        SetWorldPose(range.AddChild(Name("Camera")), {place});
        range.Wake();
    }
}

// ---- developers' keys ----

void SpectateHack::Describe(Type<SpectateHack>&) {}

void SpectateHack::OnFrame() {
    if (!DebugHelper::developing || !PositionTracker::inst)
        return;
    static constexpr std::string_view digits[] = {"Alpha0", "Alpha1", "Alpha2", "Alpha3", "Alpha4",
                                                  "Alpha5", "Alpha6", "Alpha7", "Alpha8", "Alpha9"};
    for (std::size_t place = 0; place < std::size(digits); ++place)
        if (DebugHelper::Press(Owner().InWorld(), digits[place]))
            Show(place);
}

void SpectateHack::Show(std::size_t place) {
    const List<Ref<Vehicle>>& cars = PositionTracker::inst->carsInRaceOrder;
    const auto contexts = RacingContextManager::inst;
    if (place >= cars.size() || !cars[place] || !contexts || !Television::inst)
        return;
    RacingContext& player = *contexts->SinglePlayer();
    const Ref<CarControl> own = player.Control();
    if (!own || !player.raceCamera)
        return;
    own->selfDrive = true;
    own->aiVersion = CarControl::Racer;
    spectacle = cars[place];
    Television::inst->Watch(player, *spectacle);
    if (player.hudCanvas)
        player.hudCanvas->Switch(false);
}
