// After five more trophies two of the staff offer what they have learned, and the player takes one.
#pragma once
#include "game/career/staff_character.h"
#include "game/screens/scene_screen.h"

namespace Perks {
class Perk;
}

class Screen_AllTrophiesDilemma : public SceneScreen {
public:
    Ref<Object> accessories; // there with the canvas
    int outcome = -1;        // 1 or 2 once the player has chosen
    Ref<StaffCharacter> staff1, staff2;
    Ref<Perks::Perk> perk1, perk2;

    void Enter() override;
    bool Offers() override { return static_cast<bool>(perk1); }
    void ChooseOutcome(int which) { outcome = which; }
    static void Describe(Type<Screen_AllTrophiesDilemma>& type);

private:
    List<Ref<Perks::Perk>> FindOffer();
    void PreferNewTypes(List<Ref<Perks::Perk>>& offer);
    void MarkChoice();
    Routine Choose();
};
