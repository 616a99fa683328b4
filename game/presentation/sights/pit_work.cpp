/*
 * Animates one car while its crew serves it. Follow is to be called each frame: it reads the state
 * of the work through See, then moves the jacks, the nuts and the wheels to match. A car is
 * remembered in known until its jacks are down, so it is still lowered after the caller has
 * stopped passing it. Raised holds the resting heights to which its parts return.
 */
#include "game/presentation/sights/pit_work.h"
#include "engine/stage/shape.h"
#include "game/car/vehicle.h"
#include "game/race/pits/repair_choice.h"
#include "game/race/racing_context.h"
#include <cmath>

static constexpr float JackHeight = 0.2f, JackTime = 0.25f; // units, seconds
static constexpr float LooseFrom = 0.22f,
                       FixedFrom = 0.78f; // shares of a change, between them the wheel is off

void PitWork::Begin(Object& tools) {
    for (Ref<Object>& socket : sockets) {
        Object& object = tools.AddSleeping(Name("Socket"));
        object.Switch(false);
        Shape& shape = object.Add<Shape>();
        shape.mesh = "crew/socket";
        shape.materials = {"painted"};
        object.Wake();
        socket = object;
    }
}

// A player orders each piece of work himself; a rival's crew does all at once.
void PitWork::See(Vehicle& car) {
    if (const Ref<RacingContext> player = car.racingContext) {
        // Tyres count as being changed while their repair is listed with something behind it; the
        // fill of its timer image gives the progress.
        const auto tyres = player->activeRepairs.find(static_cast<int>(RepairChoice::Category::Tyre));
        wheels = tyres != player->activeRepairs.end() && tyres->second;
        share = wheels && tyres->second->timerImage ? tyres->second->timerImage->fill : 0;
        busy = player->repairsActive > 0;
        // Fuelling is recognised by the tank holding more than it did at the last look.
        fuel = car.fuelTank->contents > contents + 0.0001f;
        contents = car.fuelTank->contents;
        return;
    }
    const float left = car.control->pitTimer;
    // The longest time seen is taken as the whole stop. With 8 seconds at first and 2 left, the
    // share is 0.75.
    length = std::max(length, left);
    share = 1 - left / std::max(length, 0.1f);
    busy = wheels = fuel = left > 0.3f;
}

void PitWork::Follow(Vehicle* car, float seconds) {
    busy = wheels = fuel = false;
    if (car && known.Get() != car) {
        // Lowers the previous car's parts before the list is replaced, or they would stay up for
        // good.
        Raise(0);
        known = car;
        length = 0;
        // Starting from the present contents keeps the fuel already in the tank from passing for
        // fuelling.
        contents = car->fuelTank->contents;
        raised.clear();
        const Ref<Object> body = car->Owner().Child("Body");
        for (const Ref<Object>& part :
             {body, Ref<Object>(car->frontWing->Owner()), Ref<Object>(car->rearWing->Owner())})
            if (part)
                raised.push_back({part, part->at.y});
    }
    if (!known)
        return;
    if (car)
        See(*car);
    const float step = seconds / JackTime;
    jacks = std::clamp(jacks + (busy ? step : -step), 0.0f, 1.0f);
    Raise(jacks);
    TurnNuts(*known, seconds);
    MoveWheels(*known);
    // Forgetting the car any sooner would leave it hanging on its jacks.
    if (!car && jacks <= 0)
        known = {};
}

void PitWork::Raise(float high) {
    // Rises fast and settles gently: halfway through, the car is already 0.15 of the 0.2 units up.
    // Adding to the resting height keeps repeated calls from piling up.
    for (const Part& part : raised)
        if (part.object)
            part.object->at.y = part.rest + JackHeight * high * (2 - high);
}

void PitWork::TurnNuts(Vehicle& car, float seconds) {
    // The guns turn at the start, to loosen, and at the end, to fasten; in between there is no
    // wheel on the hub.
    const bool turns = wheels && (share < LooseFrom || share > FixedFrom);
    spin = std::fmod(spin + 1500 * seconds, 360.0f);
    for (std::size_t i = 0; i < std::size(sockets); ++i) {
        if (!sockets[i])
            continue;
        sockets[i]->Switch(turns);
        if (!turns)
            continue;
        const Pose hub = WorldPose(*car.wheels[i]->wholeModel->Parent()->Parent());
        const float side = i < 2 ? 1.0f : -1.0f; // the right ones come first
        SetWorldPose(*sockets[i], {hub.position + car.pose.Right() * (side * 0.5f),
                                   car.pose.rotation * Rotation({spin, side > 0 ? 0.0f : 180.0f, 0})});
    }
}

// To him who waits beside it, and the new one back from there.
void PitWork::MoveWheels(Vehicle& car) {
    const float middle = 0.5f * (LooseFrom + FixedFrom), half = FixedFrom - middle;
    // Away climbs from 0 at a share of 0.22 to 1 at 0.5 and falls back to 0 at 0.78. Its first
    // half pulls the wheel straight off the hub, its second carries it over: at 0.36 off is 1 and
    // over still 0.
    const float away = wheels ? std::clamp(1 - std::abs(share - middle) / half, 0.0f, 1.0f) : 0,
                off = std::min(2 * away, 1.0f), over = std::clamp(2 * away - 1, 0.0f, 1.0f);
    for (std::size_t i = 0; i < car.wheels.size(); ++i) {
        const Ref<Object> model =
            car.wheels[i]->wholeModel ? car.wheels[i]->wholeModel->Parent() : Ref<Object>();
        if (!model)
            continue;
        const float side = i < 2 ? 1.0f : -1.0f, along = i % 2 ? 1.0f : -1.0f;
        const Pose hub = WorldPose(*model->Parent());
        const Vec3 way(side * (0.55f * off + 0.35f * over), 0.8f * over, along * 1.04f * over);
        // The way is laid out along the car's axes and converted to the hub's own, whichever way
        // that is turned. Setting 0 when nothing is away puts the wheel back even if the work
        // breaks off midway.
        model->at = away > 0 ? hub.ToLocal(hub.position + car.pose.rotation * way) : Vec3(0);
    }
}
