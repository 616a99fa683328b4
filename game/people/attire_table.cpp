#include "game/people/attire_table.h"
#include "engine/stage/stage.h"
#include "game/career/car_colours.h"
#include "game/career/cast_list.h"
#include "game/career/tier_context.h"
#include "game/core/data/cont.h"
#include "game/tweaks/driver.h"

namespace {
constexpr int Size = 16, Low = 12, Part = 4; // pixels: of the picture, where its colours begin, of one colour
}

void PlayerAttireTable::Describe(Type<PlayerAttireTable>& type) {
    type.field("clothing", &PlayerAttireTable::clothing).field("skin", &PlayerAttireTable::skin);
    type.field("hairMat", &PlayerAttireTable::hairMat);
}

// Beside the two colours lie paper, and then what all suits share: white to black.
void PlayerAttireTable::OnCreated() {
    inst = this;
    driverClothingTexture = std::make_shared<Texture>(Size, Size, Texture::Pixel(255));
    driverClothingTexture->smooth = driverClothingTexture->blurs = false;
    constexpr float trims[] = {1, 0.78f, 0.56f, 0.09f};
    for (int y = Low; y < Size; ++y)
        for (int x = 0; x < Part; ++x) {
            driverClothingTexture->Set(2 * Part + x, y, {1, 0.96f, 0.86f, 1});
            driverClothingTexture->Set(3 * Part + x, y, {trims[x], trims[x], trims[x], 1});
        }
    SetDriverClothingColours({1, 0.58f, 0.15f, 1}, {0.16f, 0.18f, 0.23f, 1});
    static const Name Main("_MainTex");
    Stage& stage = Owner().InWorld().Use<Stage>();
    for (const std::string& suit : clothing)
        stage.FindMaterial(suit, &Owner())->Set(Main, driverClothingTexture);
}

// The player's suit has the colours of his league's car; he may be choosing both just now.
void PlayerAttireTable::OnFrame() {
    const Ref<TierContext> tier = CONT::Tier;
    const Ref<RacingDriver> player = CastList::inst ? CastList::inst->thePlayer : Ref<RacingDriver>();
    if (!tier || !player || clothing.empty())
        return;
    SetDriverClothingColours(CarColourTable::Get(tier->suitColA), CarColourTable::Get(tier->suitColB));
    const int wanted = std::clamp(TWK::ProfileAttire, 1, static_cast<int>(clothing.size()));
    if (std::exchange(worn, wanted) == wanted && player->suitMaterial)
        return;
    player->suitMaterial =
        Owner().InWorld().Use<Stage>().FindMaterial(clothing[static_cast<std::size_t>(wanted - 1)], &Owner());
    player->appearance = {}; // whoever shows him dresses him anew
}

std::shared_ptr<Material> PlayerAttireTable::OwnSuit(int number, const Colour& a, const Colour& b) {
    if (!inst || inst->clothing.empty())
        return nullptr;
    const int last = static_cast<int>(inst->clothing.size());
    const std::string& name = inst->clothing[static_cast<std::size_t>(std::clamp(number, 1, last) - 1)];
    const auto suit =
        std::make_shared<Material>(*inst->Owner().InWorld().Use<Stage>().FindMaterial(name, &inst->Owner()));
    const auto colours = std::make_shared<Texture>(*inst->driverClothingTexture);
    SetDriverClothingColours(a, b, colours.get());
    static const Name Main("_MainTex");
    suit->Set(Main, colours);
    return suit;
}

void PlayerAttireTable::SetDriverClothingColours(const Colour& a, const Colour& b, Texture* into) {
    if (!into)
        into = inst ? inst->driverClothingTexture.get() : nullptr;
    if (!into || (into->Get(0, Low) == a && into->Get(Part, Low) == b))
        return;
    for (int y = Low; y < Size; ++y)
        for (int x = 0; x < Part; ++x) {
            into->Set(x, y, a);
            into->Set(x + Part, y, b);
        }
    into->Changed();
}
