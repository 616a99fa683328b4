// Makes the tweaks that CATALOGUE lists known to whoever includes it: `TWK::Bux` is the value itself,
// `TWK::_Bux` the tweak that holds it, for who wants to hand it on or to have its text. Each subject has a header
// that includes this, so that a new tweak concerns only who reads that subject.
#include "game/core/data/registry.h"

class RaceData;
class TeamData;

#define TWEAK(kind, name, saved, shown)                                                                      \
    extern kind##Tweak _##name;                                                                              \
    inline constexpr auto& name = _##name.value;
#define OBJECT_TWEAK(type, name)                                                                             \
    extern ClassTweak<::type> _##name;                                                                       \
    inline constexpr auto& name = _##name.value;
namespace TWK {
#include CATALOGUE
}
#undef TWEAK
#undef OBJECT_TWEAK
#undef CATALOGUE
