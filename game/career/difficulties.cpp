#include "game/career/difficulties.h"

void Difficulties::Level::Describe(Type<Level>& type) {
    type.field("name", &Level::name).field("back", &Level::back).field("front", &Level::front);
}

void Difficulties::Describe(Type<Difficulties>& type) {
    type.field("levels", &Difficulties::levels);
}

const Difficulties::Level& Difficulties::Named(std::string_view name) {
    const List<Level>& levels = inst->levels;
    const auto found = std::ranges::find(levels, name, &Level::name);
    return found == levels.end() ? levels.back() : *found;
}
