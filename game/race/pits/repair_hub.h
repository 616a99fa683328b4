// The wheel of repairs: what the car needs stands around the middle, and the stick, the steering or the
// pointer chooses from it.
#pragma once
#include "game/race/pits/repair_choice.h"

class RepairHub : public Component {
public:
    Ref<RacingContext> racingContext;
    List<Ref<RepairChoice>> choices; // all that there are
    Ref<RepairChoice> indicated;     // in this frame
    float radius = 180;
    List<Ref<RepairChoice>> visibleChoices, pendingChoices; // on the wheel; waiting for a place on it
    Ref<Object> enteringPitMessage;                         // until the car stands
    bool autoHighlightTopmost = false; // the topmost one is chosen, and steering turns the wheel
    bool hasUsedKeyboardSteer = false;
    std::vector<float> directions;      // of the visible ones, in half turns
    float spinAngle = 0, spinSpeed = 1; // half turns, and those a second
    float steerSpinRate = 0;

    void OnCreated() override;
    void OnEnabled() override;
    void OnStep() override;
    void OnFrame() override;
    static void Describe(Type<RepairHub>& type);

private:
    static constexpr std::size_t Places = 8;
    void AddChoices(RepairChoice::Category category, bool needsRepair);
    void OfferRepairs();
    bool Ready() const;
    void ChooseMode();
    void Spin();
    void Place();
    void FillPlaces();
    Ref<RepairChoice> Indicated() const;
    void Point();
};
