#include "game/tweaks/twk.h"
#include "game/core/data/context.h"
#include "game/tweaks/career.h"

constexpr bool Plain = false, Grouped = true;

// None of them needs work at the start of the program, so nobody can meet one before it is ready.
#define TWEAK(kind, name, saved, shown) constinit kind##Tweak _##name{Tweak::SaveType::saved, shown};
#define OBJECT_TWEAK(type, name) constinit ClassTweak<::type> _##name;
namespace TWK {
#include "game/tweaks/all.inc"
}
#undef TWEAK
#undef OBJECT_TWEAK

namespace {
struct Row {
    const char* name;
    Tweak* tweak;
};

#define TWEAK(kind, name, saved, shown) {#name, &TWK::_##name},
#define OBJECT_TWEAK(type, name) {#name, &TWK::_##name},
constexpr Row Rows[] = {
#include "game/tweaks/all.inc"
};

TweakRegistry Register() {
    TweakRegistry registry;
    for (const Row& row : Rows)
        registry.Add(row.name, *row.tweak);
    return registry;
}
} // namespace

TweakRegistry& TWK::Get() {
    static TweakRegistry registry = Register();
    return registry;
}

// ---- views ----

// "F5" as long as no career is there.
TWK::LeagueDigit::operator int() const {
    return League.size() < 2 ? 5 : League[1] - '0';
}

const TWK::LeagueDigit& TWK::LeagueDigit::operator=(int number) const {
    League = {'F', static_cast<char>('0' + number)};
    return *this;
}

namespace {
ContextBox& Upgrades() {
    static ContextBox& box = ContextBox::Get("Upgrades");
    return box;
}
} // namespace

TWK::StatPrice::operator int() const {
    return Upgrades().Item(property).ToInt();
}

const TWK::StatLevel& TWK::StatLevel::operator=(int level) const {
    Upgrades().Item(property, level);
    return *this;
}
