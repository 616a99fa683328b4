#include "game/presentation/hud/speedlines.h"
#include "engine/scene/world.h"
#include "game/core/tools/blends.h"

using MyExtensions::Lerp;

void SpeedlinesEffect::Describe(Type<SpeedlinesEffect>& type) {
    using S = SpeedlinesEffect;
    type.field("length", &S::length).field("height", &S::height).field("speed", &S::speed);
    type.field("padding", &S::padding).field("bidirectional", &S::bidirectional);
    type.field("colours", &S::colours).field("streak", &S::streak).field("count", &S::count);
    type.field("linkLengthAndHeight", &S::linkLengthAndHeight)
        .field("linkSizeAndSpeed", &S::linkSizeAndSpeed)
        .field("linkSizeAndColour", &S::linkSizeAndColour)
        .field("linkSpeedAndColour", &S::linkSpeedAndColour);
    type.field("favourSmallOrLarge", &S::favourSmallOrLarge)
        .field("linkSizeAndRenderOrder", &S::linkSizeAndRenderOrder);
}

void SpeedlinesEffect::MeasureRoom() {
    const Ref<Rect> rect = Owner().Get<Rect>();
    if (!rect)
        return;
    const Vec2 low = rect->Low() - padding, high = rect->High() + padding;
    spawnRangeX = {low.x, high.x};
    spawnRangeY = {low.y, high.y};
}

void SpeedlinesEffect::OnCreated() {
    if (!streak)
        return;
    MeasureRoom();
    Random& dice = Owner().InWorld().dice;
    for (int i = 0; i < std::clamp(count, 0, 500); ++i) {
        Object& copy = Owner().InWorld().Copy(*streak, Owner());
        streaks.push_back({copy.Get<Rect>(), copy.Get<Image>()});
        Spawn(streaks.size() - 1);
        if (streaks.back().rect) // the picture begins full of them
            streaks.back().rect->position.x = dice.Between(spawnRangeX.x, spawnRangeX.y);
    }
}

void SpeedlinesEffect::Spawn(std::size_t number) {
    Streak& one = streaks[number];
    if (!one.rect)
        return;
    Random& dice = Owner().InWorld().dice;
    const auto chance = [&dice] { return dice.Between(0, 1); };
    const auto link = [](float value, float to, float share) {
        return value + (to - value) * std::clamp(share, 0.0f, 1.0f);
    };
    const auto favour = [this](float x) {
        const float small = x * x, large = 1 - (1 - x) * (1 - x);
        return small + favourSmallOrLarge * (large - small);
    };
    const float size = !linkSizeAndRenderOrder ? chance()
                       : count > 1             ? static_cast<float>(number) / static_cast<float>(count - 1)
                                               : 0;
    const float high = link(chance(), size, linkLengthAndHeight),
                fast = link(chance(), size, linkSizeAndSpeed);
    one.speed = Lerp(fast, speed);
    one.rect->Owner().scale = {Lerp(favour(size), length), Lerp(favour(high), height), 1};
    if (bidirectional && dice.Whole(0, 2) == 1)
        one.speed = -one.speed;
    one.rect->position = {one.speed > 0 ? spawnRangeX.x : spawnRangeX.y,
                          dice.Between(spawnRangeY.x, spawnRangeY.y)};
    const float shade = link(chance(), size, linkSizeAndColour);
    if (one.image)
        one.image->tint = colours.At(link(shade, fast, linkSpeedAndColour));
}

void SpeedlinesEffect::OnFrame() {
    MeasureRoom();
    const auto delta = static_cast<float>(Owner().InWorld().clock.Delta());
    for (std::size_t i = 0; i < streaks.size(); ++i) {
        if (!streaks[i].rect)
            continue;
        float& x = streaks[i].rect->position.x;
        x += streaks[i].speed * delta;
        if (x < spawnRangeX.x || x > spawnRangeX.y)
            Spawn(i);
    }
}
