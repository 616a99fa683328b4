// What texts do. A script lists keys of texts with commands behind them, parted by tabs:
//
//     [SPONSOR_CALL_OPT1]    CostScaled(200)    Set(Caller.RelMod,0.5)
//     [SPONSOR_CALL]         Chance(30)
//     [SPONSOR_CALL]         Chance(70)
//
// A key may have several lines. The first one whose commands can all be met just now is the one that counts;
// the text of the same number goes with it.
#pragma once
#include "game/core/data/context.h"
#include <map>
#include <memory>

class ScriptCommand {
public:
    std::unique_ptr<ScriptCommand> next;         // of the same line
    static inline float percentChanceLeft = 100; // for the lines that are still to come

    virtual ~ScriptCommand();
    virtual bool Prep() { return true; } // whether it can be met. Texts may show what it prepares
    virtual void Execute() {}
    virtual void Parse(std::string_view) {}

    // This one and all behind it. All are asked, so that costs are worked out and chances used up also after one
    // that cannot be met.
    bool PrepAll();
    void ExecuteAll();
};

struct ScriptGroup {
    std::vector<std::unique_ptr<ScriptCommand>>
        entries; // the first command of each line; none in an empty one
};

class StringScript : public Component {
public:
    static inline Ref<StringScript> inst;

    std::string resource; // content/StringScripts/....txt
    std::map<std::string, ScriptGroup, std::less<>> dict;

    // The number of the line that counts, from 0; -1 when none can be met. A key may have parameters.
    static int Prep(std::string_view key, int nullOutcome); // the latter for a key without a script
    static void Execute(std::string_view key, int alt);
    static int PrepAndExecute(std::string_view key);

    // `complain` hears of commands that do not exist.
    static std::map<std::string, ScriptGroup, std::less<>>
    Read(std::string_view text, const std::function<void(std::string_view)>& complain = {});
    void OnCreated() override;
    static void Describe(Type<StringScript>& type);
};
