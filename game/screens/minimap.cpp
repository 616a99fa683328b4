#include "game/screens/minimap.h"
#include "engine/scene/world.h"
#include "engine/stage/stage.h"
#include "game/events/track_data.h"
#include "game/tweaks/race.h"

void UIMinimapHelper::Describe(Type<UIMinimapHelper>& type) {
    using Self = UIMinimapHelper;
    type.field("minimap", &Self::minimap).field("flag", &Self::flag);
    type.field("sight", &Self::sight);
    type.field("mapFull", &Self::mapFull).field("mapAlt", &Self::mapAlt);
    type.field("current", &Self::current);
}

void UIMinimapHelper::OnEnabled() {
    if (current)
        ShowMinimapTrack(TWK::ActiveTrack);
}

void UIMinimapHelper::SetAltVisible(bool visible) {
    if (mapFull)
        mapFull->Switch(!visible);
    if (mapAlt)
        mapAlt->Switch(visible);
}

void UIMinimapHelper::Show(Picture& picture, const std::string& name) {
    if (picture.picture == name)
        return;
    picture.picture = name;
    picture.texture = Owner().InWorld().Use<Stage>().FindTexture(name);
}

// Both layouts lie in the same landscape: "minimap/valdor mirror alt" in "sight/valdor mirror".
void UIMinimapHelper::ShowMinimapTrack(std::string_view name) {
    constexpr std::string_view map = "minimap/", shortOne = " alt";
    const Ref<TrackData> track = TrackDataLibrary::Find(name);
    minimap->Owner().Switch(static_cast<bool>(track));
    if (sight)
        sight->Owner().Switch(static_cast<bool>(track));
    if (!track)
        return;
    Show(*minimap, track->trackImage);
    std::string place = track->trackImage.substr(std::min(map.size(), track->trackImage.size()));
    if (place.ends_with(shortOne))
        place.resize(place.size() - shortOne.size());
    if (sight)
        Show(*sight, "sight/" + place);
}

void UIMinimapHelper::ShowMinimapFlag(std::string_view sprite) {
    flag->Owner().Switch(!sprite.empty());
    flag->sprite = sprite;
}
