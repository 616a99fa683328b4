// What an interview brings: somebody calls who has heard it. Also what the papers write about the last race.
//
// Stories leave word for each other in tweaks. Who writes which value:
//
//     value                      who writes it                                     what becomes of it
//     InterviewFallout           questions.cpp; "CAUGHT_MATCHFIXING" by shady.cpp  a call, here
//     PhoneCallFallout           hiring.cpp, staff_moods.cpp, shady.cpp            the pit wall tells it
//     ShadyOutcome               shady.cpp, after the race the finances            shady.cpp pays
//     RivalPrankFallout          pranks.cpp                                        a call, there too
//     RequestFalloutPerk         staff_requests.cpp                                a call on the way to the hub
//     SeasonOutcome              the end of a season                               a call, in advice.cpp
//     ComponentToFail            staff_requests.cpp                                breaks in the race
//     ForceFailure, SwapLeader   season_news.cpp                                   bad luck on the grid
#pragma once
#include "game/core/data/context.h"
#include "game/story/droplet.h"
#include "game/tweaks/garage.h"

class BaseCharacter;

// Answers for the caller while he is on the phone, with the face that goes with what he says.
class InterviewFalloutDroplet : public CooldownDroplet, public IContext {
public:
    Ref<Object> callScreen;
    // Percent: that the one calls who is pleased.
    int placateRivalGoodCallChance = 50, angerRivalGoodCallChance = 50, compareRivalGoodCallChance = 50;

    std::string fallout;    // what is handled
    std::string body;       // the key of what he says; empty: nobody calls
    std::string buttonText; // and of the answer
    Ref<BaseCharacter> caller;
    std::string expression; // empty: his own
    float relMod = 0;       // what it changes between him and the player
    std::string opt1Sound, opt2Sound = "PhoneHangUpBad";

    bool CooledDown() override;
    Routine Execute() override;
    std::string HappyOrNeutral();
    std::string AngryOrNeutral();

    std::string UID() const override;
    Value Contextualise(std::string_view key) override;
    void ContextSet(std::string_view key, const Value& value) override;
    std::string ListProperties() override { return {}; }
    static void Describe(Type<InterviewFalloutDroplet>& type);

private:
    enum class Face { Own, Angry, HappyOrNeutral, AngryOrNeutral };
    void Say(const Ref<BaseCharacter>& who, Face face, float change, std::string key);
    void Rival(int driverId, Face face, float change, const std::string& key);
    void KindWord(const std::string& rivalSays, const std::string& managerSays);
    void UnkindWord(const std::string& rivalSays);
    void Compared();
    void CaughtMatchFixing();
    bool StaffPicked(); // whether it could be asked about: its post may be empty by now
    bool ChooseCall();
    bool happyOrNeutral = false, angryOrNeutral = false;
};

// Prepares a comment for the panel that shows TWK::NewsString.
class PressReactionDroplet : public CooldownDroplet {
public:
    bool CooledDown() override;
    static void Describe(Type<PressReactionDroplet>& type) { type.base<CooldownDroplet>(); }
};
