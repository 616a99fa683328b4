// Suits in the colours of the teams: one picture with a row for each driver.
#include "engine/stage/texture.h"
#include "game/career/cast_list.h"
#include "game/career/team_data.h"

void CastList::PrepDriverSuits() {
    constexpr int Width = 16, Height = 64, Shade = 4; // pixels; of one colour
    static const Name Main("_MainTex");
    const auto palette = std::make_shared<Texture>(Width, Height);
    palette->smooth = palette->blurs = false;
    const auto grey = [](float level) { return Colour{level / 255, level / 255, level / 255, 1}; };
    for (int row = 0; row < std::min(static_cast<int>(drivers.size()), Height); ++row) {
        RacingDriver& driver = *drivers[static_cast<std::size_t>(row)];
        if (row == PlayerId)
            continue;
        const auto suit = std::make_shared<Material>();
        suit->Set(Main, palette);
        suit->SetOffset(Main, {0, (static_cast<float>(row) + 0.5f) / Height});
        suit->SetScale(Main, {1, 0});
        driver.suitMaterial = suit;
        if (!driver.teamData)
            continue;
        const TeamData& team = *driver.teamData;
        const Colour colours[] = {team.teamCol1, team.teamCol2, team.teamCol3};
        for (int x = 0; x < 3 * Shade; ++x)
            palette->Set(x, row, colours[x / Shade]);
        const Colour trims[] = {grey(255), grey(198), grey(144), grey(24)};
        for (int x = 0; x < Shade; ++x)
            palette->Set(3 * Shade + x, row, trims[x]);
    }
    palette->Changed();
    LoadCustomDriverData();
}
