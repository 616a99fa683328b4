#include "game/story/waterfalls.h"
#include "engine/base/log.h"
#include "game/core/data/career.h"
#include "game/core/data/context.h"
#include "game/core/flow/pump.h"
#include "game/events/world_event.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/story/facts.h"
#include "game/tweaks/career.h"
#include "game/tweaks/garage.h"
#include "game/tweaks/story.h"

void PreRaceWaterfall::Describe(Type<PreRaceWaterfall>& type) {
    type.field("waterfall", &PreRaceWaterfall::waterfall);
}

void RaceEventsWaterfall::Describe(Type<RaceEventsWaterfall>& type) {
    type.field("waterfall", &RaceEventsWaterfall::waterfall);
}

void PreRaceWaterfall::ResetEverythingPriorToRace() {
    TWK::ShadyOutcome.clear();
    TWK::PhoneCallFallout.clear();
    TWK::ComponentToFail.clear();
}

Routine PreRaceWaterfall::CheckWaterfall() {
    const Ref<WorldEvent> race = WorldEvent::Current();
    if (!race || std::exchange(told, race) != race) {
        ResetEverythingPriorToRace();
        waterfall->LoadCareer();
        if (Story::RaceType() != "TestDrive") {
            co_await FailsafeCoroutine::Start(*this, waterfall->Check(), {}, true);
            TWK::StaffMadeEcstatic = 0;
        }
        waterfall->SaveCareer();
    }
    CareerData::Save("");
    Hullabaloo::AutoPlay("EngineRev");
    FlowPump::Message("WaterfallDone");
}

Routine RaceEventsWaterfall::CheckWaterfall() {
    TWK::NewsTitleString.clear(); // yesterday's paper
    waterfall->LoadCareer();
    co_await FailsafeCoroutine::Start(*waterfall, waterfall->Check(), {}, true);
    waterfall->SaveCareer();
    TWK::ShadyOutcome.clear();
    TWK::PhoneCallFallout.clear();
    CareerData::Save("");
    FlowPump::Message("WaterfallDone");
}

Routine PitWallNewsDroplet::Check() {
    LoadCareer();
    TWK::RivalPrankFallout.clear();
    TWK::RivalPrankDriver = -1;
    co_await FailsafeCoroutine::Start(*this, passStreams[0]->Check(), {}, true);
    Log(Level::Information, "Cleaning up after pwn");
    CleanUp();
}

void PitWallNewsDroplet::CleanUp() {
    TWK::PhoneCallFallout.clear();
    Context::Box("NewsOpp1", nullptr);
    FlowPump::Message("PitWallNewsDone");
    SaveCareer();
}
