#include "game/story/script_commands.h"
#include "engine/base/number.h"
#include "engine/scene/world.h"
#include "game/career/economy.h"
#include "game/career/race_data.h"
#include "game/core/data/records.h"
#include "game/core/data/tweaks.h"
#include "game/core/tools/chance.h"
#include "game/tweaks/career.h"
#include "game/tweaks/driver.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/twk.h"
#include <cmath>

namespace {
// What stands between the parentheses, parted by commas. Never fewer than `least`: those missing are empty.
std::vector<std::string_view> Arguments(std::string_view text, std::size_t least) {
    if (text.starts_with('('))
        text.remove_prefix(1);
    if (text.ends_with(')'))
        text.remove_suffix(1);
    std::vector<std::string_view> arguments = Fields(text, ',');
    if (arguments.size() < least)
        arguments.resize(least);
    return arguments;
}

int Whole(std::string_view text) {
    return ParseInt(text).value_or(0);
}

// Digits and a point: anything else is 0.
float Decimal(std::string_view text) {
    return text.find_first_not_of("0123456789.") == text.npos ? ParseFloat(text).value_or(0) : 0;
}

// The number of a command that takes nothing else.
int Only(std::string_view text) {
    return text.size() > 2 ? Whole(text.substr(1, text.size() - 2)) : 0;
}

bool CanPay(int cost) {
    TWK::Cost = cost;
    return TWK::Bux >= cost;
}

// A negative cost brings money.
void Pay(int cost) {
    const int before = TWK::Bux;
    TWK::Bux = std::max(0, before - cost);
    if (cost < 0)
        TWK::TotalBuxEarned += TWK::Bux - before;
}

int Scaled(int value) {
    return Economy::ScaleBuxValue(static_cast<float>(value), TWK::LeagueNumber);
}
} // namespace

// ---- money ----

bool SC_CostBuxScaled::Prep() {
    return CanPay(Scaled(value));
}
void SC_CostBuxScaled::Execute() {
    Pay(Scaled(value));
}
void SC_CostBuxScaled::Parse(std::string_view text) {
    value = Only(text);
}

// A round sum of 100 at least.
int SC_Cost::Amount() const {
    const float exact = amt * static_cast<float>(context.AsInt());
    const int round = std::max(100, 50 * Truncated(std::min(std::fabs(exact), 1e9f) / 50));
    return exact < 0 ? -round : round;
}
bool SC_Cost::Prep() {
    return CanPay(Amount());
}
void SC_Cost::Execute() {
    Pay(Amount());
}
void SC_Cost::Parse(std::string_view text) {
    const auto arguments = Arguments(text, 2);
    context = ContextQuery(arguments[0]);
    amt = Decimal(arguments[1]);
}

bool SC_AwardBuxScaled::Prep() {
    TWK::Award = Scaled(value);
    return true;
}
void SC_AwardBuxScaled::Execute() {
    TWK::Bux += Scaled(value);
    TWK::TotalBuxEarned += Scaled(value);
}
void SC_AwardBuxScaled::Parse(std::string_view text) {
    value = Only(text);
}

// ---- the rest ----

void SC_Set::Parse(std::string_view text) {
    const auto arguments = Arguments(text, 2);
    context = ContextQuery(arguments[0]);
    value = ContextQuery(arguments[1]);
}

void SC_SetTweak::Parse(std::string_view text) {
    const auto arguments = Arguments(text, 2);
    name = arguments[0];
    value = arguments[1];
}
void SC_SetString::Execute() {
    Tweaks::SetString(name, value);
}
void SC_SetInt::Execute() {
    Tweaks::SetInt(name, Whole(value));
}
void SC_SetFloat::Execute() {
    Tweaks::SetFloat(name, ParseFloat(value).value_or(0));
}

void SC_RandomRivals::Parse(std::string_view text) {
    for (const std::string_view box : Arguments(text, 0))
        boxes.emplace_back(box);
}
void SC_RandomRivals::Execute() {
    List<Ref<TeamData>> teams = TWK::RaceData->teamsInRace;
    Shuffle(teams, StringScript::inst->Owner().InWorld().FrameSeed(), 20);
    std::erase_if(teams, [](const Ref<TeamData>& team) { return team->teamName == TWK::TeamName; });
    for (std::size_t i = 0; i < std::min(boxes.size(), teams.size()); ++i)
        Context::Box(boxes[i], Provider(teams[i]->driver));
}

bool SC_Chance::Prep() {
    const float before = percentChanceLeft;
    percentChanceLeft -= percent;
    return StringScript::inst->Owner().InWorld().random.Between(0, before) <= percent;
}
void SC_Chance::Parse(std::string_view text) {
    percent = Decimal(Arguments(text, 1)[0]);
}

float ReputationModulator::Apply(float input) const {
    const float width = inputRange.y - inputRange.x;
    return Mix(outputRange.x, outputRange.y,
               width == 0 ? 0 : std::clamp((input - inputRange.x) / width, 0.0f, 1.0f));
}

void ReputationModulator::Describe(Type<ReputationModulator>& type) {
    type.field("type", &ReputationModulator::type).field("inputRange", &ReputationModulator::inputRange);
    type.field("outputRange", &ReputationModulator::outputRange);
}

void ControversyTracker::Describe(Type<ControversyTracker>& type) {
    type.field("playerReputation", &ControversyTracker::playerReputation);
    type.field("reputationModulators", &ControversyTracker::reputationModulators);
}

void ControversyTracker::OnCreated() {
    for (const ReputationModulator& modulator : reputationModulators)
        modulatorDict[modulator.type] = modulator;
}

void SC_ChangeRep::Parse(std::string_view text) {
    const auto arguments = Arguments(text, 2);
    type = arguments[0];
    value = ParseFloat(arguments[1]).value_or(0);
}

void SC_Tweet::Parse(std::string_view text) {
    const auto arguments = Arguments(text, 4);
    context = arguments[0];
    tweet = "[TWEET_" + std::string(arguments[1]) + "]";
    expression = arguments[2];
    percent = Decimal(arguments[3]);
}

void SC_Jingle::Parse(std::string_view text) {
    const auto arguments = Arguments(text, 4);
    context = arguments[0];
    id = arguments[1];
    title = arguments[2];
    amt = Whole(arguments[3]);
}

// ---- by name ----

namespace {
template <class Command> std::unique_ptr<ScriptCommand> Make() {
    return std::make_unique<Command>();
}

struct Named {
    std::string_view name;
    std::unique_ptr<ScriptCommand> (*make)();
};
constexpr Named Commands[] = { // the longer one of two that begin alike comes first
    {"CostScaled", Make<SC_CostBuxScaled>},
    {"Cost", Make<SC_Cost>},
    {"AwardScaled", Make<SC_AwardBuxScaled>},
    {"SetString", Make<SC_SetString>},
    {"SetInt", Make<SC_SetInt>},
    {"SetFloat", Make<SC_SetFloat>},
    {"Set", Make<SC_Set>},
    {"RandomRivals", Make<SC_RandomRivals>},
    {"Chance", Make<SC_Chance>},
    {"ChangeRep", Make<SC_ChangeRep>},
    {"Tweet", Make<SC_Tweet>},
    {"Jingle", Make<SC_Jingle>}};
} // namespace

std::unique_ptr<ScriptCommand> MakeScriptCommand(std::string_view text) {
    for (const Named& known : Commands)
        if (text.starts_with(known.name)) {
            auto command = known.make();
            command->Parse(text.substr(known.name.size()));
            return command;
        }
    return nullptr;
}
