// What buttons, screens, races and stories tell the current step of the game.
#pragma once
#include "engine/base/fault.h"
#include <string>

struct Packet {
    std::string name;

    Packet() = default;
    explicit Packet(std::string name) : name(std::move(name)) {}
    virtual ~Packet() = default;

    static const Packet nullPack; // what a step gets that is resumed without a message

    // A packet of a more special kind, or null: if (const auto* rival = pack.As<RaceRivalPacket>()) ...
    template <class P> const P* As() const { return dynamic_cast<const P*>(this); }
};

struct ParamPacket : Packet {
    List<std::string> parms;
    using Packet::Packet;
};
