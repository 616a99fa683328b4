#include "game/garage/bar_readout.h"
#include <cmath>

// ---- the blocks ----

std::shared_ptr<Texture> BarMaker::Generate() const {
    const int step = barWidth + barSpacing;
    auto made = std::make_shared<Texture>(leftPad + rightPad + BarReadout_BarCount * step - barSpacing,
                                          topPad + bottomPad + barHeight);
    made->smooth = made->blurs = false; // blue is a place, not a colour
    for (int block = 0; block < BarReadout_BarCount; ++block) {
        const Colour colour = barGradient.At(static_cast<float>(block) / (BarReadout_BarCount - 1));
        for (int x = 0; x < barWidth; ++x)
            for (int y = 0; y < barHeight; ++y) {
                const bool edge = x == 0 || y == 0 || x == barWidth - 1 || y == barHeight - 1;
                const float up = std::clamp(static_cast<float>(y - 1) / static_cast<float>(barHeight - 2),
                                            0.f, 1.f),
                            place = (static_cast<float>(block) * 17 + 16 * up) / 255;
                made->Set(leftPad + block * step + x, topPad + y,
                          {colour.red, colour.green, place, edge ? 0.f : 1.f});
            }
    }
    made->Changed();
    return made;
}

const std::shared_ptr<Texture>& BarMaker::barTexture() {
    static const std::shared_ptr<Texture> made = BarMaker().Generate();
    return made;
}

// ---- a bar ----

void BarReadout::Describe(Type<BarReadout>& type) {
    using Self = BarReadout;
    type.field("fillIncreasePFX", &Self::fillIncreasePFX).field("fillDecreasePFX", &Self::fillDecreasePFX);
    type.link("image", &Self::image, Link::Here).field("maxScaleValue", &Self::maxScaleValue);
    type.field("visibleScaleValue", &Self::visibleScaleValue).field("fillValue", &Self::fillValue);
    type.field("glowValue", &Self::glowValue).field("wholeBarsOnly", &Self::wholeBarsOnly);
    type.field("fractionalBlack", &Self::fractionalBlack);
    type.field("visibleScaleTweak", &Self::visibleScaleTweak).field("fillTweak", &Self::fillTweak);
    type.field("glowTweak", &Self::glowTweak);
}

void BarReadout::OnEnabled() {
    const auto make = [](std::optional<ContextQuery>& query, const std::string& text) {
        if (!query && !text.empty())
            query.emplace(text);
    };
    make(visibleScale, visibleScaleTweak);
    make(fill, fillTweak);
    make(glow, glowTweak);
    firstUpdate = true;
    if (image && !image->texture)
        image->texture = BarMaker::barTexture();
    Refresh();
}

void BarReadout::Refresh() {
    if (visibleScale)
        visibleScaleValue = visibleScale->AsFloat();
    if (fill)
        fillValue = fill->AsFloat();
    if (glow)
        glowValue = glow->AsFloat();
    if (!firstUpdate && glowValue != cachedGlowValue)
        if (const Ref<Motion>& shown = glowValue > cachedGlowValue ? fillIncreasePFX : fillDecreasePFX)
            shown->Play();
    firstUpdate = false;
    cachedGlowValue = glowValue;
    if (!image || maxScaleValue <= 0)
        return;
    constexpr float Block = 17.f / 255;
    const auto blocks = [this](float value) {
        return value * BarMaker::BarReadout_BarCount / static_cast<float>(maxScaleValue);
    };
    const auto lit = [&](float value) {
        return wholeBarsOnly ? std::trunc(blocks(value)) * Block : value / static_cast<float>(maxScaleValue);
    };
    const float reach = blocks(visibleScaleValue);
    image->tint = {(fractionalBlack ? reach : std::trunc(reach)) * Block, lit(fillValue), lit(glowValue), 1};
}
