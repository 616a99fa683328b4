#include "game/ui/simple_fps.h"
#include "engine/base/log.h"
#include "engine/scene/world.h"
#include <cstdio>

void SimpleFPS::AddDebugString(const std::string& line) {
    Log(Level::Information, line);
    if (debugText)
        debugString += line + "\n";
}

void SimpleFPS::OnStarted() {
    debugText = internalDebugText;
    debugString.clear();
    if (debugText)
        debugText->text.clear();
    timer = Owner().InWorld().clock.RealTime();
}

void SimpleFPS::OnFrame() {
    if (debugText && debugText->text != debugString)
        debugText->text = debugString;
    ++frames;
    const double now = Owner().InWorld().clock.RealTime();
    if (now - timer <= 1)
        return;
    if (text)
        text->text = std::to_string(frames);
    frames = 0;
    timer = now;
}

void SimpleFPS::Describe(Type<SimpleFPS>& type) {
    type.link("text", &SimpleFPS::text, Link::Here);
    type.field("internalDebugText", &SimpleFPS::internalDebugText);
}

bool MyExtensions::Succeeded(int result, const std::string& operation) {
    char code[9];
    std::snprintf(code, sizeof code, "%08X", static_cast<unsigned>(result));
    SimpleFPS::AddDebugString(result >= 0 ? operation + " SUCCEEDED"
                                          : operation + " failed. Error code: hr=0x" + code);
    return result >= 0;
}

void MyExtensions::DebugStop(bool stop) {
    if (stop)
        Log(Level::Information, "STOPPING");
}
