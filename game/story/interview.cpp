#include "game/story/interview.h"
#include "engine/canvas/control.h"
#include "engine/scene/search.h"
#include "game/career/team_data.h"
#include "game/core/data/context.h"
#include "game/core/flow/pump.h"
#include "game/core/text/scene_texts.h"
#include "game/input/triggers.h"
#include "game/race/racing_context.h"
#include "game/story/facts.h"
#include "game/tweaks/hints.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/story.h"

void Interview::Describe(Type<Interview>& type) {
    type.field("interviewTitle", &Interview::interviewTitle);
    type.field("interviewText", &Interview::interviewText);
    type.field("opt1Text", &Interview::opt1Text).field("opt2Text", &Interview::opt2Text);
    type.field("cameraObject", &Interview::cameraObject);
    type.field("interviewWaterfall", &Interview::interviewWaterfall);
    type.operation("AnswerDilemma", &Interview::AnswerDilemma);
    type.operation("ShowButtons", &Interview::ShowButtons);
}

void Interview::OnCreated() {
    inst = this;
}

void Interview::ResetInterview() {
    TWK::ShowInterviewFX = TWK::ShowInterviewOppLogo = 0;
    TWK::ShowInterviewOpp1Logo = TWK::ShowInterviewOpp2Logo = 0;
    TWK::InterviewFallout.clear();
    TWK::HeadlineNewsTitle.clear();
    TWK::HeadlineNewsBody.clear();
}

Routine Interview::CheckInterviewWaterfall() {
    ResetInterview();
    Story::Reseed(Owner().InWorld());
    interviewWaterfall->LoadCareer();
    co_await FailsafeCoroutine::Start(*this, interviewWaterfall->Check(), {}, true);
    interviewWaterfall->SaveCareer();
    FlowPump::Message("InterviewOver");
}

// ---- one question ----

namespace {
void BoxDriver(const char* box, const Ref<TeamData>& team) {
    if (team)
        Context::Box(box, team->driver.Get());
}

Ref<Control> ButtonOf(const Ref<Object>& answer) {
    return Below<Control>(*answer);
}

void Label(const Ref<Object>& answer, const std::string& key) {
    MyExtensions::SetChildText(*answer, "Label", key);
}
} // namespace

Routine Interview::DoInterview(Question question) {
    BoxDriver("InterviewOpp", question.rival);
    BoxDriver("InterviewOpp1", question.rival);
    BoxDriver("InterviewOpp2", question.otherRival);
    MyExtensions::SetLocalisedText(*interviewTitle, Locale::Get(question.title));
    MyExtensions::SetLocalisedText(*interviewText, Locale::Get(question.body));
    Label(opt1Text, question.first);
    Label(opt2Text, question.second);

    const bool choice = !question.second.empty();
    TWK::InterviewNewsButton = choice ? 0 : 1;
    if (choice && TWK::FirstTimeHintInterview == 2)
        TWK::FirstTimeHintInterview = 1;
    const bool both = question.rival && question.otherRival;
    TWK::ShowInterviewOppLogo = question.rival && !both ? 1 : 0;
    TWK::ShowInterviewOpp1Logo = TWK::ShowInterviewOpp2Logo = both ? 1 : 0;
    TWK::ShowInterviewFX = question.rival ? 0 : 1;

    if (RacingContextManager::inst)
        RacingContextManager::inst->DisableRaceCameras();
    if (cameraObject)
        cameraObject->Switch(true);

    ShowButtons(choice ? 3 : 1);
    for (const Ref<Object>& answer : {opt1Text, opt2Text})
        ButtonOf(answer)->Allow(true);
    TWK::InterviewAnswer = -1;
    canAnswer = true;
    co_await Until([] { return TWK::InterviewAnswer != -1; });
    canAnswer = false;

    // For a moment the player sees what he has said.
    ButtonOf(TWK::InterviewAnswer == 1 ? opt2Text : opt1Text)->Allow(false);
    const NoInput hold;
    co_await Seconds(1);
}

void Interview::AnswerDilemma(int answer) {
    if (canAnswer)
        TWK::InterviewAnswer = answer;
}

void Interview::ShowButtons(int mask) {
    opt1Text->Switch(mask & 1);
    opt2Text->Switch(mask & 2);
}
