#include "game/story/staff_moods.h"
#include "engine/base/log.h"
#include "game/career/cast_list.h"
#include "game/core/text/loc.h"
#include "game/core/text/scene_texts.h"
#include "game/core/tools/chance.h"
#include "game/input/platform.h"
#include "game/story/phone_call.h"
#include "game/story/talk.h"
#include "game/tweaks/career.h"
#include "game/tweaks/race.h"
#include "game/tweaks/story.h"
#include "game/ui/menu_stack.h"

using MyExtensions::Loc;
using MyExtensions::WithParams;

void StaffLeavingDroplet::Describe(Type<StaffLeavingDroplet>& type) {
    type.base<CooldownDroplet>().field("callScreen", &StaffLeavingDroplet::callScreen);
    type.field("falloutPercentage", &StaffLeavingDroplet::falloutPercentage);
}
void StaffAccidentDroplet::Describe(Type<StaffAccidentDroplet>& type) {
    type.base<CooldownDroplet>().field("callScreen", &StaffAccidentDroplet::callScreen);
}
void DilemmaDroplet::Describe(Type<DilemmaDroplet>& type) {
    type.base<CooldownDroplet>().field("dilemmaScreen", &DilemmaDroplet::dilemmaScreen);
    type.operation("ChooseOutcome", &DilemmaDroplet::ChooseOutcome);
}

namespace {
struct Post {
    CharType type;
    IntTweak& quitChance;   // percent
    CharType first, second; // who may warn of him
};
const Post Posts[] = {
    {CharType::Engineer, TWK::_EngineerQuitChance, CharType::PitCrew, CharType::Commercial},
    {CharType::Commercial, TWK::_CommercialQuitChance, CharType::PitCrew, CharType::Engineer},
    {CharType::PitCrew, TWK::_PitCrewQuitChance, CharType::Engineer, CharType::Commercial}};

Ref<StaffCharacter> Holder(CharType post) {
    return CastList::inst->GetHiredStaff(post);
}

bool AllWork() {
    return CastList::inst->FunctionalStaff() == static_cast<int>(std::size(Posts));
}
} // namespace

// ---- leaving ----

bool StaffLeavingDroplet::SomebodyQuits() {
    for (const Post& post : Posts)
        if (const Ref<StaffCharacter> holder = Holder(post.type); holder->id != 0 && holder->quitRisk) {
            caller = disgruntled = holder;
            if (Percent() < post.quitChance.value)
                return true;
        }
    return false;
}

bool StaffLeavingDroplet::SomebodyWarns() {
    constexpr float Miserable = -2.667f;
    for (const Post& post : Posts) {
        const Ref<StaffCharacter> holder = Holder(post.type);
        if (holder->id == 0 || holder->beenUnhappy || holder->happiness > Miserable)
            continue;
        disgruntled = holder;
        caller = Holder(Percent() < 50 ? post.first : post.second);
        return caller->Functional();
    }
    return false;
}

bool StaffLeavingDroplet::CooledDown() {
    return SomebodyQuits() ? CooldownDroplet::CooledDown() : SomebodyWarns();
}

void StaffLeavingDroplet::Quit() {
    TriggerCooldownMidWaterfall(Owner().InWorld(), "CheckNewStaff", Cooldown::GPs, 1); // who fills the post
    CastList::inst->StaffQuit(disgruntled);
    if (Percent() >= falloutPercentage)
        return;
    TWK::PhoneCallFallout = "[STAFF_LEAVE_FALLOUT]";
    TWK::PhoneFalloutCaller = disgruntled->fullNameHidden;
    Context::Box("FalloutChar", disgruntled.Get());
}

Routine StaffLeavingDroplet::Execute() {
    const bool resigns = caller == disgruntled;
    Talk call{callScreen, caller.Get(), "[STAFF_LEAVE_REQUEST]", Loc("[STAFF_LEAVE_OKAY]"), {}};
    if (resigns) {
        disgruntled->quitRisk = false;
        Log(Level::Information, "Showing staff quit screen");
    } else {
        disgruntled->beenUnhappy = true;
        Context::Box("Disgruntled", disgruntled.Get());
        call.text = "[UNHAPPY_STAFF_SACK_CHOICE]";
        call.first = Loc("[DO_NOTHING]");
        call.second = Loc(WithParams("[SACK_STAFF]", UpperCase(disgruntled->firstName)));
        Log(Level::Information, "Showing staff sack screen");
    }
    co_await Ring(std::move(call));
    co_await HangUp(false, Ending::Quick);
    if (resigns || Answer() == 2)
        Quit();
}

