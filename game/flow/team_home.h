// The room that a career begins in: what lies before its door is where the next race is, in that race's
// weather, and on its shelf stand the cups that were won.
#pragma once
#include "engine/scene/object.h"

class Landscape;
class Sky;

class TeamHome : public Component {
public:
    Ref<Landscape> place;
    Ref<Sky> sky;
    Ref<Object> rain; // falls before the door
    Ref<Object> cups; // each below it has the name of its trophy

    void OnEnabled() override;
    static void Describe(Type<TeamHome>& type);

private:
    void OpenDoor();
    void FillShelf();
};
