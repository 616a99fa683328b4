#include "game/ui/feed.h"
#include "game/core/text/scene_texts.h"

std::vector<Word> Words(Feed::UpdatePolicy) {
    return {{"never", 0}, {"enabled", 1}, {"frame", 2}, {"late", 3}};
}

void Feed::DebugRefresh() {
    debugStop = false;
    if (!content || Inert()) // one that code adds is enabled before it is told what to show
        content.emplace(MyExtensions::Subtext(*this, contentKey));
    Refresh();
}

void Feed::OnEnabled() {
    if (update != UpdatePolicy::Manual)
        DebugRefresh();
}

void Feed::OnFrame() {
    if (update == UpdatePolicy::Continuous)
        DebugRefresh();
}

void Feed::OnLate() {
    if (update == UpdatePolicy::Late)
        DebugRefresh();
}

void Feed::Describe(Type<Feed>& type) {
    type.field("contentKey", &Feed::contentKey).field("update", &Feed::update);
    type.field("debugStop", &Feed::debugStop).operation("Refresh", &Feed::DebugRefresh);
}
