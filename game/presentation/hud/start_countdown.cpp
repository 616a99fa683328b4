#include "game/presentation/hud/start_countdown.h"
#include "engine/animation/motion.h"
#include "engine/scene/search.h"
#include "game/core/flow/ready.h"
#include "game/core/text/loc.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/race/starter.h"
#include "game/tweaks/twk.h"
#include <cmath>

void StartCountdown::Describe(Type<StartCountdown>& type) {
    type.field("text", &StartCountdown::text).field("stamp", &StartCountdown::stamp);
    type.field("go", &StartCountdown::go);
    type.field("stays", &StartCountdown::stays);
}

void StartCountdown::OnStarted() {
    if (text)
        StartRoutine(Count());
}

void StartCountdown::Show(const std::string& what, const char* sound) {
    text->text = what;
    Hullabaloo::AutoPlay(sound);
    if (stamp)
        stamp->Play();
}

Routine StartCountdown::Count() {
    text->text.clear();
    co_await ReadySteady::WaitForIt("R_CanRev");
    const Clock& clock = Owner().InWorld().clock;
    const auto starter = FindFirst<RaceStarter>(Owner().InWorld()); // knows how long it takes
    const double green = clock.Time() + (starter ? starter->countdown : 0);
    for (int shown = 0; !ReadySteady::Check("R_CanDrive"); co_await NextFrame()) {
        const int left = static_cast<int>(std::ceil(green - clock.Time()));
        if (left > 0 && std::exchange(shown, left) != left)
            Show(std::to_string(left), "LightOn");
    }
    Show(MyExtensions::LocOrNot(go), "LightsOut");
    TWK::CheeringFactor = 20;
    co_await Seconds(stays);
    text->text.clear();
}
