#include "game/screens/scene_screen.h"
#include "engine/scene/search.h"

Ref<SceneScreen> SceneScreen::At(World& world, std::string_view tag) {
    const Ref<Object> place = FindTagged(world, tag, Among::All);
    return place ? place->Get<SceneScreen>() : Ref<SceneScreen>();
}

void SceneScreen::Describe(Type<SceneScreen>& type) {
    type.field("canvas", &SceneScreen::canvas).operation("Enter", &SceneScreen::Enter);
    type.operation("Leave", &SceneScreen::Leave);
}
