// The boards beside the track are of the decade that the league races in.
#pragma once
#include "engine/scene/object.h"

class AdboardImageFeed : public Component {
public:
    void OnCreated() override;
    void OnDestroyed() override;
    static void Describe(Type<AdboardImageFeed>&) {}

private:
    void Show(float decades) const; // back from today
};
