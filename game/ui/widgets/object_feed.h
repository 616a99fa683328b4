// Shows a copy of an object that the data answers with: a team's logo, a trophy.
#pragma once
#include "game/ui/feed.h"

class ObjectFeed : public Feed {
public:
    List<std::string> componentFilter, objectFilter; // kinds and names of what the copy goes without
    bool applyLayer = false;                         // the copy is drawn in this object's layer
    static void Describe(Type<ObjectFeed>& type);

protected:
    void Refresh() override;

private:
    void Strip(Object& copy);
    Ref<Object> cache; // what is shown
};
