#include "game/presentation/hud/car_blip.h"
#include "engine/animation/animator.h"
#include "engine/canvas/canvas.h"
#include "engine/routine/waits.h"
#include "game/car/environment.h"
#include "game/car/route/waypoint.h"
#include "game/car/vehicle.h"
#include "game/career/race_data.h"
#include "game/core/flow/ready.h"
#include "game/events/world_event.h"
#include "game/race/checkpoint.h"
#include "game/race/kinds/checkpoint_race.h"
#include "game/race/position_tracker.h"
#include "game/race/racing_context.h"
#include "game/tweaks/career.h"
#include "game/tweaks/race.h"
#include "game/tweaks/screens.h"
#include <cmath>

namespace {
constexpr double PulseTime = 5; // seconds

// By how much a part of a canvas is turned on the screen, degrees.
float TurnOnCanvas(Object& part) {
    float turn = 0;
    for (Ref<Object> at = part; at && !at->Get<Canvas>(); at = at->Parent())
        turn += at->turn.z;
    return turn;
}

bool Targeted(const Vehicle& car) {
    const auto grid = TWK::RaceData;
    const auto target = static_cast<std::size_t>(TWK::ShadyTarget);
    return TWK::ShadyOutcome == "FIXPODIUM" && grid && target < grid->teamsInRace.size() &&
           car.control->team == grid->teamsInRace[target];
}
} // namespace

void CarBlip::Describe(Type<CarBlip>& type) {
    type.order(60); // after the places of the cars
    type.field("racingContext", &CarBlip::racingContext).field("mapSize", &CarBlip::mapSize);
    type.field("carIconTemplate", &CarBlip::carIconTemplate)
        .field("thisPlayerCarIconTemplate", &CarBlip::thisPlayerCarIconTemplate)
        .field("playerCarIconTemplate", &CarBlip::playerCarIconTemplate)
        .field("targetCarIconTemplate", &CarBlip::targetCarIconTemplate);
    type.field("startFinishLine", &CarBlip::startFinishLine).field("pitEntry", &CarBlip::pitEntry);
    type.field("nextCheckpoint", &CarBlip::nextCheckpoint);
    type.field("playerSprites", &CarBlip::playerSprites);
    type.field("inFrontSprite", &CarBlip::inFrontSprite).field("behindSprite", &CarBlip::behindSprite);
    type.field("aiInFrontColour", &CarBlip::aiInFrontColour)
        .field("aiBehindColour", &CarBlip::aiBehindColour);
}

void CarBlip::OnCreated() {
    if (racingContext)
        racingContext->carBlip = this;
    const auto event = WorldEvent::Current();
    if (event && event->raceType == "Multiplayer")
        mapSize *= TWK::MultiplayerMapSize;
    if (event && event->raceType == "Checkpoint") { // nobody is a rival there
        aiInFrontColour = aiBehindColour;
        inFrontSprite = behindSprite;
    }
}

void CarBlip::OnEnabled() {
    StartRoutine(PlaceMarkers());
}

Vec2 CarBlip::OnMap(Vec3 place) const {
    const MRC::Environment& track = *MRC::Environment::inst;
    return Vec2(place.x - track.trackMiddle.x, place.z - track.trackMiddle.z) *
           (mapSize * track.invTrackScale);
}

// ---- what stands still ----

Routine CarBlip::PlaceMarkers() {
    auto built = [] { return Waypoint::track != nullptr && MRC::Environment::inst; };
    co_await Until(built);
    co_await ReadySteady::WaitForIt("R_MapReady");
    co_await NextFrame(); // the map has turned by then
    PutMarkers();
}

void CarBlip::PutMarkers() {
    const Circuit& track = *Waypoint::track;
    if (startFinishLine) {
        const Vec3 ahead = track.deltas[0];
        startFinishLine->position = OnMap(track.points[0]);
        startFinishLine->Owner().turn.z = glm::degrees(std::atan2(ahead.z, ahead.x));
    }
    const auto entry = static_cast<std::size_t>(std::max(Waypoint::slowStartGrain - 1, 0));
    if (!pitEntry || !Waypoint::pit || entry >= Waypoint::pit->points.size())
        return;
    pitEntry->position = OnMap(Waypoint::pit->points[entry]);
    pitEntry->Owner().turn.z = -TurnOnCanvas(Owner());
}

void CarBlip::ShowCheckpoint() {
    const Ref<Checkpoint> gate = RaceType_Checkpoint::GetActiveCheckpoint();
    nextCheckpoint->Owner().Switch(static_cast<bool>(gate));
    if (!gate)
        return;
    const int grain = Waypoint::track->Grain(static_cast<float>(gate->trackPos));
    nextCheckpoint->position = OnMap(Waypoint::track->points[static_cast<std::size_t>(grain)]);
    nextCheckpoint->Owner().turn.z = -TurnOnCanvas(Owner());
}

