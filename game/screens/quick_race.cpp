#include "game/screens/quick_race.h"
#include "engine/scene/world.h"
#include "game/core/flow/pump.h"
#include "game/core/text/loc.h"
#include "game/core/tools/collections.h"
#include "game/core/tools/search.h"
#include "game/events/library.h"
#include "game/events/track_data.h"
#include "game/screens/minimap.h"
#include "game/screens/race_card.h"
#include "game/tweaks/race.h"
#include <span>

void QuickRaceConfig::Describe(Type<QuickRaceConfig>& type) {
    using Self = QuickRaceConfig;
    type.field("cards", &Self::cards).field("cardTemplate", &Self::cardTemplate);
    type.field("tier", &Self::tier).field("difficulty", &Self::difficulty);
    type.field("weather", &Self::weather).field("laps", &Self::laps);
    type.operation("NextTier", &Self::NextTier).operation("PrevTier", &Self::PrevTier);
    type.operation("NextDiff", &Self::NextDiff).operation("PrevDiff", &Self::PrevDiff);
    type.operation("NextWeather", &Self::NextWeather).operation("PrevWeather", &Self::PrevWeather);
    type.operation("NextLaps", &Self::NextLaps).operation("PrevLaps", &Self::PrevLaps);
}

// ---- the circuits ----

namespace {
List<Ref<WorldEvent>> GrandsPrixOf(const std::string& league) {
    List<Ref<WorldEvent>> races;
    if (const Ref<WorldEventsLibrary> library = WorldEventsLibrary::Inst)
        if (const auto keys = library->gpEventsPerTier.find(league); keys != library->gpEventsPerTier.end())
            for (const std::string& key : keys->second)
                races.push_back(WorldEventsLibrary::GetWorldEvent(key));
    return races;
}
} // namespace

Ref<WorldEvent> QuickRaceConfig::Chosen() const {
    for (const Ref<WorldEvent>& race : GrandsPrixOf(TWK::QR_Tier))
        if (race->trackName == TWK::ActiveTrack)
            return race;
    return {};
}

void QuickRaceConfig::Rebuild() {
    MyExtensions::DestroyChildren(*cards);
    const List<Ref<WorldEvent>> races = GrandsPrixOf(TWK::QR_Tier);
    if (!Chosen() && !races.empty())
        TWK::ActiveTrack = races.front()->trackName;
    for (const Ref<WorldEvent>& race : races) {
        const Ref<TrackData> track = TrackDataLibrary::Find(race->trackName);
        Object& card = Owner().InWorld().Copy(*cardTemplate, *cards, [&](Object& copy) {
            copy.SetName(Name(race->trackName));
            copy.Switch(true);
        });
        card.Get<RaceCard>()->title->Set(track ? CircuitAlone(*track) : race->trackName);
        const Ref<UIMinimapHelper> map = card.Get<UIMinimapHelper>();
        map->ShowMinimapTrack(race->trackName);
        map->SetAltVisible(race->trackName.find(" Alt") != std::string::npos);
    }
    Refresh();
}

void QuickRaceConfig::Refresh() {
    for (const Ref<RaceCard>& card : cards->GetAll<RaceCard>(Among::All))
        card->Show(card->Owner().GetName().Text() == TWK::ActiveTrack ? RaceCard::State::Selected
                                                                      : RaceCard::State::Unselected);
    tier->Set(TWK::QR_Tier);
    difficulty->Set(MyExtensions::Loc(TWK::QR_Diff));
    weather->Set(MyExtensions::Loc(TWK::QR_Weather));
    laps->Set(std::to_string(TWK::QR_Laps));
}

// ---- the rules ----

namespace {
constexpr const char* Tiers[] = {"F5", "F4", "F3", "F2", "F1"};
constexpr const char* Difficulties[] = {"[TRIVIAL]", "[EASY]", "[MEDIUM]", "[HARD]", "[INSANE]"};
constexpr const char* Skies[] = {"[QR_WEATHER_SUN]", "[QR_WEATHER_RAIN]", "[QR_WEATHER_RANDOM]"};

// Round and round. A value that is not among them stays.
void Turn(std::string& value, std::span<const char* const> values, int by) {
    const auto now = std::ranges::find(values, value);
    if (now != values.end())
        value = values[static_cast<std::size_t>(MyExtensions::PosMod(
            static_cast<int>(now - values.begin()) + by, static_cast<int>(values.size())))];
}
} // namespace

// The place stays where it is: leagues drive its long or its short circuit.
void QuickRaceConfig::StepTier(int by) {
    const Ref<WorldEvent> before = Chosen();
    Turn(TWK::QR_Tier, Tiers, by);
    for (const Ref<WorldEvent>& race : GrandsPrixOf(TWK::QR_Tier))
        if (before && race->countryId == before->countryId)
            TWK::ActiveTrack = race->trackName;
    Rebuild();
}

void QuickRaceConfig::NextDiff() {
    Turn(TWK::QR_Diff, Difficulties, 1);
    Refresh();
}

void QuickRaceConfig::PrevDiff() {
    Turn(TWK::QR_Diff, Difficulties, -1);
    Refresh();
}

void QuickRaceConfig::NextWeather() {
    Turn(TWK::QR_Weather, Skies, 1);
    Refresh();
}

void QuickRaceConfig::PrevWeather() {
    Turn(TWK::QR_Weather, Skies, -1);
    Refresh();
}

void QuickRaceConfig::NextLaps() {
    TWK::QR_Laps = TWK::QR_Laps >= 10 ? 2 : TWK::QR_Laps + 1;
    Refresh();
}

void QuickRaceConfig::PrevLaps() {
    TWK::QR_Laps = TWK::QR_Laps <= 2 ? 10 : TWK::QR_Laps - 1;
    Refresh();
}
