#include "game/presentation/hud/event_complete.h"
#include "engine/animation/animator.h"
#include "engine/canvas/text.h"
#include "game/core/text/loc.h"

void EventCompleteMessage::Describe(Type<EventCompleteMessage>& type) {
    type.field("canvas", &EventCompleteMessage::canvas).field("animator", &EventCompleteMessage::animator);
}

void EventCompleteMessage::Write(const char* name, const std::string& text) {
    if (const Ref<Object> place = canvas->Find(name))
        if (const Ref<Text> label = place->Get<Text>())
            label->text = MyExtensions::LocOrNot(text);
}

void EventCompleteMessage::Reveal(const char* name, bool shown) {
    if (const Ref<Object> part = canvas->Find(name))
        part->Switch(shown);
}

void EventCompleteMessage::Open() {
    canvas->Switch(true);
    if (animator)
        animator->Play("EventComplete");
}

void EventCompleteMessage::Show(const std::string& title, const std::string& body, int placeOrTick,
                                const std::string& ordinal) {
    Write("Text_Title", title);
    Write("Text_Body", body);
    const bool dot = ordinal == "."; // belongs to the figure; letters stand small beside it
    Write("Text_PosA", std::to_string(placeOrTick) + (dot ? "." : ""));
    Write("Text_PosB", dot ? "" : ordinal);
    Reveal("POS", placeOrTick > 0);
    Reveal("TICK", placeOrTick < 0);
    Reveal("STOPWATCH", false);
    Open();
}

void EventCompleteMessage::ShowHotlap(const std::string& title, const std::string& body,
                                      const std::string& time) {
    Write("Text_Title", title);
    Write("Text_Body", body);
    Write("Text_Time", time);
    Reveal("POS", false);
    Reveal("TICK", false);
    Reveal("STOPWATCH", true);
    Open();
}

void EventCompleteMessage::Hide() {
    canvas->Switch(false);
}
