// How somebody feels about the player: a colour, a word, a face, and a movement when that has changed.
#pragma once
#include "engine/animation/animator.h"
#include "engine/canvas/text.h"
#include "game/ui/feed.h"

class RelationshipFeed : public Feed {
public:
    Ref<Image> background;
    Ref<Text> text;
    Ref<Animator> animator;
    bool showTrajectory = false; // goes on showing where it leads to, instead of each change once
    Ref<Object> happyEmote, neutralEmote, sadEmote;
    void OnEnabled() override;
    static void Describe(Type<RelationshipFeed>& type);

protected:
    void Refresh() override;

private:
    void ShowTrajectory();
    void ShowChange(float happiness);
    float shownTrajectory = -10000;
};
