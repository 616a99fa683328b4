// What a rival thinks of the player, as a face over his car: he grins when he gets past, sulks when he is
// passed, and mocks whoever sits behind him for too long. One for each rival and player.
#pragma once
#include "engine/scene/component.h"
#include "game/presentation/in_race_feedback.h"
#include <span>

class EmojiGenerator : public Component {
public:
    // Where the player is, seen from the rival.
    enum class RivalState { FarAhead, Ahead, JustAhead, Overlapped, JustBehind, Behind, FarBehind };
    static RivalState StateOf(float lead); // grains by which the player is ahead

    Ref<RacingContext> racingContext; // the player
    Ref<Vehicle> vehicle;             // the rival

    // The worse the rival thinks of the player, the likelier, and the redder.
    static int Chance(int usual, float relationship);
    static Colour Tint(float relationship); // white for who is no rival

    void OnFrame() override;
    static void Describe(Type<EmojiGenerator>& type);

private:
    struct Reaction;
    static const Reaction failed, failedNemesis, passed, passedWhileOff, overtaken, defended, taunt;
    enum class Duel { None, PlayerAhead, RivalAttacks, PlayerBehind, PlayerAttacks };

    void Follow(RivalState state);
    void EndAttack(RivalState state);
    void EndDefence(RivalState state);
    void React(const Reaction& reaction);
    float Relationship() const;
    bool Crashed() const;
    float Now() const;

    Duel duel = Duel::None;
    float tauntTime = 0;
};
