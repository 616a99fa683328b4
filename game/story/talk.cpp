#include "game/story/talk.h"
#include "engine/canvas/control.h"
#include "game/core/flow/pump.h"
#include "game/core/text/scene_texts.h"
#include "game/core/tools/search.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/race/presses.h"
#include "game/tweaks/career.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/story.h"
#include "game/ui/loading.h"
#include "game/ui/menu_stack.h"
#include "game/ui/widgets/doodad.h"

namespace {
constexpr double AfterTalk = 2; // seconds in which the player sees what his answer did to the caller

// The first of two answers, which is the one that costs.
void AllowToPay(Object& screen, bool allowed) {
    const Ref<Object> two = MyExtensions::FindInChildren(screen, "2 Button Layout");
    if (const Ref<Control> pay = two ? MyExtensions::GetComponentInChild<Control>(*two, "Button1") : nullptr)
        pay->Allow(allowed);
}
} // namespace

int Answer() {
    return TWK::CallOutcome;
}

void Show(const Talk& call) {
    TWK::CallOutcome = -1;
    TWK::PhoneButtonSet = call.second.empty() ? 0 : 1;
    TWK::PhoneOpt1 = call.first;
    TWK::PhoneOpt2 = call.second;
    if (call.showsMood)
        TWK::PhoneShowRel = *call.showsMood;
    if (call.price > 0)
        TWK::HeaderBux = 1;
    if (call.caller)
        Context::Box("Caller", call.caller);
    if (!call.text.empty())
        MyExtensions::SetChildText(*call.screen, "Text_Body", call.text);
    AllowToPay(*call.screen, TWK::Bux >= call.price);
    MenuStack::SHideAndPush(call.screen);
    if (!call.screen->Active())
        throw Fault("nobody can see " + call.screen->Path());
    if (const Ref<DoodadPump> rules = call.screen->Get<DoodadPump>())
        rules->ForceUpdate(); // the right buttons from the first picture on
}

Routine Answered() {
    co_await Until([] { return Answer() > 0; });
}

Routine Ring(Talk call) {
    Show(call);
    return Answered();
}

Routine HangUp(bool good, Ending ending) {
    Hullabaloo::AutoPlay(good ? "PhoneHangUpGood" : "PhoneHangUpBad");
    return LeaveScreen(ending);
}

Routine LeaveScreen(Ending ending) {
    if (ending != Ending::Quick)
        co_await SecondsOrPress(&FlowPump::inst->Owner().InWorld(), AfterTalk);
    if (ending == Ending::Fades)
        co_await LoadingScreen::ConcealAndWait();
    MenuStack::SPop();
}
