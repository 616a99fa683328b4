#include "game/screens/finance.h"
#include "game/core/text/ordinals.h"
#include "game/core/text/scene_texts.h"
#include "game/core/tools/search.h"
#include "game/tweaks/twk.h"

void Screen_Finance::Enter(int racePosition, bool goalSuccess) {
    for (const Ref<Control>& button : {continueButton, trophyButton})
        if (button)
            button->Allow(false);
    SceneScreen::Enter();
    const std::string suffix =
        Ordinals::Get(racePosition, "FINANCE", ContextQuery("Player.Gender").AsString());
    MyExtensions::SetChildText(Owner(), "Text_PosA", std::to_string(racePosition));
    MyExtensions::SetChildText(Owner(), "Text_PosB", suffix);
    for (const auto& [sign, shown] : {std::pair("POS", goalSuccess), std::pair("NO_AWARD", !goalSuccess)})
        if (const Ref<Object> mark = MyExtensions::FindInChildren(Owner(), sign))
            mark->Switch(shown);
}

void Screen_Finance::LaunchBux(int amount) {
    if (amount > 0)
        TWK::UpdateBux = 1; // the counter in the header follows
}

void Screen_Finance::LaunchTrophy() {
    ++TWK::FinanceScreenTrophies;
}

void Screen_Finance::Describe(Type<Screen_Finance>& type) {
    type.base<SceneScreen>().field("continueButton", &Screen_Finance::continueButton);
    type.field("trophyButton", &Screen_Finance::trophyButton);
}
