#include "engine/input/maps.h"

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
