// The screen of the body shells: one card for each that the league has, and how the two wings are set.
#pragma once
#include "engine/canvas/slider.h"
#include "game/garage/bar_readout.h"

// More wing holds better in bends and is slower on straights.
class BodyShellAdjuster : public Component {
public:
    Ref<BarReadout> handlingReadout, topSpeedReadout;
    Ref<Slider> front, rear; // what they are set to, 0 to 15

    void UpdateFrontWingSlider(int delta);
    void UpdateRearWingSlider(int delta);
    void OnEnabled() override;
    void OnFrame() override { Refresh(); }
    static void Describe(Type<BodyShellAdjuster>& type);

private:
    void SetFront(float value);
    void SetRear(float value);
    void Refresh();
};

class BodyshellDisplay : public Component {
public:
    static inline std::uint64_t masterTally = 1; // counts up whenever a shell is bought or put on
    std::uint64_t tally = 0;
    int index = 0; // 0 to 2: which of the league's shells

    void Purchase();
    void Install();
    void OnEnabled() override { RefreshOwnershipStatus(); }
    void OnFrame() override;
    static void Describe(Type<BodyshellDisplay>& type);

private:
    int Shell() const; // among those of all leagues
    void RefreshOwnershipStatus();
    void GoOnWith(std::string_view button);
};
