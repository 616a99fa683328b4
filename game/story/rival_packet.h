// What leads the player to a duel that a rival has asked for.
#pragma once
#include "engine/base/ref.h"
#include "game/core/flow/packet.h"

class WorldEvent;

struct RaceRivalPacket : Packet {
    Ref<WorldEvent> worldEvent;
    explicit RaceRivalPacket(Ref<WorldEvent> duel) : Packet("RaceRival"), worldEvent(duel) {}
};
