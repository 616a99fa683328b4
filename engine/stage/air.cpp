#include "engine/stage/air.h"
#include "engine/stage/stage.h"

Daylight Mix(const Daylight& from, const Daylight& to, float share) {
    Daylight mixed;
    for (Vec3 Daylight::*part : {&Daylight::sun, &Daylight::sunLight, &Daylight::above, &Daylight::below,
                                 &Daylight::zenith, &Daylight::horizon, &Daylight::glow,
                                 &Daylight::cloudBright, &Daylight::cloudDark, &Daylight::lampLight})
        mixed.*part = Mix(from.*part, to.*part, share);
    for (float Daylight::*part : {&Daylight::haze, &Daylight::exposure, &Daylight::lamps})
        mixed.*part = Mix(from.*part, to.*part, share);
    return mixed;
}

std::vector<Word> Words(Air::Fog) {
    return {{"haze", 0}, {"linear", 1}, {"exponential", 2}, {"squared", 3}};
}

void Sky::OnEnabled() {
    Stage& stage = Owner().InWorld().Use<Stage>();
    Enter(stage.skies, this);
    stage.air.wet = wet;
}

void Sky::OnDisabled() {
    Stage& stage = Owner().InWorld().Use<Stage>();
    Leave(stage.skies, this);
    if (stage.skies.empty()) { // a menu's cars stand in no night that was raced in
        stage.air.daylight = {};
        stage.air.wet = 0;
    }
}

void Sky::Describe(Type<Sky>& type) {
    type.field("from", &Sky::from).field("to", &Sky::to).field("blend", &Sky::blend).field("wet", &Sky::wet);
    type.field("lowFrom", &Sky::lowFrom).field("lowTo", &Sky::lowTo).field("lowBlend", &Sky::lowBlend);
}
