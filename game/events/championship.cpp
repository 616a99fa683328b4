// A series that authors have put together for friends.
#include "game/core/text/locale.h"
#include "game/events/multiplayer_event.h"

WorldEvent_Championship::WorldEvent_Championship() {
    cardName = "Race_Event_Cup";
}

void WorldEvent_Championship::Describe(Type<WorldEvent_Championship>& type) {
    using Self = WorldEvent_Championship;
    type.base<WorldEvent_Multiplayer>();
    type.field("reverse", &Self::reverse).field("shortTrack", &Self::shortTrack);
    type.field("trackSequence", &Self::trackSequence).field("champID", &Self::champID);
    type.field("champTitle", &Self::champTitle).field("champHeadline", &Self::champHeadline);
    type.field("champDesc", &Self::champDesc).field("accumulateDamage", &Self::accumulateDamage);
    type.field("arcadePhysics", &Self::arcadePhysics).field("offTrackHandling", &Self::offTrackHandling);
    type.field("trophyMesh", &Self::trophyMesh).field("blurb", &Self::blurb);
    type.field("champsToUnlock", &Self::champsToUnlock);
}

void WorldEvent_Championship::OnCreated() {
    championshipLength = static_cast<int>(trackSequence.size());
    if (trackName.empty() && !trackSequence.empty())
        trackName = trackSequence[0];
}

std::string WorldEvent_Championship::AIString() const {
    const int strength = aICars < 1.5f ? 1 : aICars < 2.5f ? 2 : aICars < 3.5f ? 3 : 4;
    return Locale::Get("[MP_AI_" + std::to_string(strength) + "]");
}

Value WorldEvent_Championship::Contextualise(std::string_view key) {
    if (key == "Title")
        return Locale::Get("[CUP_TITLE]");
    if (key == "HasWeather")
        return weather != WeatherChoice::Sun ? 1 : 0;
    if (key == "WonChamp")
        return GoalIsComplete("WonChamp") ? 1 : 0;
    if (key == "AIString")
        return AIString();
    if (key == "Reverse")
        return reverse;
    if (key == "ShortTrack")
        return shortTrack;
    if (key == "AccumulateDamage")
        return accumulateDamage;
    if (key == "ArcadePhysics")
        return arcadePhysics;
    if (key == "OffTrackHandling")
        return offTrackHandling;
    return WorldEvent_Multiplayer::Contextualise(key);
}
