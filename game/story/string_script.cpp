#include "game/story/string_script.h"
#include "engine/base/log.h"
#include "engine/scene/texts.h"
#include "engine/scene/world.h"
#include "game/career/all_rivals.h"
#include "game/core/data/records.h"
#include "game/story/script_commands.h"

// A long line ends without a call in a call in a call.
ScriptCommand::~ScriptCommand() {
    while (next)
        next = std::move(next->next);
}

void StringScript::Describe(Type<StringScript>& type) {
    type.field("resource", &StringScript::resource);
}

void StringScript::OnCreated() {
    Context::Box("AllRivals", std::make_shared<AllRivals>());
    inst = this;
    if (const std::optional<std::string> text =
            Owner().InWorld().Use<Texts>().Read("StringScripts/" + resource))
        dict = Read(*text);
    else
        Log(Level::Error, "There is no script " + resource);
}

std::map<std::string, ScriptGroup, std::less<>>
StringScript::Read(std::string_view text, const std::function<void(std::string_view)>& complain) {
    std::map<std::string, ScriptGroup, std::less<>> dict;
    for (const std::string_view line : Fields(text, '\n')) {
        const std::vector<std::string_view> columns = Fields(line, '\t');
        if (columns.size() < 2)
            continue;
        std::unique_ptr<ScriptCommand> first;
        std::unique_ptr<ScriptCommand>* last = &first;
        for (const std::string_view column : std::span(columns).subspan(1)) {
            *last = MakeScriptCommand(column);
            if (*last)
                last = &(*last)->next;
            else if (complain && !column.empty())
                complain(column);
        }
        dict[std::string(columns[0])].entries.push_back(std::move(first));
    }
    return dict;
}

namespace {
const ScriptGroup* Find(std::string_view key) {
    const auto& dict = StringScript::inst->dict;
    const auto found = dict.find(key);
    return found == dict.end() ? nullptr : &found->second;
}

} // namespace

bool ScriptCommand::PrepAll() {
    bool all = true;
    for (ScriptCommand* command = this; command; command = command->next.get())
        all &= command->Prep();
    return all;
}

void ScriptCommand::ExecuteAll() {
    for (ScriptCommand* command = this; command; command = command->next.get())
        command->Execute();
}

int StringScript::Prep(std::string_view key, int nullOutcome) {
    const ScriptGroup* group = Find(key.substr(0, key.find('{')));
    if (!group)
        return nullOutcome;
    ScriptCommand::percentChanceLeft = 100;
    for (std::size_t alt = 0; alt < group->entries.size(); ++alt)
        if (const auto& first = group->entries[alt]; !first || first->PrepAll())
            return static_cast<int>(alt);
    return -1;
}

void StringScript::Execute(std::string_view key, int alt) {
    Log(Level::Information, "Executing StringScript: " + std::string(key) + " " + std::to_string(alt));
    const ScriptGroup* group = Find(key);
    if (!group || alt < 0 || alt >= static_cast<int>(group->entries.size()))
        return;
    if (const auto& first = group->entries[static_cast<std::size_t>(alt)])
        first->ExecuteAll();
}

int StringScript::PrepAndExecute(std::string_view key) {
    const int alt = Prep(key, -1);
    if (alt >= 0)
        Execute(key, alt);
    return alt;
}
