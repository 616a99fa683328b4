// The banner that tells that an event is over, how it went, and the times of the laps.
//
// It writes into the texts below it by their names: Text_Title, Text_Body, Text_PosA and Text_PosB in POS,
// Text_Time, and TICK, STOPWATCH.
#pragma once
#include "engine/scene/object.h"

class Animator;

class EventCompleteMessage : public Component {
public:
    Ref<Object> canvas;
    Ref<Animator> animator;

    // placeOrTick: above 0 a place, below 0 a tick, 0 neither.
    void Show(const std::string& title, const std::string& body, int placeOrTick, const std::string& ordinal);
    void ShowHotlap(const std::string& title, const std::string& body, const std::string& time);
    void Hide();
    static void Describe(Type<EventCompleteMessage>& type);

private:
    void Write(const char* name, const std::string& text);
    void Reveal(const char* name, bool shown);
    void Open();
};
