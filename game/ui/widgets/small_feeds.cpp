#include "game/ui/widgets/small_feeds.h"
#include "engine/base/number.h"
#include "game/core/text/scene_texts.h"
#include "game/tweaks/twk.h"

void ParameterFeed::OnStarted() {
    query.emplace(MyExtensions::Subtext(*this, floatTweakName));
}

void ParameterFeed::OnFrame() {
    if (isInt)
        animator->SetWhole(parameterName, query->AsInt());
    else
        animator->SetNumber(parameterName, query->AsFloat());
}

void ParameterFeed::Describe(Type<ParameterFeed>& type) {
    type.field("floatTweakName", &ParameterFeed::floatTweakName).field("isInt", &ParameterFeed::isInt);
    type.field("parameterName", &ParameterFeed::parameterName);
    type.link("animator", &ParameterFeed::animator, Link::Here);
}

void TextFeed_LeagueNumber::OnFrame() {
    text->text = NumberText(TWK::LeagueNumber);
}

void TextFeed_LeagueNumber::Describe(Type<TextFeed_LeagueNumber>& type) {
    type.link("text", &TextFeed_LeagueNumber::text, Link::Here);
}

void TextFeed_EraNumber::OnFrame() {
    constexpr const char* eras[] = {"", "2020s", "2010s", "2000s", "1990s", "1980s"};
    const int league = TWK::LeagueNumber;
    text->text = eras[league >= 1 && league <= 5 ? league : 0];
}

void TextFeed_EraNumber::Describe(Type<TextFeed_EraNumber>& type) {
    type.link("text", &TextFeed_EraNumber::text, Link::Here);
}
