#include "game/race/racing_context.h"
#include "game/car/driver/car_control.h"
#include "game/car/vehicle.h"
#include "game/tweaks/twk.h"

void RacingContext::Describe(Type<RacingContext>& type) {
    type.field("playerIndex", &RacingContext::playerIndex).field("tla", &RacingContext::tla);
    type.field("vehicle", &RacingContext::vehicle).field("hudColourBright", &RacingContext::hudColourBright);
    type.field("raceCamera", &RacingContext::raceCamera).field("feedback", &RacingContext::feedback);
}

void RacingContextManager::Describe(Type<RacingContextManager>& type) {
    type.field("racingContexts", &RacingContextManager::racingContexts);
}

void RacingContext::OnCreated() {
    player = &PlayerInputWrapper::GetPlayer(playerIndex);
}

void RacingContext::OnFrame() {
    if (!vehicle || !vehicle->On())
        return;
    if (player->GetAxis("SteerDirect") != 0)
        vehicle->steering->directSteer = true;
    vehicle->engine->damage = engineWear;
    vehicle->chassis->damage = suspensionWear;
    vehicle->gearbox->damage = gearboxWear;
    vehicle->brakes->damage = brakesWear;
}

Ref<CarControl> RacingContext::Control() const {
    return vehicle ? vehicle->control : Ref<CarControl>();
}

float RacingContext::SteeringSensitivity() const {
    const float tweaks[] = {TWK::P1SteeringSensitivity, TWK::P2SteeringSensitivity,
                            TWK::P3SteeringSensitivity, TWK::P4SteeringSensitivity};
    return tweaks[std::clamp(playerIndex, 0, 3)] * 0.06666666f;
}

int RacingContext::Placement() const {
    int place = 1;
    for (const Ref<RacingContext>& other : RacingContextManager::inst->activeRacingContexts)
        place += other.Get() != this &&
                 other->vehicle->trackCounter->racePosition.y > vehicle->trackCounter->racePosition.y;
    return place;
}

void RacingContext::ConfigureFromSingleSettingAndHandicap(int setting, int hcap) {
    for (int* level :
         {&speed, &acceleration, &braking, &tyreWear, &tyreGrip, &efficiency, &aerodynamics, &gearChange})
        *level = std::clamp(setting + hcap, 0, 15);
    const float share = static_cast<float>(hcap);
    downforceHCAP = 0.05f * share;
    gripHCAP = 0.1f * share;
    wearHCAP = 1 - 0.05f * share;
}

void RacingContext::Store(Floats& buffer, std::size_t& offset) {
    for (float wear : {brakesWear, engineWear, gearboxWear, suspensionWear})
        buffer[offset++] = wear;
    for (bool flag :
         {vehicle->chassis->worn, vehicle->chassis->broken, vehicle->gearbox->worn, vehicle->gearbox->broken})
        MyExtensions::Push(buffer, offset, flag);
}

void RacingContext::Retrieve(const Floats& buffer, std::size_t& offset) {
    for (float* wear : {&brakesWear, &engineWear, &gearboxWear, &suspensionWear})
        *wear = buffer[offset++];
    for (bool* flag : {&vehicle->chassis->worn, &vehicle->chassis->broken, &vehicle->gearbox->worn,
                       &vehicle->gearbox->broken})
        *flag = MyExtensions::PullBool(buffer, offset);
}
