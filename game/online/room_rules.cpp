#include "game/online/room_rules.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "game/core/text/loc.h"
#include "game/core/text/locale.h"
#include "game/tweaks/rivals.h"

namespace {
struct RuleKind {
    const char *call, *sentence;
    Tweak* tweak;
    float scale, start, most; // scale: of the tweak; that of the range counts grains, players metres
};
const RuleKind kinds[] = {
    {"_SetInfiniteCatchup", "", &TWK::_InfiniteCatchup, 1, 1, 1},
    {"_SetLeaderBoostFrac", "[ONLINE_SET_LEADER]", &TWK::_LeaderBoostRefillFrac, 1, 0.5f, 1},
    {"_SetCatchupBoostFrac", "[ONLINE_SET_BEHIND]", &TWK::_BackMarkerBoost, 100, 1, 1},
    {"_SetRubberRange", "[ONLINE_SET_RANGE]", &TWK::_RubberBandRange, 300.0f / 830, 830, 30'000},
    {"_SetRubberStrength", "[ONLINE_SET_STRENGTH]", &TWK::_RubberBandStrength, 1, 1, 10}};
static_assert(std::size(kinds) == RoomRules::Count);
} // namespace

RoomRules::RoomRules() {
    for (const RuleKind& kind : kinds)
        before.emplace_back(kind.tweak, kind.tweak->AsSaveString());
    Reset();
}

RoomRules::~RoomRules() {
    for (const auto& [tweak, value] : before)
        tweak->Set(value);
}

void RoomRules::Reset() {
    for (int rule = 0; rule < Count; ++rule)
        values[rule] = kinds[rule].start;
    Apply();
}

std::string RoomRules::Text(Rule rule) const {
    return NumberText(values[rule]);
}

std::string RoomRules::Sentence(Rule rule) const {
    if (rule == InfiniteCatchup)
        return Locale::Get(values[rule] == 1 ? "[ONLINE_SET_INFINITE]" : "[ONLINE_SET_LIMITED]");
    return Locale::Get(MyExtensions::WithParams(kinds[rule].sentence, Text(rule)));
}

void RoomRules::Ask(OnlineRoom& room, Rule rule, float value) {
    room.Call(kinds[rule].call, NumberText(std::clamp(value, 0.0f, kinds[rule].most)));
}

void RoomRules::TellAll(OnlineRoom& room) const {
    for (int rule = 0; rule < Count; ++rule)
        Ask(room, static_cast<Rule>(rule), values[rule]);
}

// Values from elsewhere stay within what a race can bear.
std::optional<RoomRules::Rule> RoomRules::Hear(const std::string& call, const std::string& value) {
    const auto* const kind = std::ranges::find(kinds, call, &RuleKind::call);
    const auto number = ParseFloat(value);
    if (kind == std::end(kinds) || !number || !(*number >= 0 && *number <= kind->most))
        return {};
    const auto rule = static_cast<Rule>(kind - kinds);
    Log(Level::Information, call + " " + NumberText(*number));
    if (std::exchange(values[rule], *number) == *number)
        return {};
    return rule;
}

void RoomRules::Apply() const {
    for (int rule = 0; rule < Count; ++rule)
        kinds[rule].tweak->Set(NumberText(values[rule] * kinds[rule].scale));
}
