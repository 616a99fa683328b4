/*
 * Weighs a canvas's width against its height by the shape of the display, fires events when a
 * screen is switched off, and files templates under their names. The weighing is done again each
 * frame, so a resized window is followed without any notice.
 */
#include "game/ui/screens/fitting.h"
#include "engine/base/log.h"
#include "engine/canvas/screen.h"
#include "engine/scene/search.h"

void Ultrawider::Describe(Type<Ultrawider>& type) {
    type.link("canvasScaler", &Ultrawider::canvasScaler, Link::Here);
    type.field("width", &Ultrawider::width).field("height", &Ultrawider::height);
}

void Ultrawider::Fit(float otherwise) {
    const Vec2 screen = Owner().InWorld().Use<Screen>().Size();
    // With the default sizes the border is 3841 / 1600 = 2.40: 3440 x 1440 is 2.39 and gets
    // `otherwise`, 5120 x 1440 is 3.56 and gets 1. The tests for zero guard both divisions.
    if (canvasScaler && screen.y > 0 && height > 0)
        canvasScaler->match = screen.x / screen.y > width / height ? 1 : otherwise;
}

void ScreenCanvasControl::Describe(Type<ScreenCanvasControl>& type) {
    type.base<Ultrawider>().field("controlWidthHeightSlider", &ScreenCanvasControl::controlWidthHeightSlider);
    type.field("widthHeightSlider", &ScreenCanvasControl::widthHeightSlider);
}

void ScreenCanvasControl::OnCreated() {
    if (!canvasScaler)
        canvasScaler = InParents<Canvas>(Owner());
}

void OnEnterExitScreen::Describe(Type<OnEnterExitScreen>& type) {
    type.field("enterEvents", &OnEnterExitScreen::enterEvents);
    type.field("exitEvents", &OnEnterExitScreen::exitEvents);
}

void OnEnterExitScreen::OnDisabled() {
    Log(Level::Information, "EXITING SCREEN " + Owner().GetName().Text());
    exitEvents.Fire();
}

void ScreenHelper::TemplateEntry::Describe(Type<TemplateEntry>& type) {
    type.field("name", &TemplateEntry::name).field("template", &TemplateEntry::objectTemplate);
}

void ScreenHelper::Describe(Type<ScreenHelper>& type) {
    type.field("entries", &ScreenHelper::entries);
}

// Runs once, so entries added after creation do not reach `dict`.
void ScreenHelper::OnCreated() {
    for (const TemplateEntry& entry : entries)
        dict[entry.name] = entry.objectTemplate;
}
