#include "game/input/editions.h"
#include "engine/base/text.h"
#include "engine/input/input.h"
#include "game/tweaks/career.h"
#include "game/tweaks/screens.h"
#include "game/tweaks/settings.h"

void SKUManager::Describe(Type<SKUManager>&) {}

void SKUManager::OnFrame() {
    TWK::IncludeROWLang = 1;
    if (TWK::ForceRunningOnMobile == 1 && activeSKU != SKU::Android)
        activeSKU = SKU::IOS;
    const Vec2 screen = Owner().InWorld().Use<Input>().Devices().screen;
    isWidescreen = screen.y > 0 && screen.x / screen.y > 1.6666666f;
}

void SKUManager::InferLanguage() {
    if (TWK::Language == "")
        TWK::Language = "EN";
}

bool Read(std::string_view text, SKUMask& value) {
    using enum SKUManager::SKU;
    static constexpr Word words[] = {{"Steam", int(Steam)},   {"XBox", int(XBox)}, {"PS4", int(PS4)},
                                     {"Switch", int(Switch)}, {"IOS", int(IOS)},   {"Android", int(Android)},
                                     {"All", int(All)}};
    value = {};
    for (const std::string_view item : Split(text, ',')) {
        const Word* word = std::ranges::find(words, item, &Word::text);
        if (word == std::end(words))
            return false;
        value.flags |= word->value;
    }
    return true;
}

void SpawnBySKU::SKU::Describe(Type<SKU>& type) {
    type.field("sku", &SKU::sku).field("objectTemplate", &SKU::objectTemplate);
}

void SpawnBySKU::Describe(Type<SpawnBySKU>& type) {
    type.field("skus", &SpawnBySKU::skus);
}

void SpawnBySKU::OnCreated() {
    for (const SKU& each : skus)
        if (each.sku.Matches())
            Owner().InWorld().Copy(*each.objectTemplate, Owner());
}

void PersistentSwitch::PersistentForSKU::Describe(Type<PersistentForSKU>& type) {
    type.field("sku", &PersistentForSKU::sku).field("dependencies", &PersistentForSKU::dependencies);
}

void PersistentSwitch::Describe(Type<PersistentSwitch>& type) {
    type.field("persistentForSKUs", &PersistentSwitch::persistentForSKUs);
}

void PersistentSwitch::OnCreated() {
    for (const PersistentForSKU& each : persistentForSKUs)
        if (each.sku.Matches())
            for (const Ref<Object>& dependency : each.dependencies)
                Owner().InWorld().Copy(*dependency, Owner());
}

void SKUSimplify::Describe(Type<SKUSimplify>& type) {
    type.field("skus", &SKUSimplify::skus);
    type.field("toRemove", &SKUSimplify::toRemove).field("toDestroy", &SKUSimplify::toDestroy);
}

void SKUSimplify::OnCreated() {
    if (!skus.Matches())
        return;
    for (const Ref<Component>& component : toRemove)
        if (component)
            component->Destroy();
    for (const Ref<Object>& object : toDestroy)
        if (object)
            object->Destroy();
}

void SkuNav::Describe(Type<SkuNav>& type) {
    type.operation("SelectTransformMouseOver", &SkuNav::SelectTransformMouseOver);
    type.operation("SelectTransformMouseClick", &SkuNav::SelectTransformMouseClick);
}

void SkuNav::OnCreated() {
    for (const auto& component : Owner().Components())
        if (component->Info().FindOperation("SelectTransform"))
            target = component.get();
}

void SkuNav::SelectTransformMouseOver(Ref<Object> entry) {
    if (TWK::MobileControlMethod != 0)
        Select(entry);
}

void SkuNav::SelectTransformMouseClick(Ref<Object> entry) {
    if (TWK::MobileControlMethod != 1)
        Select(entry);
}

void SkuNav::Select(Ref<Object> entry) {
    Owner().InWorld().Invoke(*target, "SelectTransform", {"", entry});
}
