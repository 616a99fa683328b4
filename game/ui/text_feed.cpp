#include "game/ui/text_feed.h"
#include "engine/scene/world.h"
#include "game/core/text/scene_texts.h"
#include "game/tweaks/twk.h"

std::vector<Word> Words(TextFeed::UpdatePolicy) {
    return {{"never", 0}, {"enabled", 1}, {"frame", 2}, {"late", 3}};
}

std::string TextFeed::Answer() {
    if (!content) {
        contentKey = MyExtensions::Subtext(*this, contentKey);
        content.emplace(contentKey);
        chance = Owner().InWorld().dice.Bits();
    }
    const bool key = contentKey.starts_with('[') && contentKey.find('.') == contentKey.npos;
    return key ? Locale::GetSeeded(contentKey, chance) : content->AsString();
}

void TextFeed::Refresh() {
    if (contentKey.empty() || !text)
        return;
    std::string answer = Answer();
    if (answer != text->text)
        text->text = std::move(answer);
    if (Tweak* colour = colourKey.empty() ? nullptr : TWK::Get().Find(colourKey))
        text->colour = colour->AsColor();
}

void TextFeed::OnEnabled() {
    if (update != UpdatePolicy::None)
        Refresh();
}

void TextFeed::OnFrame() {
    if (update == UpdatePolicy::Frame)
        Refresh();
}

void TextFeed::OnLate() {
    if (update == UpdatePolicy::Late)
        Refresh();
}

void TextFeed::Describe(Type<TextFeed>& type) {
    type.link("text", &TextFeed::text, Link::Here).field("contentKey", &TextFeed::contentKey);
    type.field("colourKey", &TextFeed::colourKey).field("update", &TextFeed::update);
}
