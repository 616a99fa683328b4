#include "game/ui/screens/effects.h"
#include "engine/routine/waits.h"
#include "engine/stage/stage.h"
#include <cmath>

namespace {
const Name MainPicture("_MainTex");
} // namespace

// ---- pictures on surfaces ----

void ScrollTex::Describe(Type<ScrollTex>& type) {
    type.field("sharedMaterial", &ScrollTex::sharedMaterial).field("ScrollX", &ScrollTex::ScrollX);
    type.field("ScrollY", &ScrollTex::ScrollY).field("materialIndex", &ScrollTex::materialIndex);
}

void ScrollTex::OnCreated() {
    if (!sharedMaterial.empty()) {
        material = Owner().InWorld().Use<Stage>().FindMaterial(sharedMaterial, &Owner());
        return;
    }
    if (const Ref<Shape> shape = Owner().Get<Shape>()) {
        const auto part = static_cast<std::size_t>(std::max(materialIndex, 0));
        shape->Own(part);
        material = shape->Shared(part);
    }
    if (const Ref<Graphic> graphic = Owner().Get<Graphic>(); graphic && graphic->material)
        material = graphic->material = std::make_shared<Material>(*graphic->material);
}

void ScrollTex::OnFrame() {
    const auto time = static_cast<float>(Owner().InWorld().clock.Time());
    if (material)
        material->SetOffset(MainPicture, {time * ScrollX, time * ScrollY});
}

void AnimateTiledTexture::Describe(Type<AnimateTiledTexture>& type) {
    using Self = AnimateTiledTexture;
    type.field("materialIndex", &Self::materialIndex).field("columns", &Self::columns);
    type.field("rows", &Self::rows).field("framesPerSecond", &Self::framesPerSecond);
}

void AnimateTiledTexture::OnStarted() {
    const Ref<Shape> shape = Owner().Get<Shape>();
    if (!shape || columns <= 0 || rows <= 0 || !(framesPerSecond > 0))
        return;
    const auto part = static_cast<std::size_t>(std::max(materialIndex, 0));
    shape->Own(part);
    targetMaterial = shape->Shared(part);
    targetMaterial->SetScale(MainPicture, 1.0f / Vec2(columns, rows));
    StartRoutine(Play());
}

Routine AnimateTiledTexture::Play() {
    const Clock& clock = Owner().InWorld().clock;
    for (double due = clock.Time();;) { // frames do not end when pictures do, and that must not add up
        index = (index + 1) % (columns * rows);
        targetMaterial->SetOffset(MainPicture, Vec2(index % columns, index / columns) / Vec2(columns, rows));
        due += 1 / static_cast<double>(framesPerSecond);
        co_await Seconds(due - clock.Time());
    }
}

void BlockMaterial::Describe(Type<BlockMaterial>& type) {
    type.field("mesh", &BlockMaterial::mesh).field("material", &BlockMaterial::material);
}

// ---- texts ----

void FadeInText::Describe(Type<FadeInText>& type) {
    type.link("text", &FadeInText::text, Link::Here);
}

void FadeInText::OnCreated() {
    target = text->tint.alpha;
}

void FadeInText::OnEnabled() {
    text->tint.alpha = 0;
}

void FadeInText::OnFrame() {
    const auto passed = static_cast<float>(Owner().InWorld().clock.RealDelta());
    if (text->tint.alpha < target)
        text->tint.alpha = std::min(text->tint.alpha + 2 * passed, target);
}

void ScrollingText::Describe(Type<ScrollingText>& type) {
    using Self = ScrollingText;
    type.field("itemInfo", &Self::itemInfo).field("textSpeed", &Self::textSpeed);
    type.link("itemInfoText", &Self::itemInfoText, Link::Here);
    type.field("currentDisplayingText", &Self::currentDisplayingText);
}

void ScrollingText::OnStarted() {
    StartRoutine(Write());
}

Routine ScrollingText::Write() {
    const std::string all = itemInfo[static_cast<std::size_t>(currentDisplayingText)];
    const auto inLetter = [&all](std::size_t at) { return at < all.size() && (all[at] & 0xC0) == 0x80; };
    for (std::size_t shown = 0; shown <= all.size(); ++shown) {
        if (inLetter(shown)) // never half of one
            continue;
        itemInfoText->text = all.substr(0, shown);
        co_await Seconds(textSpeed);
    }
}

void ColourPulse::Describe(Type<ColourPulse>& type) {
    type.link("text", &ColourPulse::text, Link::Here).field("rate", &ColourPulse::rate);
    type.field("colorA", &ColourPulse::colorA).field("colorB", &ColourPulse::colorB);
}

void ColourPulse::OnFrame() {
    const double time = Owner().InWorld().clock.RealTime();
    const auto share = static_cast<float>((std::sin(time * static_cast<double>(rate)) + 1) / 2);
    text->colour = Tone(Mix(colorA, colorB, share));
}
