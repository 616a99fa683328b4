// Large numbers before the start, and the word to go.
#pragma once
#include "engine/canvas/text.h"

class Motion;

class StartCountdown : public Component {
public:
    Ref<Text> text;
    Ref<Motion> stamp; // played for each number
    std::string go = "[GO]";
    float stays = 1; // seconds that the word stays
    void OnStarted() override;
    static void Describe(Type<StartCountdown>& type);

private:
    Routine Count();
    void Show(const std::string& what, const char* sound);
};
