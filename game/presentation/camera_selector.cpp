/*
 * Each selector enlists itself in its world's CameraSelectors on creation, and that service
 * switches the object and linked camera by whether the current race state is in matches.
 */
#include "game/presentation/camera_selector.h"
#include "engine/scene/world.h"
#include "game/tweaks/race.h"

void CameraSelector::Describe(Type<CameraSelector>& type) {
    type.field("matches", &CameraSelector::matches).link("camera", &CameraSelector::camera, Link::Here);
}

void CameraSelector::OnCreated() {
    Owner().InWorld().Use<CameraSelectors>().Add(*this);
}

void CameraSelector::Select() {
    const bool active = std::ranges::count(matches, TWK::CameraState) > 0;
    if (camera)
        camera->Switch(active);
    Owner().Switch(active);
}

void CameraSelectors::Present() {
    // Selectors that are gone are dropped here, before the walk.
    std::erase_if(all, [](const Ref<CameraSelector>& one) { return !one; });
    for (std::size_t i = 0; i < all.size(); ++i) // a camera that wakes may bring others
        if (all[i])
            all[i]->Select();
}