// ---- accidents ----

// Who is clumsy hurts himself, who is a menace somebody else.
bool StaffAccidentDroplet::ByTheirNature() {
    for (const Post& post : Posts)
        if (const Ref<StaffCharacter> holder = Holder(post.type); holder->AccidentProne()) {
            caller = perpetrator = holder;
            return true;
        }
    for (const Post& post : Posts)
        if (const Ref<StaffCharacter> holder = Holder(post.type); holder->Menace(caller)) {
            perpetrator = holder;
            return true;
        }
    return false;
}

bool StaffAccidentDroplet::CooledDown() {
    constexpr int Harmless = 6; // races at the start of a career
    caller = Holder(Posts[Chance().Whole(0, 3)].type);
    perpetrator = Holder(Posts[Chance().Whole(0, 3)].type);
    if (Percent() != 0 || TWK::CareerRaces < Harmless)
        return ByTheirNature() && CooldownDroplet::CooledDown();
    if (!AllWork())
        return false;
    const StaffCharacter::Traits& traits = caller->personality;
    const bool careful = traits.special == StaffCharacter::Special::AccidentProne && traits.specialAmount < 0;
    if (careful && traits.specialAmount < static_cast<float>(Chance().Whole(-100, 0)))
        return false;
    return CooldownDroplet::CooledDown();
}

Routine StaffAccidentDroplet::Execute() {
    TriggerCooldown();
    const bool alone = caller == perpetrator;
    caller->injured = 1;
    caller->ContextSet("RelModSpread", alone ? -0.5f : -1.0f);
    if (!alone)
        Context::Box("Perpetrator", perpetrator.Get());
    Context::Box("Caller", caller.Get()); // whom the text speaks of
    Talk call{callScreen,
              caller.Get(),
              alone ? caller->AccidentSelfString() : perpetrator->AccidentOtherString(),
              Loc("[END_CALL]"),
              {}};
    co_await Ring(std::move(call));
    co_await HangUp(false, Ending::Quick);
}

// ---- dilemmas ----

void DilemmaDroplet::ChooseOutcome(int choice) {
    if (outcome == -1)
        outcome = choice;
}

bool DilemmaDroplet::CooledDown() {
    availableStaff.clear();
    for (const Post& post : Posts)
        if (const Ref<StaffCharacter> holder = Holder(post.type); holder->id > 0)
            availableStaff.push_back(holder);
    return availableStaff.size() >= 2 && TWK::StaffMadeEcstatic <= 1 && CooldownDroplet::CooledDown();
}

Routine DilemmaDroplet::Execute() {
    constexpr int Texts = 6, Pause = 2; // for each post; races between two dilemmas, at least
    const int turn = TWK::CareerRaces / Pause;
    RichPresence::SimpleRP("Dilemma");
    TriggerCooldown();
    outcome = -1;
    Shuffle(availableStaff, Owner().InWorld().FrameSeed(), 10);
    for (int number = 1; number <= 2; ++number) {
        const Ref<StaffCharacter> one = availableStaff[static_cast<std::size_t>(number - 1)];
        one->displayedHappiness = one->happiness;
        Context::Box("Dilemma" + std::to_string(number), one.Get());
        const std::string post = UpperCase(one->Contextualise("CharType").Text());
        const int wish = 1 + MyExtensions::ShuffledRange(turn, Texts); // no wish comes again soon
        MyExtensions::SetChildText(
            *dilemmaScreen, "DilemmaOpt" + std::to_string(number),
            Locale::GetAlt("[DILEMMA_" + post + "_" + std::to_string(wish) + "]", turn / Texts % 2), false);
    }
    Log(Level::Information, "Showing Dilemma Screen");
    MenuStack::SHideAndPush(dilemmaScreen);
    if (!dilemmaScreen->Active())
        throw Fault("nobody can see " + dilemmaScreen->Path());
    co_await Until([this] { return outcome > 0; });

    const StaffCharacter::Traits& traits = availableStaff[outcome == 1 ? 0 : 1]->personality;
    availableStaff[outcome == 1 ? 1 : 0]->ContextSet("RelModSpread",
                                                     TWK::DilemmaDown * traits.dilemmaNegativeMod);
    availableStaff[outcome == 1 ? 0 : 1]->ContextSet("RelModSpread",
                                                     TWK::DilemmaUp * traits.dilemmaPositiveMod);
    co_await LeaveScreen(Ending::Fades);
    PhoneCall::ResetBonusOfferDialog();
}
