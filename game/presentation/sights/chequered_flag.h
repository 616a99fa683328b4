// A marshal beside the finish line, who waves the flag when the leader comes to the end of the race.
#pragma once
#include "engine/scene/object.h"

class ChequeredFlag : public Component {
public:
    static constexpr float Near = 75; // grains before the end
    Ref<Object> flagChild;            // the first child; the second sparkles, the others are crews that cheer
    Ref<Object> arm;                  // a template: what whoever finishes raises
    float beside = 3.2f;              // units from the edge of the road

    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<ChequeredFlag>& type);

private:
    void StandAtTheLine();
    float size = 0, side = 1; // of the road: 1 is right
};
