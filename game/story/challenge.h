// A rival who admires the player, or can't stand him, wants to race him alone.
#pragma once
#include "game/story/droplet.h"

class RacingDriver;
class WorldEvent_GP;
class WorldEvent_HeadToHead;

class CheckRivalryDroplet : public CooldownDroplet {
public:
    Ref<Object> callScreen;
    int unlockAllInTier = -1; // a lower league whose drivers can all be challenged from now on
    Ref<RacingDriver> caller;
    Ref<WorldEvent_GP> location;
    Ref<WorldEvent_HeadToHead> headToHead; // the duel at the same place

    static bool
    ChallengeAdmiring(const RacingDriver& driver);            // the tempers that challenge whom they like ...
    static bool ChallengeNemesis(const RacingDriver& driver); // ... and whom they don't
    bool CooledDown() override;
    Routine Execute() override;
    static void Describe(Type<CheckRivalryDroplet>& type);

private:
    bool Take(const Ref<WorldEvent_GP>& event, bool whoeverItIs);
    bool FindInLeague();
    bool FindInLowerLeague();
    void Unlock();
};
