#include "engine/animation/animator.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/text.h"
#include "engine/stage/camera.h"
#include "game/car/vehicle.h"
#include "game/core/tools/blends.h"
#include "game/events/world_event.h"
#include "game/presentation/follow_cam.h"
#include "game/race/racing_context.h"
#include "game/tweaks/career.h"
#include "game/tweaks/driver.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/settings.h"
#include <cmath>

void RacingContextManager::Viewport::Describe(Type<Viewport>& type) {
    type.field("corner", &Viewport::corner).field("extent", &Viewport::extent);
}

void RacingContextManager::ViewportConfigs::Describe(Type<ViewportConfigs>& type) {
    type.field("viewports", &ViewportConfigs::viewports);
}

void RacingContextManager::Describe(Type<RacingContextManager>& type) {
    type.field("racingContexts", &RacingContextManager::racingContexts);
    type.field("outlineOverlays", &RacingContextManager::outlineOverlays);
    type.field("viewportConfigs", &RacingContextManager::viewportConfigs);
    type.field("driverInfoTrackerAI", &RacingContextManager::driverInfoTrackerAI)
        .field("driverInfoTrackerMPAI", &RacingContextManager::driverInfoTrackerMPAI)
        .field("driverInfoTrackerPlayer", &RacingContextManager::driverInfoTrackerPlayer);
    type.field("aiBrightColour", &RacingContextManager::aiBrightColour)
        .field("aiDarkColour", &RacingContextManager::aiDarkColour)
        .field("champSprite", &RacingContextManager::champSprite);
}

void RacingContextManager::OnCreated() {
    inst = this;
    int* const times[] = {&TWK::P1ShowRelativeTimes, &TWK::P2ShowRelativeTimes, &TWK::P3ShowRelativeTimes,
                          &TWK::P4ShowRelativeTimes};
    int* const wheels[] = {&TWK::P1SteerPitWheel, &TWK::P2SteerPitWheel, &TWK::P3SteerPitWheel,
                           &TWK::P4SteerPitWheel};
    for (std::size_t i = 0; i < std::min<std::size_t>(racingContexts.size(), 4); ++i) {
        racingContexts[i]->showRelativeTimes = times[i];
        racingContexts[i]->usePitwheelSteerTweak = wheels[i];
    }
}

// Who has a team in the event takes part. An event that names none is for player 1.
void RacingContextManager::ConfigureActiveRacingContexts() {
    float* const steering[] = {&TWK::P1SteeringSensitivity, &TWK::P2SteeringSensitivity,
                               &TWK::P3SteeringSensitivity, &TWK::P4SteeringSensitivity};
    const auto event = WorldEvent::Current();
    std::array<Ref<TeamData>, 4> teams;
    if (event)
        teams = event->playerTeamData;
    const bool named =
        std::ranges::any_of(teams, [](const Ref<TeamData>& team) { return static_cast<bool>(team); });
    activeRacingContexts.clear();
    for (std::size_t i = 0; i < std::min(racingContexts.size(), teams.size()); ++i) {
        RacingContext& context = *racingContexts[i];
        context.steeringSensitivity = steering[i];
        if (i < outlineOverlays.size() && outlineOverlays[i])
            outlineOverlays[i]->Switch(false);
        if (named ? !teams[i] : i > 0)
            continue;
        context.driverIndex = static_cast<int>(activeRacingContexts.size());
        context.teamData = teams[i];
        context.ConfigureBodyshell();
        activeRacingContexts.push_back(context);
    }
    for (const Ref<RacingContext>& context : activeRacingContexts)
        context->Owner().Switch(true);
    const std::size_t count = activeRacingContexts.size();
    if (count < viewportConfigs.size())
        activeViewportConfigs = viewportConfigs[count];
    for (std::size_t i = 0; i < std::min(count, activeViewportConfigs.viewports.size()); ++i) {
        const Viewport& view = activeViewportConfigs.viewports[i];
        activeRacingContexts[i]->TakePartOfScreen(view.corner, view.extent, count > 1);
    }
}

// ---- cameras and read-outs ----

void RacingContextManager::PrepCamerasForRaceStart() {
    for (const Ref<RacingContext>& context : activeRacingContexts)
        context->PreRaceToRace(); // the chase camera begins far behind and sweeps in
}

void RacingContextManager::ShowOverlay(bool show) {
    const std::size_t count = activeRacingContexts.size();
    if (count > 0 && count <= outlineOverlays.size() && outlineOverlays[count - 1])
        outlineOverlays[count - 1]->Switch(show);
}

