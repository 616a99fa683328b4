// What a script can say. Each is written with what it needs in parentheses:
//
//     CostScaled(200)                takes money, in a dearer league more. Cannot be met without it
//     Cost(Tier.SeasonProgress,50)   the same, of an amount that the career answers, times a factor
//     AwardScaled(200)               brings money
//     Set(Caller.RelMod,Say.1)       sets what the first query asks for to what the second one answers
//     Set(Tier.BonusRefuel,Say.1)    ... for the next race: game/career/tier_values.cpp has the names
//     Chance(30)                     met in so many of a hundred cases; the lines of one key share the hundred
//     SetString(TeamName,Home)       sets a tweak, also one that there was not before; SetInt, SetFloat
//     RandomRivals(Rival,OtherRival) puts other teams' drivers into these boxes
//     ChangeRep(Fair,1)   Tweet(...)   Jingle(...)   for what the game does not have yet
#pragma once
#include "game/story/string_script.h"

// Null for a text that is no command.
std::unique_ptr<ScriptCommand> MakeScriptCommand(std::string_view text);

// How much of something a reputation of some kind brings.
struct ReputationModulator {
    std::string type;
    Vec2 inputRange{0}, outputRange{0};
    float Apply(float input) const;
    static void Describe(Type<ReputationModulator>& type);
};

// What the public thinks of the player. Nobody changes it yet.
class ControversyTracker : public Component {
public:
    float playerReputation = 0;
    List<ReputationModulator> reputationModulators;
    static inline std::map<std::string, ReputationModulator, std::less<>> modulatorDict; // by type

    static void ChangeRep(const std::string& /*type*/, float /*amount*/) {}
    void OnCreated() override;
    static void Describe(Type<ControversyTracker>& type);
};

class SC_CostBuxScaled : public ScriptCommand {
public:
    int value = 0;
    bool Prep() override;
    void Execute() override;
    void Parse(std::string_view text) override;
};

class SC_Cost : public ScriptCommand {
public:
    ContextQuery context{""};
    float amt = 0;
    std::string tweak = "Cost";
    bool Prep() override;
    void Execute() override;
    void Parse(std::string_view text) override;

private:
    int Amount() const;
};

class SC_AwardBuxScaled : public ScriptCommand {
public:
    int value = 0;
    bool Prep() override;
    void Execute() override;
    void Parse(std::string_view text) override;
};

class SC_Set : public ScriptCommand {
public:
    ContextQuery context{""}, value{""};
    void Execute() override { context.Set(value.AsString()); }
    void Parse(std::string_view text) override;
};

class SC_SetTweak : public ScriptCommand {
public:
    std::string name, value;
    void Parse(std::string_view text) override;
};
class SC_SetString : public SC_SetTweak {
public:
    void Execute() override;
};
class SC_SetInt : public SC_SetTweak {
public:
    void Execute() override;
};
class SC_SetFloat : public SC_SetTweak {
public:
    void Execute() override;
};

class SC_RandomRivals : public ScriptCommand {
public:
    std::vector<std::string> boxes;
    void Execute() override;
    void Parse(std::string_view text) override;
};

class SC_Chance : public ScriptCommand {
public:
    float percent = 0;
    bool Prep() override;
    void Parse(std::string_view text) override;
};

class SC_ChangeRep : public ScriptCommand {
public:
    std::string type;
    float value = 0;
    void Execute() override { ControversyTracker::ChangeRep(type, value); }
    void Parse(std::string_view text) override;
};

class SC_Tweet : public ScriptCommand {
public:
    std::string context, tweet, expression;
    float percent = 0;
    void Parse(std::string_view text) override;
};

class SC_Jingle : public ScriptCommand {
public:
    std::string context, id, title;
    int amt = 0;
    void Parse(std::string_view text) override;
};
