#include "game/ui/widgets/picture_feeds.h"
#include "game/core/data/tweaks.h"
#include "game/tweaks/twk.h"

void ImageFeed::Refresh() {
    if (Tweak* colour = TWK::Get().Find(colourKey))
        image->colour = colour->AsColor();
    if (!Inert())
        image->sprite = content->As<std::string>();
}

void ImageFeed::Describe(Type<ImageFeed>& type) {
    type.base<Feed>().link("image", &ImageFeed::image, Link::Here).field("colourKey", &ImageFeed::colourKey);
}

void ColourFeed::Refresh() {
    const Colour colour = content->As<Colour>();
    if (text)
        text->colour = colour;
    if (sprend)
        sprend->colour = colour;
    if (image)
        (second ? image->second : image->colour) = colour;
}

void ColourFeed::Describe(Type<ColourFeed>& type) {
    type.base<Feed>().link("text", &ColourFeed::text, Link::Here);
    type.link("sprend", &ColourFeed::sprend, Link::Here).link("image", &ColourFeed::image, Link::Here);
    type.field("second", &ColourFeed::second);
}

void FeedPersistentSnap::OnCreated() {
    picture->texture = persistentSnap;
}

void FeedPersistentSnap::Describe(Type<FeedPersistentSnap>& type) {
    type.link("picture", &FeedPersistentSnap::picture, Link::Here);
}

void ComponentActivationFeed::Refresh() {
    const bool on = content->AsInt() != 0;
    for (const auto* list : {&components, &renderers})
        for (const Ref<Component>& component : *list)
            component->Switch(on);
}

void ComponentActivationFeed::Describe(Type<ComponentActivationFeed>& type) {
    using Self = ComponentActivationFeed;
    type.base<Feed>().field("components", &Self::components).field("renderers", &Self::renderers);
}

void SetTweak::Refresh() {
    Tweaks::Set(tweakName, content->AsString());
}

void SetTweak::Describe(Type<SetTweak>& type) {
    type.base<Feed>().field("tweakName", &SetTweak::tweakName);
}
