// What the player's driver and car look like, and the screen on which he decides it.
#pragma once
#include "engine/canvas/field.h"
#include "engine/scene/component.h"
#include "engine/stage/particles.h"

// A name as tables show it: in capitals, without what does not belong there. Empty when nothing is left of
// it.
std::string TypedName(const std::string& text);

class ProfileCustomiser : public Component {
public:
    Ref<TextField> firstNameInputField, lastNameInputField;
    Ref<Text> genderDisplay;
    Ref<Particles> paintSpray;     // in the colour that was chosen; may be absent
    bool setNPCEyeDefault = false; // the choice of eyes also holds for rivals
    bool awardAchievement = false; // for a car of one's own colours

    // For the arrows beside each choice: -1 or 1.
    void CycleGender(int direction);
    void CycleEyes(int direction);
    void CycleSkinTone(int direction);
    void CycleHairstyle(int direction);
    void CycleFacialHair(int direction);
    void CycleHairColour(int direction);
    void CycleAccessories(int direction);
    void CycleAltAccessories(int direction);
    void CycleAttire(int direction);
    void CycleHelmet(int direction);
    void CycleCarLiveryPattern(int direction);
    void CycleCarLiveryColourA(int direction);
    void CycleCarLiveryColourB(int direction);
    void RandomiseLivery();

    void SetFirstName(const std::string& text);
    void SetLastName(const std::string& text);

    // The driver's code and the names of all that was chosen, from the career's values.
    static void RefreshAppearanceCode();

    void OnEnabled() override;
    static void Describe(Type<ProfileCustomiser>& type);

private:
    void Award() const;
    void Spray(int colour) const;
    static void Step(int& choice, int direction);
    static void NameEyes();
    static void NameAttire();
    void ShowGender() const;
};

// Keeps the driver as the career says, whenever it was loaded or saved.
class PlayerLooks : public Component {
public:
    void OnCreated() override;
    static void Describe(Type<PlayerLooks>&) {}
};