// ---- the cars ----

void CarBlip::OnFrame() {
    static const bool& mapReady = ReadySteady::State("R_MapReady");
    const auto tracker = PositionTracker::inst;
    if (!mapReady || !tracker || !Waypoint::track || !racingContext || !racingContext->vehicle)
        return;
    if (icons.size() != tracker->carsOnTrack.size())
        CreateBlips();
    const float own = racingContext->vehicle->trackCounter->racePosition.y;
    for (Icon& icon : icons)
        if (icon.car && icon.rect)
            PlaceIcon(icon, own);
    if (pitEntry)
        pitEntry->Owner().Switch(TWK::PittingEnabled == 1);
    if (nextCheckpoint)
        ShowCheckpoint();
}

void CarBlip::PlaceIcon(Icon& icon, float own) {
    const Vehicle& car = *icon.car;
    icon.rect->alpha = car.hidden ? 0 : 1;
    icon.rect->position = OnMap(car.pose.position);
    if (car.racingContext == racingContext) { // an arrow that drives
        const Vec3 ahead = car.pose.Forward();
        icon.object->turn.z = glm::degrees(std::atan2(-ahead.x, ahead.z));
    }
    if (!icon.rival || !icon.image)
        return;
    const bool inFront = car.trackCounter->racePosition.y > own;
    if (std::exchange(icon.inFront, inFront) == inFront)
        return;
    icon.image->colour = inFront ? aiInFrontColour : aiBehindColour;
    if (const std::string& sprite = inFront ? inFrontSprite : behindSprite; !sprite.empty())
        icon.image->sprite = sprite;
    if (inFront)
        icon.object->MoveTo(Owner()); // over those behind
    Order();
}

Ref<Object> CarBlip::TemplateFor(const Vehicle& car) const {
    if (car.racingContext)
        return car.racingContext == racingContext ? thisPlayerCarIconTemplate : playerCarIconTemplate;
    return Targeted(car) && targetCarIconTemplate ? targetCarIconTemplate : carIconTemplate;
}

// Players lie over rivals, and the own car over them all.
void CarBlip::CreateBlips() {
    for (const Icon& icon : icons)
        if (icon.object)
            icon.object->Discard();
    icons.clear();
    targetIcon = {};
    World& world = Owner().InWorld();
    for (const Ref<Vehicle>& car : PositionTracker::inst->carsOnTrack) {
        Icon& icon = icons.emplace_back();
        icon.car = car;
        const Ref<Object> from = TemplateFor(*car);
        if (!from)
            continue;
        Object& object = world.Copy(*from, Owner());
        icon.object = object;
        icon.rect = object.Get<Rect>();
        icon.image = object.Get<Image>();
        icon.rival = !car->racingContext && from == carIconTemplate;
        icon.inFront = false;
        object.turn.z = -TurnOnCanvas(Owner());
        if (icon.image)
            Dress(*icon.image, *car, icon.rival);
        if (!car->racingContext && !icon.rival)
            targetIcon = object;
    }
    Order();
}

// Players are told apart by their shapes, too.
void CarBlip::Dress(Image& image, const Vehicle& car, bool rival) const {
    if (rival)
        image.colour = aiBehindColour;
    if (!car.racingContext)
        return;
    image.colour = car.racingContext->hudColourBright;
    const auto number = static_cast<std::size_t>(car.racingContext->playerIndex);
    if (car.racingContext != racingContext && number < playerSprites.size())
        image.sprite = playerSprites[number];
}

void CarBlip::Order() {
    for (const bool own : {false, true})
        for (const Icon& icon : icons)
            if (icon.object && icon.car->racingContext && (icon.car->racingContext == racingContext) == own)
                icon.object->MoveTo(Owner());
    if (targetIcon)
        targetIcon->MoveTo(Owner());
}

void CarBlip::HighlightVehicle(const Vehicle* car) {
    StopRoutine(pulse);
    Calm();
    const auto icon =
        std::ranges::find_if(icons, [car](const Icon& one) { return car && one.car.Get() == car; });
    if (icon == icons.end() || !icon->object)
        return;
    animatingIcon = icon->object->Get<Animator>();
    if (animatingIcon)
        animatingIcon->SetFlag("BlipPulse", true);
    pulse = StartRoutine(CalmLater());
}

void CarBlip::Calm() {
    if (animatingIcon)
        animatingIcon->SetFlag("BlipPulse", false);
    animatingIcon = {};
}

Routine CarBlip::CalmLater() {
    co_await Seconds(PulseTime);
    Calm();
}
