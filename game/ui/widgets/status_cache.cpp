#include "game/ui/widgets/status_cache.h"

namespace {
void Allow(Control& button, bool usable) {
    button.usable = usable;
    button.Refresh();
}
} // namespace

void UIStatusCache::Cache() {
    cachedButtonStates.clear();
    cachedObjectStates.clear();
    for (const Ref<Control>& button : buttons)
        cachedButtonStates.push_back(button->usable);
    for (const Ref<Object>& object : targetObjects)
        cachedObjectStates.push_back(object->Switched());
}

void UIStatusCache::SetAll(bool on) {
    Cache();
    for (const Ref<Control>& button : buttons)
        Allow(*button, on);
    for (const Ref<Object>& object : targetObjects)
        object->Switch(on);
}

void UIStatusCache::Disable() {
    SetAll(false);
}

void UIStatusCache::Enable() {
    SetAll(true);
}

void UIStatusCache::Restore() {
    for (std::size_t i = 0; i < cachedButtonStates.size(); ++i)
        Allow(*buttons[i], cachedButtonStates[i]);
    for (std::size_t i = 0; i < cachedObjectStates.size(); ++i)
        targetObjects[i]->Switch(cachedObjectStates[i]);
}

void UIStatusCache::Describe(Type<UIStatusCache>& type) {
    type.field("buttons", &UIStatusCache::buttons).field("targetObjects", &UIStatusCache::targetObjects);
    type.operation("Cache", &UIStatusCache::Cache).operation("Disable", &UIStatusCache::Disable);
    type.operation("Enable", &UIStatusCache::Enable).operation("Restore", &UIStatusCache::Restore);
}
