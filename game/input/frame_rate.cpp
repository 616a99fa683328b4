#include "game/input/frame_rate.h"
#include "engine/scene/world.h"
#include "engine/stage/displays.h"
#include "engine/stage/stage.h"
#include "game/tweaks/settings.h"

void FrameRateManager::OnFrame() {
    struct Mode {
        int framesPerSecond, verticalSyncs;
        double longestFrame; // seconds
        int limitedPhysics, aggressiveCull;
    };
    static constexpr Mode modes[] = {{60, 1, 0.02, 1, 1}, {60, 1, 0.333, 0, 0}, {30, 2, 0.04, 0, 0}};
    const int displayRate = Owner().InWorld().Use<Displays>().pictureRate;
    if (TWK::PerformanceMode == performanceMode && displayRate == pictureRate)
        return;
    performanceMode = TWK::PerformanceMode;
    pictureRate = displayRate;
    if (performanceMode < 0 || performanceMode >= static_cast<int>(std::size(modes)))
        return; // an unknown one changes nothing
    const Mode& mode = modes[performanceMode];
    TWK::LimitedPhysics = mode.limitedPhysics;
    TWK::AggressiveCull = mode.aggressiveCull;
    Quality& quality = Owner().InWorld().Use<Stage>().quality;
    if (screenScale <= 0)
        screenScale = quality.scale;
    quality = mode.aggressiveCull ? Quality::Low() : Quality();
    quality.scale *= screenScale;
    Clock& clock = Owner().InWorld().clock;
    clock.longestFrame = mode.longestFrame;
    clock.frameCap = pictureRate > 0 && mode.verticalSyncs == 1 ? pictureRate : mode.framesPerSecond;
    clock.verticalSyncs = mode.verticalSyncs;
}
