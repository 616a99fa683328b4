#include "game/presentation/hud/driver_info.h"
#include "game/career/team_data.h"
#include "game/core/text/ordinals.h"
#include "game/people/head_feeds.h"

void DriverInfo::Describe(Type<DriverInfo>& type) {
    type.field("positionTextDigit", &DriverInfo::positionTextDigit)
        .field("positionTextOrdinal", &DriverInfo::positionTextOrdinal);
    type.field("teamName", &DriverInfo::teamName).field("driverName", &DriverInfo::driverName);
    type.field("headHook", &DriverInfo::headHook);
}

void DriverInfo::SetTrackPosition(int position) {
    if (std::exchange(displayedPosition, position) == position)
        return;
    if (positionTextDigit)
        positionTextDigit->Set(std::to_string(position));
    if (positionTextOrdinal)
        positionTextOrdinal->Set(Ordinals::Get(position, "DRIVERINFO", driverGender));
}

void DriverInfo::SetTeamColours(const Colour& first, const Colour& second, const Colour& third) {
    const std::pair<const char*, const Colour&> parts[] = {
        {"UID_TeamColour_1", first}, {"UID_TeamColour_2", second}, {"UID_TeamColour_3", third}};
    for (const auto& [name, colour] : parts)
        if (const Ref<Object> part = Owner().Find(name))
            if (const Ref<Image> image = part->Get<Image>())
                image->colour = colour;
}

void DriverInfo::SetTeamName(const std::string& name) {
    if (teamName)
        teamName->Set(name);
}

void DriverInfo::SetDriverNameAndGender(const std::string& name, const std::string& gender) {
    driverGender = gender;
    if (driverName)
        driverName->Set(name);
}

void DriverInfo::SetAppearance(RacingDriver* driver) {
    if (!driver || !headHook)
        return;
    const Ref<Object> head = InstantiateAppearance(*driver, false, true, *headHook);
    if (head)
        head->Walk([&](Object& part) { part.layer = headHook->layer; });
}

void DriverInfo::SetTeam(const TeamData& team) {
    SetTeamName(team.teamName);
    SetTeamColours(team.teamCol1, team.teamCol2, team.teamCol3);
    const Ref<RacingDriver> driver = team.driver;
    if (!driver)
        return;
    SetDriverNameAndGender(driver->lastName.empty() ? driver->tla : driver->lastName, driver->gender);
    SetAppearance(driver.Get());
}
