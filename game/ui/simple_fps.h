// A corner of the screen for developers: how many frames a second has, and lines that any code may add.
#pragma once
#include "engine/canvas/text.h"

class SimpleFPS : public Component {
public:
    Ref<Text> text;              // the frames of the last second
    Ref<Text> internalDebugText; // the lines

    static void AddDebugString(const std::string& line); // also into the log; shown from the next frame on

    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<SimpleFPS>& type);

private:
    static inline std::string debugString;
    static inline Ref<Text> debugText;
    double timer = 0; // when the counting began
    int frames = 0;
};

namespace MyExtensions {
// What a platform's service answers: below 0 it failed. Either way a line tells.
bool Succeeded(int result, const std::string& operation);
void DebugStop(bool stop); // a place for a breakpoint that depends on something
} // namespace MyExtensions
