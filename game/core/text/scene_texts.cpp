#include "game/core/text/scene_texts.h"
#include "engine/base/log.h"
#include "game/core/text/loc.h"
#include "game/core/tools/search.h"
#include "game/ui/subtext.h"
#include "game/ui/text_feed.h"

// ---- whole scenes ----

void Locale::LocaliseScene(World& world) {
    if (!inst)
        return Log(Level::Warning, "Attempt made to localise scene with no locale in place.");
    if (!inst->loaded) {
        Log(Level::Information, "Deferring scene localisation until locale is set.");
        inst->pendingLocaliseScene = true;
        return;
    }
    Log(Level::Information, "Localising Scene...");
    for (const Ref<Text>& text : FindAll<Text>(world, Among::All))
        inst->LocaliseText(*text);
    std::erase_if(inst->tagged, [](const Tagged& each) { return !each.text; });
}

void Locale::LocaliseObject(Object& top) {
    if (!inst)
        return Log(Level::Warning, "Attempt made to localise object with no locale in place.");
    for (const Ref<Text>& text : top.GetAll<Text>(Among::All))
        inst->LocaliseText(*text);
}

void Locale::LocaliseText(Text& text) {
    std::string_view written = text.text;
    if (written.ends_with('\n'))
        written.remove_suffix(1);
    if (written.size() < 3 || text.Owner().Get<TextFeed>())
        return;
    const bool live = written.starts_with(':');
    std::string content(written.substr(live));
    if (content.starts_with('{')) {
        content = content.substr(1, content.size() - 2);
    } else if (content.starts_with('[') && !live) {
        const std::string translation = Get(content);
        if (translationWasStatic) {
            if (translationTaggedForReparse)
                TagForReparse(text, content, altChosen);
            text.text = translation;
            return;
        }
    } else if (!live) {
        return;
    }
    TextFeed& feed = text.Owner().Add<TextFeed>();
    feed.text = text;
    feed.contentKey = content;
    feed.update = live ? TextFeed::UpdatePolicy::WhenEnabled : TextFeed::UpdatePolicy::Continuous;
    if (feed.Running()) // it was enabled before it knew what to show
        feed.DebugRefresh();
}

// ---- texts that are translated again ----

void Locale::TagForReparse(Text& text, std::string_view key, int alt) {
    UntagForReparse(text);
    inst->tagged.push_back({text, std::string(key), alt});
}

void Locale::UntagForReparse(Text& text) {
    if (inst)
        std::erase_if(inst->tagged, [&](const Tagged& each) { return each.text.Get() == &text; });
}

void Locale::ReparseTaggedTexts() {
    for (const Tagged& each : List<Tagged>(inst->tagged))
        if (each.text)
            each.text->text = GetAlt(each.key, each.alt);
}

// ---- single texts ----

namespace MyExtensions {

void SetUnlocalisedText(Text& text, std::string_view key) {
    text.text = Loc(key);
    if (Locale::translationTaggedForReparse)
        Locale::TagForReparse(text, key, Locale::altChosen);
}

void SetLocalisedText(Text& text, std::string value) {
    text.text = std::move(value);
    Locale::UntagForReparse(text);
}

void SetLocalisedText(Object& object, std::string_view key) {
    if (const Ref<Text> text = Below<Text>(object, Among::Active))
        SetUnlocalisedText(*text, key);
}

static std::string TranslatedKey(std::string_view text) {
    return text.starts_with('[') ? Loc(text) : std::string(text);
}

void SetText(Object& object, std::string_view text) {
    if (const Ref<Text> shown = Below<Text>(object, Among::Active))
        shown->text = TranslatedKey(text);
}

void SetChildText(Object& object, std::string_view child, std::string_view text, bool autolocalise) {
    if (const Ref<Text> shown = GetChildTextObject(object, child))
        shown->text = autolocalise ? TranslatedKey(text) : std::string(text);
}

void SetChildUnlocalisedText(Object& object, std::string_view child, std::string_view key) {
    if (const Ref<Text> text = GetChildTextObject(object, child))
        SetUnlocalisedText(*text, key);
}

std::string GetChildText(Object& object, std::string_view child) {
    const Ref<Text> text = GetChildTextObject(object, child);
    return text ? text->text : "";
}

Ref<Text> GetChildTextObject(Object& object, std::string_view child) {
    return GetComponentInChild<Text>(object, child);
}

Ref<Image> GetImage(Object& object, std::string_view child) {
    return GetComponentInChild<Image>(object, child);
}

std::string Subtext(const Component& component, std::string text) {
    const Ref<::Subtext> words =
        text.find('?') == text.npos ? Ref<::Subtext>() : InParents<::Subtext>(component.Owner());
    return words ? words->InlineSub(std::move(text)) : text;
}

} // namespace MyExtensions
