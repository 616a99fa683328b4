#include "game/story/prompts.h"
#include "game/career/cast_list.h"
#include "game/core/data/career.h"
#include "game/story/phone_call.h"

// ---- once a career ----

bool OnboardingDroplet::Available(int prompt) const {
    const auto place = static_cast<std::size_t>(prompt);
    return place >= expired.size() || expired[place] == 'N';
}

void OnboardingDroplet::TickOff(int prompt) {
    const auto place = static_cast<std::size_t>(prompt);
    if (place >= expired.size())
        expired.resize(place + 1, 'N');
    expired[place] = 'Y';
}

bool OnboardingDroplet::CooledDown() {
    toShow = Available(static_cast<int>(Prompt::Sponsors)) ? Prompt::Sponsors : Prompt::None;
    return toShow != Prompt::None;
}

Routine OnboardingDroplet::Execute() {
    std::string prompt = "ONBOARD_SPONSORS";
    if (toShow == Prompt::Sponsors)
        co_await PhoneCall::GenericPrompt(CastList::inst->hiredCommercial, std::move(prompt));
    TickOff(static_cast<int>(toShow));
}

void OnboardingDroplet::SaveCareer() {
    CareerData::SaveString(Owner().GetName().Text() + "Expired", expired);
    Droplet::SaveCareer();
}

void OnboardingDroplet::LoadCareer() {
    expired = CareerData::LoadString(Owner().GetName().Text() + "Expired", std::string(61, 'N'));
    Droplet::LoadCareer();
}
