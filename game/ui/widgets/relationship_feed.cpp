#include "game/ui/widgets/relationship_feed.h"
#include "game/core/data/adapters.h"

void RelationshipFeed::OnEnabled() {
    shownTrajectory = -10000; // the movement begins anew
    Feed::OnEnabled();
}

void RelationshipFeed::Refresh() {
    const float happiness = content->AsFloat();
    background->colour = ColoursAndGradients::inst->RelationshipGradient(happiness);
    text->text = content->Item("EmotionString").Text();
    const bool happy = happiness >= 1, sad = happiness <= -1; // where the words change, too
    const std::pair<const Ref<Object>&, bool> emotes[] = {
        {happyEmote, happy}, {sadEmote, sad}, {neutralEmote, !happy && !sad}};
    for (const auto& [emote, shown] : emotes)
        if (emote)
            emote->Switch(shown);
    if (animator)
        showTrajectory ? ShowTrajectory() : ShowChange(happiness);
}

void RelationshipFeed::ShowTrajectory() {
    const float trajectory = content->Item("HappinessTrajectory").ToFloat();
    if (trajectory == shownTrajectory)
        return;
    shownTrajectory = trajectory;
    animator->Play(trajectory > 0   ? "Relationship_POS_Loop"
                   : trajectory < 0 ? "Relationship_NEG_Loop"
                                    : "Empty");
}

// Whichever screen shows a change first plays it, and the others need not.
void RelationshipFeed::ShowChange(float happiness) {
    const float displayed = content->Item("DisplayedHappiness").ToFloat();
    if (happiness == displayed)
        return;
    animator->Play(happiness > displayed ? "Relationship_POS" : "Relationship_NEG");
    content->boxedContext->Item("DisplayedHappiness", happiness);
}

void RelationshipFeed::Describe(Type<RelationshipFeed>& type) {
    using Self = RelationshipFeed;
    type.base<Feed>().field("background", &Self::background).field("text", &Self::text);
    type.field("animator", &Self::animator).field("showTrajectory", &Self::showTrajectory);
    type.field("happyEmote", &Self::happyEmote).field("neutralEmote", &Self::neutralEmote);
    type.field("sadEmote", &Self::sadEmote);
}
