#include "game/screens/scene_screen.h"
#include "engine/scene/search.h"

Ref<SceneScreen> SceneScreen::At(World& world, std::string_view tag) {
    const Ref<Object> place = FindTagged(world, tag, Among::All);
    const auto screens = place ? place->GetAll<SceneScreen>(Among::All) : std::vector<Ref<SceneScreen>>();
    return screens.empty() ? Ref<SceneScreen>() : screens.front();
}

void SceneScreen::Describe(Type<SceneScreen>& type) {
    type.field("canvas", &SceneScreen::canvas).operation("Enter", &SceneScreen::Enter);
    type.operation("Leave", &SceneScreen::Leave);
}