void RacingContextManager::EnableRaceCameras() {
    for (const Ref<RacingContext>& context : activeRacingContexts) {
        if (context->mainCamera)
            context->mainCamera->Switch(true);
        if (context->pitCamera)
            context->pitCamera->Owner().Switch(false);
        if (context->racingLine) // each player's setting decides whether it is drawn
            context->racingLine->Switch(true);
    }
    ShowOverlay(true);
}

void RacingContextManager::DisableRaceCameras() {
    for (const Ref<RacingContext>& context : activeRacingContexts) {
        if (context->mainCamera)
            context->mainCamera->Switch(false);
        if (context->pitCamera)
            context->pitCamera->Owner().Switch(false);
        if (context->racingLine)
            context->racingLine->Switch(false);
    }
    DisableHUDCameras();
    ShowOverlay(false);
}

void RacingContextManager::DisableHUDCameras() {
    for (const Ref<RacingContext>& context : activeRacingContexts)
        if (context->hudCanvas)
            context->hudCanvas->Switch(false);
}

void RacingContextManager::Pause() {
    for (const Ref<RacingContext>& context : activeRacingContexts)
        if (context->hudAnim)
            context->hudAnim->Trigger("Paused");
}

void RacingContextManager::Unpause() {
    for (const Ref<RacingContext>& context : activeRacingContexts)
        if (context->hudAnim)
            context->hudAnim->Trigger("Unpaused");
}

// ---- colours ----

namespace {
// Another hue, saturation and value, each by so much. The result may be brighter than white.
Colour Shifted(const Colour& colour, float hue, float saturation, float value) {
    const float most = std::max({colour.red, colour.green, colour.blue}),
                range = most - std::min({colour.red, colour.green, colour.blue});
    float h = 0;
    if (range > 0)
        h = most == colour.red     ? (colour.green - colour.blue) / range
            : most == colour.green ? (colour.blue - colour.red) / range + 2
                                   : (colour.red - colour.green) / range + 4;
    h = h / 6 + hue;
    const float s = (most > 0 ? range / most : 0) + saturation, v = most + value;
    const auto part = [&](float offset) {
        const float place = (h - std::floor(h)) * 6 + offset;
        const float k = place >= 6 ? place - 6 : place;
        return v * (1 - s * std::clamp(std::min(k, 4 - k), 0.0f, 1.0f));
    };
    return {part(5), part(3), part(1), colour.alpha};
}
} // namespace

Colour RacingContextManager::MakeMidColour(const Colour& colour) {
    return Shifted(colour, -0.02f, -0.1f, -0.1f);
}

Colour RacingContextManager::MakeDarkColour(const Colour& colour) {
    return Shifted(colour, -0.04f, -0.1f, -0.15f);
}

void RacingContextManager::PickUIColours() {
    for (const Ref<RacingContext>& context : activeRacingContexts) {
        if (activeRacingContexts.size() > 1) {
            context->hudColourMid = MakeMidColour(context->hudColourBright);
            context->hudColourDark = MakeDarkColour(context->hudColourBright);
            for (const Ref<Canvas>& canvas : context->Owner().GetAll<Canvas>(Among::All))
                canvas->accent = context->hudColourBright;
            if (context->hudCanvas)
                context->hudCanvas->accent = context->hudColourBright;
        }
        if (TWK::ColouriseHUD != 1)
            continue;
        const std::pair<const List<Ref<Text>>&, const Colour&> groups[] = {
            {context->brightText, context->hudColourBright},
            {context->midText, context->hudColourMid},
            {context->darkText, context->hudColourDark}};
        for (const auto& [texts, colour] : groups)
            for (const Ref<Text>& text : texts)
                if (text)
                    text->tint = colour;
    }
}

bool RacingContextManager::IsDistinctHudColour(int considerCount, const Colour& colour) const {
    for (std::size_t i = 0; i < activeRacingContexts.size() && static_cast<int>(i) < considerCount; ++i) {
        const Colour& other = activeRacingContexts[i]->hudColourBright;
        if (std::abs(other.red - colour.red) + std::abs(other.green - colour.green) +
                std::abs(other.blue - colour.blue) <
            0.4f)
            return false;
    }
    return true;
}

Colour RacingContextManager::GetDistinctHudColour(int considerCount, const List<Colour>& candidates) const {
    for (const Colour& colour : candidates)
        if (IsDistinctHudColour(considerCount, colour))
            return colour;
    return {1, 0, 1, 1};
}
