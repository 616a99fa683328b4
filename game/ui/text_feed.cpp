#include "game/ui/text_feed.h"
#include "engine/scene/world.h"
#include "game/core/text/scene_texts.h"
#include "game/tweaks/twk.h"

std::string TextFeed::Answer() {
    static const ContextBox& texts = ContextBox::Get("Locale");
    if (content->boxedContext != &texts)
        return content->AsString();
    if (!chance)
        chance = Owner().InWorld().dice.Bits();
    return Locale::GetSeeded(content->query, *chance);
}

void TextFeed::Refresh() {
    if (Tweak* colour = TWK::Get().Find(colourKey))
        text->colour = colour->AsColor();
    if (Inert())
        return;
    std::string answer = Answer();
    if (answer != text->text)
        text->text = std::move(answer);
}

void TextFeed::Describe(Type<TextFeed>& type) {
    type.base<Feed>().link("text", &TextFeed::text, Link::Here).field("colourKey", &TextFeed::colourKey);
}
