// Parts of screens that show a piece of the game's data: what a query answers, such as "Engineer.FullName" or
// "Bux". A screen only has to see to it that the right people are in the boxes.
#pragma once
#include "engine/scene/object.h"
#include "game/core/data/context.h"
#include <optional>

class Feed : public Component {
public:
    enum class UpdatePolicy { Manual, WhenEnabled, Continuous, Late }; // the last two also when it is enabled

    std::string contentKey; // the query; made ready at the first refresh, then for good
    UpdatePolicy update = UpdatePolicy::WhenEnabled;
    bool debugStop = false;

    void DebugRefresh(); // looks at the data now
    void OnEnabled() override;
    void OnFrame() override;
    void OnLate() override;
    static void Describe(Type<Feed>& type);

protected:
    virtual void Refresh() {}
    bool Inert() const { return content->query.empty(); } // it was not told what to show
    std::optional<ContextQuery> content;
};
std::vector<Word> Words(Feed::UpdatePolicy);
