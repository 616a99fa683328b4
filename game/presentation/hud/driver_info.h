// The card of a driver: his place, his name and his team. Over cars, on the podium. What a card does not have
// is left out.
#pragma once
#include "engine/canvas/text.h"

class RacingDriver;
class TeamData;

class DriverInfo : public Component {
public:
    Ref<Text> positionTextDigit, positionTextOrdinal, teamName, driverName;
    Ref<Object> headHook; // his head hangs there
    std::string driverGender = "M";
    int displayedPosition = -1;

    void SetTrackPosition(int position);
    void SetTeamColours(const Colour& first, const Colour& second, const Colour& third);
    void SetTeamName(const std::string& name);
    void SetDriverNameAndGender(const std::string& name, const std::string& gender);
    void SetAppearance(RacingDriver* driver);
    void SetTeam(const TeamData& team); // all that it says about itself and its driver
    static void Describe(Type<DriverInfo>& type);
};
