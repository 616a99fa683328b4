#include "game/screens/trophy_table.h"
#include "game/core/data/tweaks.h"
#include "game/core/text/loc.h"
#include "game/screens/event_cards.h"
#include "game/screens/rows.h"

void Screen_TrophyTable::Describe(Type<Screen_TrophyTable>& type) {
    type.base<SceneScreen>().field("goals", &Screen_TrophyTable::goals);
    type.field("places", &Screen_TrophyTable::places);
}

void Screen_TrophyTable::Enter() {
    SceneScreen::Enter();
    const Ref<WorldEvent> event = WorldEvent::Current();
    if (!event)
        return;
    ConfigRewardLines(*event, goals->GetAll<RewardsRow>(Among::All));
    SetRowText(Owner(), "Text_Event_Title", MyExtensions::Loc(event->EventTitle()));
    SetRowText(Owner(), "Text_Trophy_Total_Value",
               std::to_string(event->CurrentTrophies()) + "/" + std::to_string(event->MaxTrophies()));
    ShowPlaces(event->TierName(), event->countryId);
}

// Leagues do not race everywhere.
void Screen_TrophyTable::ShowPlaces(const std::string& league, const std::string& here) {
    constexpr std::string_view Slot = "Slot_Trophies_";
    for (const auto& slot : places->Children()) {
        const std::string place(slot->GetName().Text().substr(Slot.size())), path = place + "_" + league;
        const int total = Tweaks::AsInt(path + "_TrophiesTotal");
        slot->Switch(total > 0);
        SetRowText(*slot, "Text_Count",
                   std::to_string(Tweaks::AsInt(path + "_TrophiesComplete")) + "/" + std::to_string(total));
        ShowRowPart(*slot, "Active_Slot", place == here);
    }
}
