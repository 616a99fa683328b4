// The start values of the tweaks, from a text that designers write.
#pragma once
#include "game/core/data/tweaks.h"
#include <optional>

// On the object of the tweak store or below it.
class DefaultTweaks : public Component {
public:
    static constexpr const char* File = "tweaks/Default";
    std::string tweakFile = File;

    // All lines, or those for tweaks of one kind of save.
    void ApplyDefaults(std::optional<Tweak::SaveType> only = {});
    // For the content check: each line names a tweak and has a value of its kind.
    static void Check(World& world, const Types::Complain& complain);
    void OnCreated() override;
    static void Describe(Type<DefaultTweaks>& type);
};
