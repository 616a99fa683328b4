#include "game/people/attire_table.h"
#include "engine/stage/stage.h"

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
