#include "game/flow/news.h"
#include "engine/base/text.h"
#include "game/career/staff_character.h"
#include "game/core/data/adapters.h"
#include "game/core/text/locale.h"
#include "game/flow/gift_shop.h"
#include "game/presentation/sound/music.h"
#include "game/tweaks/screens.h"

// The texts of headlines name their pictures: backdrop, box, expression, box, expression.
bool F_HeadlineNews_Segue::Prep() {
    TWK::HeadlineNewsTitle = Locale::Get(TWK::HeadlineNewsTitle);
    TWK::HeadlineNewsBody = Locale::Get(TWK::HeadlineNewsBody);
    const std::string pictures = Locale::translationMetadata;
    std::vector<std::string_view> items = Split(pictures, ',');
    if (items.empty())
        items.emplace_back();
    TWK::NewsBackdrop = items[0];
    TWK::NewsHeads = static_cast<int>(items.size() - 1) / 2;
    TWK::UseRaceSnap = items[0].empty();
    TWK::RenderNewsPicture = 1;
    for (std::size_t head = 0; head < 2 && head * 2 + 2 < items.size(); ++head) {
        const Provider who = ContextBox::Get(items[head * 2 + 1]).unboxed;
        Context::Box("News" + std::to_string(head + 1),
                     std::make_shared<ExpressionProxy>(who, std::string(items[head * 2 + 2])));
        const auto* staff = dynamic_cast<const StaffCharacter*>(who.Object());
        if (staff && staff->id == 0)
            return false;
    }
    return true;
}

FlowStep F_HeadlineNews_Segue::MoveOn() {
    if (HBMusic::inst)
        HBMusic::inst->Segue("MusicUI");
    return Step<F_HeadlineNews>();
}

FlowStep F_HeadlineNews::Pump() {
    constexpr int PictureFrames = 2;
    if (++frameCount > PictureFrames)
        TWK::RenderNewsPicture = 0;
    return Self();
}

FlowStep F_HeadlineNews::Message(const Packet& pack) {
    if (pack.name != "Continue")
        return Self();
    return Step<F_ExitThroughGiftShop_Segue>()->Scene(MasterSceneIndex::MainUIScene);
}
