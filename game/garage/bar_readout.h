// A bar of fifteen blocks: how good something can become, how good it is, and how good it would be. All three
// stand in the colour of its picture, in fifteenths of red, green and blue; the look "blocks" reads them
// there.
#pragma once
#include "engine/animation/motion.h"
#include "engine/canvas/graphic.h"
#include "game/core/data/context.h"
#include <optional>

// Draws the blocks that all bars share.
struct BarMaker {
    static constexpr int BarReadout_BarCount = 15;
    int barWidth = 18, barHeight = 16, barSpacing = 4, leftPad = 4, rightPad = 4, topPad = 0,
        bottomPad = 0;                                                   // pixels
    Gradient barGradient{{{0, {1, 0.5f, 0, 1}}, {1, {1, 0.85f, 0, 1}}}}; // red and green of it

    std::shared_ptr<Texture> Generate() const;
    static const std::shared_ptr<Texture>& barTexture();
};

class BarReadout : public Component {
public:
    Ref<Motion> fillIncreasePFX, fillDecreasePFX; // played when the glow has risen or fallen
    Ref<Picture> image;
    int maxScaleValue = 100;                                           // of the whole bar
    float visibleScaleValue = 50, fillValue = 25, glowValue = 1000000; // can become, is, would be
    bool wholeBarsOnly = false;                                        // blocks are lit as a whole
    bool fractionalBlack = false;                        // where it can reach may end within a block
    std::string visibleScaleTweak, fillTweak, glowTweak; // queries instead of the three values

    void Refresh();
    void OnEnabled() override;
    void OnLate() override { Refresh(); }
    static void Describe(Type<BarReadout>& type);

private:
    std::optional<ContextQuery> visibleScale, fill, glow;
    float cachedGlowValue = 0;
    bool firstUpdate = true;
};
