#include "engine/input/maps.h"
#include "engine/base/text.h"
#include "engine/input/input.h"

void ActionNote::Describe(Type<ActionNote>& type) {
    type.field("name", &ActionNote::name).field("what", &ActionNote::what);
    type.field("longPress", &ActionNote::longPress).field("rise", &ActionNote::rise);
}

void Binding::Describe(Type<Binding>& type) {
    type.field("on", &Binding::on).field("action", &Binding::action);
    type.field("value", &Binding::value).field("name", &Binding::name);
}

void InputActions::Describe(Type<InputActions>& type) {
    type.field("action", &InputActions::action);
}

void InputMap::Describe(Type<InputMap>& type) {
    type.field("device", &InputMap::device).field("players", &InputMap::players);
    type.field("category", &InputMap::category).field("layout", &InputMap::layout);
    type.field("active", &InputMap::active).field("spare", &InputMap::spare);
    type.field("bind", &InputMap::bind);
}

static std::string WhatIsWrong(const InputMap& map) {
    for (const int player : map.players)
        if (player < 0 || player > Input::System)
            return "there is no player " + std::to_string(player);
    for (const Binding& binding : map.bind)
        if (!Parts::Names(map.device, binding.on))
            return map.device + " has no part " + Quoted(binding.on);
    return "";
}

void AddInputTypes(Types& types) {
    types.add<InputActions, InputMap>();
    types.check<InputMap>([](const InputMap& map) { return WhatIsWrong(map); });
}
