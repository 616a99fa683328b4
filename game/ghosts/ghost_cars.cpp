// The cars that drive along in a hot lap. One sees through them, they touch nobody, and they count for
// nothing.
#include "engine/canvas/text.h"
#include "engine/routine/waits.h"
#include "engine/stage/shape.h"
#include "game/car/vehicle.h"
#include "game/career/race_data.h"
#include "game/core/text/loc.h"
#include "game/ghosts/hot_lap.h"
#include "game/input/players.h"
#include "game/race/race_scene.h"
#include "game/race/racing_context.h"
#include "game/tweaks/settings.h"

// As the league's drivers were when their laps were timed.
void RaceType_HotLap::ConfigTraits(TeamTraits& traits, int gridPos) {
    traits.Config_ByDifficulty("HEAD2HEAD", gridPos);
}

// A driver of the league begins as the player does.
Routine RaceType_HotLap::RollAlong(Ref<CarControl> rival) {
    rival->aiVersion = CarControl::RollingStart;
    co_await Seconds(1);
    rival->aiVersion = CarControl::Racer;
}

// Where nobody has noted a drive, the driver himself comes.
void RaceType_HotLap::SpawnGhost(GhostCar& ghost, const LB_Entry& entry, const GhostRecord* drive) {
    const int team = entry.team % 100, slot = static_cast<int>(&ghost - ghosts.data()) + 1;
    SetupRivals(team, team, slot);
    Vehicle& car = *vehiclesInGridOrder[static_cast<std::size_t>(slot - 1)];
    ghost.car = car;
    car.ghost = true;
    car.raceRecord->team = entry.name;
    car.Owner().SetName(Name(entry.name));
    car.carCollider->Switch(false);
    car.control->avoidance = false;
    if (drive) {
        car.control->record = std::make_shared<GhostRecord>();
        car.control->record->CloneFrom(*drive);
        car.control->aiVersion = CarControl::Ghost;
        car.TyreStiffnessModifier = 1;
    } else {
        StartRoutine(RollAlong(car.control));
    }
    PlaceCar(car, player->rigid->GetPose());
    ghost.material = std::make_shared<Material>();
    ghost.material->shader = "ghost";
    for (const Ref<Shape>& shape : car.Owner().GetAll<Shape>(Among::All)) {
        if (shape->materials.empty() || !shape->materials[0].starts_with("livery/")) {
            shape->Switch(false); // lights, shade and what the tyres throw up
            continue;
        }
        shape->shadow = false;
        for (std::size_t part = 0; part < shape->Parts(); ++part)
            shape->SetShared(part, ghost.material);
        ghost.shapes.push_back(shape);
    }
}

// The fastest lap of all shows as what it is: the player's own, his friend's, or that of a driver of the
// league.
void RaceType_HotLap::SpawnGhosts() {
    if (!event)
        return;
    const LB_Entry& first = event->GetLBEntry(LBType::Global);
    fastest = first.id == WorldEvent_HotLap::Me ? Own : first.isStaff ? Best : Friend;
    if (first.isStaff)
        SpawnGhost(ghosts[Best], first, nullptr);
    for (const LB_Entry& entry : event->lbFriendEntries)
        if (entry.id != WorldEvent_HotLap::Me && event->bestFriendRecord.RecordAvailable()) {
            SpawnGhost(ghosts[Friend], entry, &event->bestFriendRecord);
            break;
        }
    if (event->myRecord.RecordAvailable())
        SpawnGhost(ghosts[Own], event->offlineEntry, &event->myRecord);
    player->control->team->traits.Config_ByDifficulty("PLAYER", 10); // a ghost may be of the same team
}

// Out of the way of who looks ahead: it shows from a little distance on.
void RaceType_HotLap::Fade(GhostCar& ghost, bool visible) {
    static const Name Tint("_Color");
    constexpr float Clear = 3, Full = 12; // units
    if (!ghost.car)
        return;
    visible = visible && !now.replaying;
    if (std::exchange(ghost.shown, visible) != visible) {
        ghost.car->hidden = !visible;
        for (const Ref<Shape>& shape : ghost.shapes)
            shape->Switch(visible);
    }
    const float away = glm::distance(ghost.car->rigid->GetPose().position, player->rigid->GetPose().position);
    Colour colour = ghost.colour;
    colour.alpha *= std::clamp((away - Clear) / (Full - Clear), 0.0f, 1.0f);
    ghost.material->Set(Tint, colour);
}

void RaceType_HotLap::ShowGhosts() {
    const int wanted[] = {TWK::TopGhostCar, TWK::FriendGhostCar, TWK::YourGhostCar};
    for (const Kind kind : {Best, Friend, Own})
        Fade(ghosts[kind], wanted[kind] == 1 || (wanted[Best] == 1 && kind == fastest));
}

// None, the fastest, the own one, the friend's, all, and again.
void RaceType_HotLap::CheckForGhostCycle() {
    static const Action Cycle = "ToggleTimes";
    struct Choice {
        int top, own, friends;
        const char* message;
    };
    static constexpr Choice choices[] = {{0, 0, 0, "[HOT_LAP_GHOST_NONE]"},
                                         {1, 0, 0, "[HL_LB_FASTEST]"},
                                         {0, 1, 0, "[HL_YOUR_FASTEST]"},
                                         {0, 0, 1, "[HL_LB_FRIEND]"},
                                         {1, 1, 1, "[HOT_LAP_GHOST_ALL]"}};
    if (Owner().InWorld().clock.Delta() == 0 || !Player().player->GetButtonDown(Cycle))
        return;
    const int shown = TWK::TopGhostCar + TWK::YourGhostCar + TWK::FriendGhostCar;
    const int now = shown > 1             ? 4
                    : TWK::TopGhostCar    ? 1
                    : TWK::YourGhostCar   ? 2
                    : TWK::FriendGhostCar ? 3
                                          : 0;
    const Choice& next = choices[(now + 1) % 5];
    TWK::TopGhostCar = next.top;
    TWK::YourGhostCar = next.own;
    TWK::FriendGhostCar = next.friends;
    if (!ghostMessage)
        return;
    ghostMessage->Set(MyExtensions::Loc(next.message));
    ghostMessage->Owner().Switch(true);
    showGhostMessageUntil = Owner().InWorld().clock.Time() + 3;
}
