#include "game/ui/widgets/types.h"
#include "engine/base/text.h"
#include "engine/scene/scenes.h"
#include "engine/scene/search.h"
#include "game/core/data/career.h"
#include "game/ui/text_feed.h"
#include "game/ui/widgets/device_signs.h"
#include "game/ui/widgets/edition_rules.h"
#include "game/ui/widgets/input_visibility.h"
#include "game/ui/widgets/mesh_feeds.h"
#include "game/ui/widgets/object_feed.h"
#include "game/ui/widgets/outputs.h"
#include "game/ui/widgets/picture_feeds.h"
#include "game/ui/widgets/relationship_feed.h"
#include "game/ui/widgets/small_feeds.h"
#include "game/ui/widgets/status_cache.h"
#include "game/ui/widgets/tweak_widgets.h"

namespace {
std::string CheckRule(const SetGelDotVis& rule) {
    return RuleLine::Complaint(rule.condition);
}

std::string CheckRules(const SetGelDotVis_MultiAnd& rule) {
    for (const std::string& line : rule.conditions)
        if (std::string wrong = RuleLine::Complaint(line); !wrong.empty())
            return wrong;
    return "";
}

std::string CheckPump(const DoodadPump& pump) {
    return pump.prepContext.empty() || Hard::CodedContext(pump.prepContext)
               ? ""
               : "nothing prepares " + Quoted(pump.prepContext);
}

// A part of a screen may have its pump where it is put; a whole scene has all of them.
std::string CheckDoodad(Doodad& doodad) {
    if (InParents<DoodadPump>(doodad.Owner()))
        return "";
    const Scenes& scenes = doodad.Owner().InWorld().Use<Scenes>();
    for (Ref<Object> above = doodad.Owner().Parent(); above; above = above->Parent())
        if (scenes.Exists(above->GetName().Text()))
            return "no DoodadPump is above it";
    return "";
}

template <class T> std::string CheckLayout(const T& rule) {
    return rule.reference ? "" : "there is no reference";
}

// Fields that may be left out.
std::string Optional(const std::string& name, std::string (*complaint)(std::string_view)) {
    return name.empty() ? "" : complaint(name);
}

std::string CheckFeed(const Feed& feed) {
    return Optional(feed.contentKey, QueryComplaint);
}

template <class T> std::string CheckColour(const T& feed) {
    return Optional(feed.colourKey, TweakComplaint);
}

std::string CheckSlider(const TweakSlider& slider) {
    if (!slider.Owner().Get<Slider>())
        return "there is no Slider beside it";
    const std::string wrong = TweakComplaint(slider.valueTweak);
    return !wrong.empty() || slider.maxType == TweakSlider::MaxType::DirectValue
               ? wrong
               : TweakComplaint(slider.maxTweak);
}
} // namespace

void AddWidgetTypes(Types& types) {
    static const bool hints = [] { // with each career that is loaded
        CareerData::refresh[Refresh::Hints].Add(SetGelDotVisByInputController::RefreshHintTwk);
        return true;
    }();
    static_cast<void>(hints);
    types.add<DoodadPump, DoodadPrewarm, ForcePumpWhenInputKnown>();
    types.add<SetGelDotVis, SetGelDotVis_MultiAnd, SetButtonDotInteractible, SetGelDotVisByInputController>();
    types.add<SetSKUDotVis, SetSKUDotVis_MultiAnd, SetSKUDotEnabled, SetSkuDotScale,
              SetSkuDotScale_MultiAnd>();
    types.add<SetSkuDotFontSize, SkuCursorHide>();
    types.add<FeedPersistentSnap, ImageFeed, ColourFeed, ComponentActivationFeed, SetTweak, ObjectFeed,
              RelationshipFeed>();
    types.add<IndexedMeshFeed, MeshFeed, MaterialFeed>();
    types.add<ParameterFeed, TextFeed_LeagueNumber, TextFeed_EraNumber>();
    types.add<FO_Basic, FO_String, UIStatusCache, ButtonHint, DeviceSigns, SignWord>();
    types.add<TweakSlider, TweakToggle, TweakAdjuster, TweakToAnimInt, LeagueNumberToAnimInt,
              SetTweakFromAnim, SetAnimatorBool, ShowBuffState>();
    types.add<MouseControllerHide, ShowHideMouse, HideByName, ImageExcluder, VideoExcluder>();
    types.check<SetGelDotVis>(CheckRule);
    types.check<SetGelDotVis_MultiAnd>(CheckRules);
    types.check<DoodadPump>(CheckPump);
    types.check<Doodad>(CheckDoodad);
    types.check<SetSkuDotScale>(CheckLayout<SetSkuDotScale>);
    types.check<SetSkuDotScale_MultiAnd>(CheckLayout<SetSkuDotScale_MultiAnd>);
    types.check<Feed>(CheckFeed);
    types.check<TextFeed>(CheckColour<TextFeed>);
    types.check<ImageFeed>(CheckColour<ImageFeed>);
    types.check<SetTweak>([](const SetTweak& feed) { return TweakComplaint(feed.tweakName); });
    types.check<TweakSlider>(CheckSlider);
    types.check<TweakToggle>([](const TweakToggle& toggle) { return TweakComplaint(toggle.tweak); });
    types.check<TweakAdjuster>([](const TweakAdjuster& steps) { return TweakComplaint(steps.tweakName); });
}
