#include "game/core/data/default_tweaks.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "engine/scene/search.h"
#include "engine/scene/texts.h"
#include "engine/scene/world.h"
#include "game/core/data/records.h"
#include "game/tweaks/twk.h"
#include <cmath>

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

// ---- the content check ----

namespace {
std::string WhatIsWrong(std::string_view line) {
    const auto kind =
        std::ranges::find_if(Setters, [line](auto& one) { return line.starts_with(one.first); });
    if (kind == std::end(Setters) || !line.ends_with(')'))
        return "this is no start value";
    line.remove_prefix(kind->first.size());
    line.remove_suffix(1);
    const std::size_t bar = line.find('|');
    const std::string_view name = line.substr(0, bar), value = bar == line.npos ? "" : line.substr(bar + 1);
    if (!TWK::Get().Find(name))
        return "there is no tweak " + std::string(name);
    const std::optional<float> number = ParseFloat(value);
    const bool right = kind->first == "String:("  ? bar != line.npos
                       : kind->first == "Float:(" ? number && std::isfinite(*number)
                                                  : ParseInt(value).has_value();
    return right ? "" : "this is no value for " + std::string(name);
}
} // namespace

void DefaultTweaks::Check(World& world, const Types::Complain& complain) {
    const std::optional<std::string> text = world.Use<Texts>().Read(File);
    if (!text)
        return complain("there are no start values: " + std::string(File) + ".txt");
    int number = 0;
    for (std::string_view line : Fields(*text, '\n')) {
        ++number;
        line = WithoutComment(line);
        if (const std::string wrong = line.empty() ? "" : WhatIsWrong(line); !wrong.empty())
            complain(std::string(File) + ".txt:" + std::to_string(number) + ": " + wrong);
    }
}

void DefaultTweaks::OnCreated() {
    ApplyDefaults();
    Switch(false);
}

void DefaultTweaks::Describe(Type<DefaultTweaks>& type) {
    type.field("tweakFile", &DefaultTweaks::tweakFile);
}
