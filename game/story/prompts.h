// Calls that a script writes: their texts, prices and effects.
#pragma once
#include "game/story/droplet.h"

// Calls that explain something to a new player, each once a career.
class OnboardingDroplet : public CooldownDroplet {
public:
    enum class Prompt { None, Sponsors };

    Prompt toShow = Prompt::None;
    std::string expired = std::string(20, 'N'); // by prompt: 'Y' once it was shown

    bool Available(int prompt) const;
    void TickOff(int prompt);
    bool CooledDown() override;
    Routine Execute() override;
    void SaveCareer() override;
    void LoadCareer() override;
    static void Describe(Type<OnboardingDroplet>& type) { type.base<CooldownDroplet>(); }
};
