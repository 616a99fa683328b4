#include "game/screens/minimap.h"
#include "engine/scene/world.h"
#include "engine/stage/stage.h"
#include "game/events/track_data.h"

void UIMinimapHelper::Describe(Type<UIMinimapHelper>& type) {
    using Self = UIMinimapHelper;
    type.field("minimap", &Self::minimap).field("flag", &Self::flag);
    type.field("mapFull", &Self::mapFull).field("mapAlt", &Self::mapAlt);
}

void UIMinimapHelper::SetAltVisible(bool visible) {
    if (mapFull)
        mapFull->Switch(!visible);
    if (mapAlt)
        mapAlt->Switch(visible);
}

void UIMinimapHelper::ShowMinimapTrack(std::string_view name) {
    const Ref<TrackData> track = TrackDataLibrary::Find(name);
    minimap->Owner().Switch(static_cast<bool>(track));
    if (!track || minimap->picture == track->trackImage)
        return;
    minimap->picture = track->trackImage;
    minimap->texture = Owner().InWorld().Use<Stage>().FindTexture(track->trackImage);
}

void UIMinimapHelper::ShowMinimapFlag(std::string_view sprite) {
    flag->Owner().Switch(!sprite.empty());
    flag->sprite = sprite;
}
