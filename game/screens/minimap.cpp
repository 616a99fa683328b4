#include "game/screens/minimap.h"
#include "engine/scene/world.h"
#include "engine/stage/stage.h"
#include <cctype>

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

// Art has a picture of each: "minimap/valdor mirror alt"; spaces and case of the names differ.
void UIMinimapHelper::ShowMinimapTrack(std::string_view name) {
    std::string picture = "minimap/";
    for (const char letter : name)
        picture += static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
    minimap->Owner().Switch(!name.empty());
    if (name.empty() || minimap->picture == picture)
        return;
    minimap->picture = picture;
    minimap->texture = Owner().InWorld().Use<Stage>().FindTexture(picture);
}

void UIMinimapHelper::ShowMinimapFlag(std::string_view sprite) {
    flag->Owner().Switch(!sprite.empty());
    flag->sprite = sprite;
}
