#include "game/input/thumb_display.h"
#include "engine/input/input.h"
#include "game/tweaks/career.h"

namespace {
constexpr float Share = 0.1f; // of the way, each frame
const Action Accelerate = "Accelerate", Steer = "Steer", Boost = "Boost", LeftPress = "LeftThumbPress",
             RightPress = "RightThumbPress";

void Blend(Graphic& part, const Colour& goal) {
    part.tint = Mix(part.tint, goal, Share);
}
} // namespace

void ThumbDisplay::Describe(Type<ThumbDisplay>& type) {
    type.field("thumbParents", &ThumbDisplay::thumbParents).field("thumbs", &ThumbDisplay::thumbs);
    type.field("arrows", &ThumbDisplay::arrows);
    type.field("leftSprites", &ThumbDisplay::leftSprites).field("rightSprites", &ThumbDisplay::rightSprites);
    type.field("boostColour", &ThumbDisplay::boostColour)
        .field("correctColour", &ThumbDisplay::correctColour)
        .field("incorrectColour", &ThumbDisplay::incorrectColour)
        .field("defaultColour", &ThumbDisplay::defaultColour);
}

void ThumbDisplay::OnCreated() {
    player = &PlayerInputWrapper::GetPlayer(0);
    if (thumbs.size() != 2 || arrows.size() != 2 || thumbParents.size() != 2)
        throw Fault("a display of thumbs needs two thumbs, their two places and two arrows");
}

Vec2 ThumbDisplay::Rest(std::size_t side) const {
    return Vec2(thumbParents[side]->ToScreen() * Vec3(thumbParents[side]->Size() / 2.0f, 1));
}

void ThumbDisplay::Refresh() {
    mode = TouchModes::Now(Owner().InWorld());
    method = TWK::MobileControlMethod;
    const bool fingers = method != 1;
    for (std::size_t side = 0; side < 2; ++side) {
        touches[side] = {Rest(side), false};
        thumbs[side]->Owner().Switch(fingers && (side == 1 || mode == TouchModes::Tilt));
        arrows[side]->Owner().Switch(fingers && mode == TouchModes::Zones);
        const List<std::string>& sprites = side == 0 ? leftSprites : rightSprites;
        if (!sprites.empty())
            thumbs[side]->sprite = sprites[std::min(static_cast<std::size_t>(mode), sprites.size() - 1)];
    }
}

// A later finger on the same side takes the place of an earlier one.
void ThumbDisplay::TakeTouches() {
    for (std::size_t side = 0; side < 2; ++side) {
        touches[side].active = false;
        touches[side].at += (Rest(side) - touches[side].at) * Share;
    }
    const DeviceState& devices = Owner().InWorld().Use<Input>().Devices();
    for (std::size_t i = 0; i < std::min<std::size_t>(devices.fingers.size(), 2); ++i) {
        const Vec2 at = devices.fingers[i].at;
        touches[at.x < devices.screen.x / 2 ? 0 : 1] = {at, true};
    }
}

void ThumbDisplay::OnFrame() {
    if (mode != TouchModes::Now(Owner().InWorld()) || method != TWK::MobileControlMethod)
        Refresh();
    if (method == 1)
        return;
    TakeTouches();
    for (std::size_t side = 0; side < 2; ++side)
        if (const Ref<Rect> thumb = thumbs[side]->Owner().Get<Rect>())
            thumb->position =
                thumbParents[side]->ToLocal(touches[side].at) - thumbParents[side]->Size() / 2.0f;
    Blend(*thumbs[0], LeftColour());
    Blend(*thumbs[1], RightColour());
    ColourArrows();
}

const Colour& ThumbDisplay::LeftColour() const {
    if (!touches[0].active || mode != TouchModes::Tilt)
        return defaultColour;
    if (player->GetButton(LeftPress) && player->GetButton(RightPress))
        return boostColour;
    return player->GetAxis(Accelerate) < 0 ? correctColour : incorrectColour;
}

const Colour& ThumbDisplay::RightColour() const {
    if (!touches[1].active)
        return defaultColour;
    const float drive = player->GetAxis(Accelerate);
    if (mode == TouchModes::Tilt ? player->GetButton(LeftPress) && player->GetButton(RightPress)
                                 : player->GetButton(Boost))
        return boostColour;
    return (mode == TouchModes::Tilt ? drive > 0 : drive != 0) ? correctColour : incorrectColour;
}

void ThumbDisplay::ColourArrows() {
    constexpr float Least = 0.1f;
    const float way = mode == TouchModes::Zones && touches[0].active ? player->GetAxis(Steer) : 0;
    Blend(*arrows[0], way < -Least ? correctColour : defaultColour);
    Blend(*arrows[1], way > Least ? correctColour : defaultColour);
}
