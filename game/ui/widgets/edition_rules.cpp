#include "game/ui/widgets/edition_rules.h"

// ---- shown and hidden ----

void SetSKUDotVis::Pump() {
    if (skus.Matches())
        SetGelDotVis::Pump();
    else if (autoHide && Owner().Switched())
        SetState(false);
}

void SetSKUDotVis::Describe(Type<SetSKUDotVis>& type) {
    type.base<SetGelDotVis>().field("skus", &SetSKUDotVis::skus).field("autoHide", &SetSKUDotVis::autoHide);
}

void SetSKUDotVis_MultiAnd::Pump() {
    if (skus.Matches())
        SetGelDotVis_MultiAnd::Pump();
    else if (autoHide)
        Owner().Switch(false);
}

void SetSKUDotVis_MultiAnd::Describe(Type<SetSKUDotVis_MultiAnd>& type) {
    using Self = SetSKUDotVis_MultiAnd;
    type.base<SetGelDotVis_MultiAnd>().field("skus", &Self::skus).field("autoHide", &Self::autoHide);
}

void SetSKUDotEnabled::SetState(bool state) {
    for (const Ref<Component>& component : components)
        component->Switch(state);
}

void SetSKUDotEnabled::Describe(Type<SetSKUDotEnabled>& type) {
    type.base<SetSKUDotVis>().field("components", &SetSKUDotEnabled::components);
}

// ---- another layout ----

bool SkuLayout::Matches() const {
    return skus.Matches() && (SKUManager::isWidescreen ? applyToWidescreen : applyToTablets);
}

void SkuLayout::Apply(Object& object) const {
    const Object& model = reference->Owner();
    object.scale = model.scale;
    const Ref<Rect> own = object.Get<Rect>();
    if (alsoSyncRect) {
        own->hold = reference->hold;
        own->position = reference->position;
        own->size = reference->size;
    } else {
        object.at = model.at;
    }
}

template <class T> void SkuLayout::Describe(Type<T>& type) {
    type.field("reference", &T::reference).field("skus", &T::skus).field("alsoSyncRect", &T::alsoSyncRect);
    type.field("applyToWidescreen", &T::applyToWidescreen).field("applyToTablets", &T::applyToTablets);
}

void SetSkuDotScale::OnLate() {
    if (Matches() && (!rule.Bound() || rule.Test()))
        Apply(Owner());
}

void SetSkuDotScale::Describe(Type<SetSkuDotScale>& type) {
    SkuLayout::Describe(type.base<SetGelDotVis>());
}

void SetSkuDotScale_MultiAnd::OnLate() {
    if (Matches() && PerformCheck(false))
        Apply(Owner());
}

void SetSkuDotScale_MultiAnd::Describe(Type<SetSkuDotScale_MultiAnd>& type) {
    SkuLayout::Describe(type.base<SetGelDotVis_MultiAnd>());
}

// ---- letters and pointers ----

void SetSkuDotFontSize::OnCreated() {
    const Ref<Text> text = Owner().Get<Text>();
    if (!text || !applicableSKUs.Matches())
        return;
    if (maxFontSize != 0)
        text->size = maxFontSize;
    if (minFontSize != 0)
        text->least = minFontSize;
}

void SetSkuDotFontSize::Describe(Type<SetSkuDotFontSize>& type) {
    type.field("applicableSKUs", &SetSkuDotFontSize::applicableSKUs);
    type.field("maxFontSize", &SetSkuDotFontSize::maxFontSize)
        .field("minFontSize", &SetSkuDotFontSize::minFontSize);
}

void SkuCursorHide::OnStarted() {
    for (const Ref<Graphic>& image : images)
        image->Switch(sku.Matches());
}

void SkuCursorHide::Describe(Type<SkuCursorHide>& type) {
    type.field("sku", &SkuCursorHide::sku).field("images", &SkuCursorHide::images);
}
