#include "game/core/data/default_tweaks.h"
#include "engine/base/log.h"
#include "engine/scene/search.h"
#include "engine/scene/texts.h"
#include "engine/scene/world.h"
#include "game/core/data/records.h"

namespace {
using Setter = void (Tweaks::*)(const std::string&);
constexpr std::pair<std::string_view, Setter> Setters[] = {
    {"String:(", &Tweaks::SetString},
    {"Int:(", &Tweaks::SetInt},
    {"Delimited:(", &Tweaks::SetIntDelimited},
    {"Float:(", &Tweaks::SetFloat},
};

std::string_view WithoutComment(std::string_view line) {
    line = line.substr(0, line.find("//"));
    line.remove_prefix(std::min(line.find_first_not_of(" \t\r"), line.size()));
    return line.substr(0, line.find_last_not_of(" \t\r") + 1);
}

bool Wanted(std::string_view keyvalue, std::optional<Tweak::SaveType> only) {
    const Tweak* tweak = TWK::Get().Find(keyvalue.substr(0, keyvalue.find('|')));
    return !only || (tweak && tweak->saveType == *only);
}
} // namespace

void DefaultTweaks::ApplyDefaults(std::optional<Tweak::SaveType> only) {
    // A later scene brings a copy of its own; it must not reset what is being played.
    const Ref<Tweaks> store = InParents<Tweaks>(Owner());
    if (!store || store.Get() != Tweaks::inst.Get())
        return;
    const std::optional<std::string> text = Owner().InWorld().Use<Texts>().Read(tweakFile);
    if (!text)
        Log(Level::Error, "There are no start values for the tweaks: " + tweakFile);
    for (std::string_view line : Fields(text ? std::string_view(*text) : "", '\n')) {
        line = WithoutComment(line);
        for (const auto& [start, setter] : Setters)
            if (line.starts_with(start)) {
                const std::string keyvalue(line.substr(start.size(), line.size() - start.size() - 1));
                if (Wanted(keyvalue, only))
                    (*store.*setter)(keyvalue);
            }
    }
}

void DefaultTweaks::OnCreated() {
    ApplyDefaults();
    Switch(false);
}

void DefaultTweaks::Describe(Type<DefaultTweaks>& type) {
    type.field("tweakFile", &DefaultTweaks::tweakFile);
}
