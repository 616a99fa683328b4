#include "game/presentation/sound/listener.h"
#include "game/presentation/sound/hullabaloo.h"
#include <limits>

void Hullabalistener::Describe(Type<Hullabalistener>& type) {
    type.field("camera", &Hullabalistener::camera).field("priority", &Hullabalistener::priority);
    type.field("player", &Hullabalistener::player);
}

void Hullabalistener::OnFrame() {
    if (!camera || camera->Running())
        Hullabaloo::Listen(*this);
}

void Hullabaloo::Listen(Hullabalistener& listener) {
    if (inst)
        inst->sceneListeners.push_back(listener);
}

// One player hears from where he is. Several share the loudspeakers: then only distances count.
void Hullabaloo::ChooseListeners() {
    for (Ref<Hullabalistener>& each : playerListeners)
        each = nullptr;
    Ref<Hullabalistener> chosen;
    int players = 0;
    for (const Ref<Hullabalistener>& listener : sceneListeners) {
        if (!listener || listener->player < 0 || listener->player >= maxPlayerCount)
            continue;
        Ref<Hullabalistener>& place = playerListeners[listener->player];
        if (place && listener->priority <= place->priority)
            continue;
        players += !place;
        place = chosen = listener;
    }
    sceneListeners.clear();
    if (!chosen)
        return;
    const bool several = players > 1;
    if (several != multiListenerMode || (!several && chosen != lastChosenListener))
        SwapListeners();
    multiListenerMode = several;
    multiListenerLocations.clear();
    for (const Ref<Hullabalistener>& each : playerListeners)
        if (each && (several || each == chosen))
            multiListenerLocations.push_back(Vec3(each->Owner().Matrix()[3]));
    if (!several)
        lastChosenListener = chosen;
    if (liveListener)
        liveListener->place = glm::inverse(liveListener->Owner().Matrix()) *
                              (several ? glm::mat4(1) : chosen->Owner().Matrix());
}

// Who jumps to another place is always a fresh ear, so that no jump is heard as speed.
void Hullabaloo::SwapListeners() {
    std::swap(liveListener, altListener);
    if (liveListener)
        liveListener->Switch(true);
    if (altListener)
        altListener->Switch(false);
}

float Hullabaloo::SquaredDistanceToListener(Vec3 position) {
    if (!multiListenerMode && inst && inst->liveListener) {
        const Vec3 way = position - Vec3(inst->liveListener->Matrix()[3]);
        return glm::dot(way, way);
    }
    return SquaredDistanceToLocations(position);
}

float Hullabaloo::SquaredDistanceToLocations(Vec3 position) {
    float nearest = std::numeric_limits<float>::max();
    for (const Vec3& place : multiListenerLocations) {
        const Vec3 way = position - place;
        nearest = std::min(nearest, glm::dot(way, way));
    }
    return nearest;
}

float Hullabaloo::ApparentDistance(Vec3 position) {
    return std::sqrt(SquaredDistanceToLocations(position));
}
