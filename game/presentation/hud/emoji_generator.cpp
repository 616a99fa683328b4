#include "game/presentation/hud/emoji_generator.h"
#include "engine/scene/world.h"
#include "game/car/vehicle.h"
#include "game/core/flow/pausable.h"
#include "game/race/racing_context.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/race.h"

using Emote = InRaceFeedback::Emote;
using enum InRaceFeedback::Emote;

struct EmojiGenerator::Reaction {
    int chance;  // percent, of a rival who has nothing against the player
    bool counts; // as a tussle
    std::vector<Emote> faces;
};

const EmojiGenerator::Reaction EmojiGenerator::failedNemesis{60, true, {DeadSad, Strain, Squint, No}},
    EmojiGenerator::failed{60, true, {Hmph, Sad, Grief, Well}},
    EmojiGenerator::passedWhileOff{80, true, {LOL, TongueSquint, CheekyGrin, GrinTongue}},
    EmojiGenerator::passed{60, true, {Smile, Happy, Wink, SmugKiss, WinkKiss, SquintKiss}},
    EmojiGenerator::overtaken{
        60, true, {UhOh, Squint, Sad, DeadSad, No, Ooh, Woah, Dead, Yikes, Blank, Exclamation}},
    EmojiGenerator::defended{
        50, true, {Smug, TonguePull, SmugLick, LickLips, SmugKiss, WinkKiss, SquintKiss}},
    EmojiGenerator::taunt{30, false, {Smug, TonguePull, SmugLick, LickLips}};

void EmojiGenerator::Describe(Type<EmojiGenerator>& type) {
    type.field("racingContext", &EmojiGenerator::racingContext).field("vehicle", &EmojiGenerator::vehicle);
}

EmojiGenerator::RivalState EmojiGenerator::StateOf(float lead) {
    constexpr float from[] = {16, 8, 2, -2, -6, -16}; // each state reaches down to its number
    int state = 0;
    while (state < 6 && lead < from[state])
        ++state;
    return static_cast<RivalState>(state);
}

int EmojiGenerator::Chance(int usual, float relationship) {
    return relationship < 0 ? usual - static_cast<int>(relationship * 8) : usual;
}

Colour EmojiGenerator::Tint(float relationship) {
    return relationship < -2   ? InRaceFeedback::emojiColourNemesis
           : relationship < -1 ? InRaceFeedback::emojiColourHostile
           : relationship < 0  ? InRaceFeedback::emojiColourAngry
                               : Colour();
}

float EmojiGenerator::Now() const {
    return static_cast<float>(Owner().InWorld().clock.Time());
}

float EmojiGenerator::Relationship() const {
    const Ref<TeamData> team = vehicle->control->team, own = racingContext->teamData;
    const Ref<RacingDriver> rival = team ? team->driver : Ref<RacingDriver>();
    return rival ? rival->GetCurrentRaceRelationship(own ? own->driver.Get() : nullptr) : 0;
}

bool EmojiGenerator::Crashed() const {
    return vehicle->pose.Up().y < 0.5f;
}

void EmojiGenerator::React(const Reaction& reaction) {
    Random& dice = Owner().InWorld().dice;
    if (reaction.counts)
        ++vehicle->raceRecord->jockeyCount;
    const float relationship = Relationship();
    if (!racingContext->feedback || vehicle->ghost ||
        Chance(reaction.chance, relationship) < dice.Whole(0, 100))
        return;
    const auto face = static_cast<std::size_t>(dice.Whole(0, static_cast<int>(reaction.faces.size())));
    racingContext->feedback->ShowEmote(reaction.faces[face], vehicle->Owner(), {0, 1, 0}, Tint(relationship));
}

// What was going on when the game was paused is forgotten.
void EmojiGenerator::OnFrame() {
    if (GamePaused(*this)) {
        duel = Duel::None;
        return;
    }
    if (!vehicle || !racingContext || !racingContext->vehicle || TWK::RaceState != "Racing")
        return;
    Follow(StateOf(racingContext->vehicle->trackCounter->racePosition.y -
                   vehicle->trackCounter->racePosition.y));
}

void EmojiGenerator::Follow(RivalState state) {
    const bool beside = state == RivalState::Overlapped, behind = state > RivalState::Overlapped;
    switch (duel) {
    case Duel::None:
        duel = behind ? Duel::PlayerBehind : Duel::PlayerAhead;
        return;
    case Duel::PlayerAhead:
        if (beside)
            TWK::CheeringFactor = 1;
        duel = beside ? Duel::RivalAttacks : behind ? Duel::PlayerBehind : duel;
        return;
    case Duel::PlayerBehind:
        if (beside) {
            TWK::CheeringFactor = 0.5f;
            tauntTime = Now() + Owner().InWorld().dice.Between(4, 7);
        }
        duel = beside ? Duel::PlayerAttacks : behind ? duel : Duel::PlayerAhead;
        return;
    case Duel::RivalAttacks:
        return EndAttack(state);
    case Duel::PlayerAttacks:
        return EndDefence(state);
    }
}

// The rival came alongside from behind: he gets past, or he does not.
void EmojiGenerator::EndAttack(RivalState state) {
    if (state == RivalState::Overlapped)
        return;
    const bool success = state > RivalState::Overlapped;
    duel = success ? Duel::PlayerBehind : Duel::PlayerAhead;
    if (success)
        TWK::CheeringFactor = 1;
    if (!success || Crashed())
        return React(Relationship() < -2 ? failedNemesis : failed);
    React(racingContext->vehicle->wheelsOnTrack < 3 ? passedWhileOff : passed);
}

// The player came alongside from behind.
void EmojiGenerator::EndDefence(RivalState state) {
    if (state < RivalState::Overlapped) {
        TWK::CheeringFactor = 3;
        duel = Duel::PlayerAhead;
        React(overtaken);
    } else if (state > RivalState::JustBehind) {
        TWK::CheeringFactor = 1;
        duel = Duel::PlayerBehind;
        React(Crashed() ? overtaken : defended);
    } else if (state == RivalState::JustBehind && Now() > tauntTime) {
        tauntTime = Now() + Owner().InWorld().dice.Between(8, 16);
        React(Crashed() ? overtaken : taunt);
    }
}
