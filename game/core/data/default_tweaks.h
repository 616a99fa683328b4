// The start values of the tweaks, from a text that designers write.
#pragma once
#include "game/core/data/tweaks.h"
#include <optional>

// On the object of the tweak store or below it.
class DefaultTweaks : public Component {
public:
    std::string tweakFile = "tweaks/Default";

    // All lines, or those for tweaks of one kind of save.
    void ApplyDefaults(std::optional<Tweak::SaveType> only = {});
    void OnCreated() override;
    static void Describe(Type<DefaultTweaks>& type);
};
