#include "game/story/droplet.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/scene/search.h"
#include "game/core/data/career.h"
#include "game/core/data/context.h"
#include "game/core/tools/chance.h"
#include "game/tweaks/career.h"

std::span<const Word> Words(DropletCooldown::Type) {
    using enum DropletCooldown::Type;
    static constexpr Word words[] = {
        {"Races", int(Races)}, {"Checks", int(Checks)}, {"RealTime", int(RealTime)}, {"GPs", int(GPs)}};
    return words;
}

std::span<const Word> Words(CooldownDroplet::ForceMode) {
    static constexpr Word words[] = {{"None", 0}, {"Pass", 1}, {"Fail", 2}};
    return words;
}

void DropletCooldown::Describe(::Type<DropletCooldown>& type) {
    type.field("name", &DropletCooldown::name).field("type", &DropletCooldown::type);
    type.field("value", &DropletCooldown::value);
}

void Droplet::Describe(Type<Droplet>& type) {
    type.field("passStreams", &Droplet::passStreams).field("failStreams", &Droplet::failStreams);
    type.field("cooldowns", &Droplet::cooldowns);
    type.field("activeCooldownType", &Droplet::activeCooldownType);
    type.field("activeCooldown", &Droplet::activeCooldown);
}

void CooldownDroplet::Describe(Type<CooldownDroplet>& type) {
    type.base<Droplet>().field("debugForce", &CooldownDroplet::debugForce);
}

namespace {
using Cooldown = Droplet::Cooldown;
constexpr int Longest = 1'000'000; // of whatever it counts: never again

// What a cooldown of this kind counts, as it will be after the next race.
int Upcoming(Cooldown type) {
    if (type == Cooldown::Races)
        return TWK::CareerRaces + 1;
    if (type == Cooldown::GPs)
        return ContextQuery("Tier.SeasonProgress").AsInt() + 1;
    return 0;
}
} // namespace

void Droplet::OnCreated() {
    originalActiveCooldownType = activeCooldownType;
    originalActiveCooldown = activeCooldown;
}

Random& Droplet::Chance() const {
    return Owner().InWorld().random;
}

// ---- cooldowns ----

void Droplet::TriggerCooldown(int index, int amount) {
    const DropletCooldown& cooldown = cooldowns[static_cast<std::size_t>(index)];
    if (amount < 0)
        amount = Chance().Whole(Truncated(cooldown.value.x), Truncated(cooldown.value.y) + 1);
    amount = std::min(amount, Longest);
    activeCooldownType = cooldown.type;
    activeCooldown = amount + Upcoming(cooldown.type);
    if (cooldown.type == Cooldown::RealTime)
        activeCooldown = amount + static_cast<int>(MyExtensions::ThisMinute());
    if (cooldown.type != Cooldown::Checks && activeCooldown == NotStarted)
        ++activeCooldown; // a long career gets there
}

void Droplet::TriggerCooldown(std::string_view name, int amount) {
    for (std::size_t i = 0; i < cooldowns.size(); ++i)
        if (cooldowns[i].name == name)
            TriggerCooldown(static_cast<int>(i), amount);
}

void Droplet::TriggerCooldown(const std::string& droplet, Cooldown type, int amount) {
    const int end = amount + Upcoming(type);
    CareerData::SaveInt(droplet + TWK::League + "_ACT", static_cast<int>(type));
    CareerData::SaveInt(droplet + TWK::League + "_AC", end);
    Log(Level::Information, "Triggering droplet cooldown remotely: " + droplet + "=" + std::to_string(end) +
                                " (" + std::to_string(amount) + ")");
}

void Droplet::TriggerCooldownMidWaterfall(World& world, std::string_view droplet, Cooldown type, int amount) {
    const int end = amount + Upcoming(type);
    Log(Level::Information, "Triggering droplet cooldown remotely during waterfall: " + std::string(droplet) +
                                "=" + std::to_string(end) + " (" + std::to_string(amount) + ")");
    for (const Ref<Droplet>& live : FindAll<Droplet>(world))
        if (live->Owner().GetName().Text() == droplet) {
            live->activeCooldownType = type;
            live->activeCooldown = end;
            return;
        }
}

bool Droplet::CooledDown() {
    if (activeCooldown == NotStarted)
        TriggerCooldown();
    switch (activeCooldownType) {
    case Cooldown::Races:
    case Cooldown::GPs:
        return Upcoming(activeCooldownType) >= activeCooldown;
    case Cooldown::RealTime:
        return MyExtensions::ThisMinute() >= activeCooldown;
    case Cooldown::Checks:
        return activeCooldown <= 0 || activeCooldown-- <= 0;
    }
    return true; // a save may hold anything
}

// ---- runs ----

Routine Droplet::CheckStream(bool pass) {
    const List<Ref<Droplet>>& stream = pass ? passStreams : failStreams;
    for (std::size_t i = 0; i < stream.size(); ++i)
        co_await stream[i]->Check();
}

Routine CooldownDroplet::Check() {
    const bool cooledDown = CooledDown(); // also when it is forced: visits are counted
    const bool pass = debugForce == ForceMode::None ? cooledDown : debugForce == ForceMode::Pass;
    if (pass)
        co_await Execute();
    co_await CheckStream(pass);
}

Routine CooldownDroplet::Execute() {
    TriggerCooldown();
    co_return;
}

// ---- saving ----

std::string Droplet::SaveName() const {
    return Owner().GetName().Text() + TWK::League;
}

void Droplet::SaveCareer() {
    CareerData::SaveInt(SaveName() + "_ACT", static_cast<int>(activeCooldownType));
    CareerData::SaveInt(SaveName() + "_AC", activeCooldown);
    for (const List<Ref<Droplet>>* stream : {&passStreams, &failStreams})
        for (const Ref<Droplet>& next : *stream)
            next->SaveCareer();
}

void Droplet::LoadCareer() {
    activeCooldownType = static_cast<Cooldown>(
        CareerData::LoadInt(SaveName() + "_ACT", static_cast<int>(originalActiveCooldownType)));
    activeCooldown = CareerData::LoadInt(SaveName() + "_AC", originalActiveCooldown);
    for (const List<Ref<Droplet>>* stream : {&passStreams, &failStreams})
        for (const Ref<Droplet>& next : *stream)
            next->LoadCareer();
}
