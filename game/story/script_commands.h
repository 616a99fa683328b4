// What a script can say. Each is written with what it needs in parentheses:
//
//     CostScaled(200)                takes money, in a dearer league more. Cannot be met without it
//     Cost(Tier.SeasonProgress,50)   the same, of an amount that the career answers, times a factor
//     AwardScaled(200)               brings money
//     Set(Caller.RelMod,Say.1)       sets what the first query asks for to what the second one answers
//     Set(Tier.BonusRefuel,Say.1)    ... for the next race: game/career/tier_values.cpp has the names
//     Chance(30)                     met in so many of a hundred cases; the lines of one key share the hundred
//     ChangeRep(Fair,1)   Tweet(...)   Jingle(...)   for what the game does not have yet
#pragma once
#include "game/story/string_script.h"

// Null for a text that is no command.
std::unique_ptr<ScriptCommand> MakeScriptCommand(std::string_view text);

// What the public thinks of the player. Nobody keeps it yet.
struct ControversyTracker {
    static void ChangeRep(const std::string& /*type*/, float /*amount*/) {}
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
