// Rules that hold in some editions of the game only, and what else of a screen differs between them.
#pragma once
#include "engine/canvas/text.h"
#include "game/input/editions.h"
#include "game/ui/widgets/visibility.h"

// In other editions the object is hidden, or left as it is.
class SetSKUDotVis : public SetGelDotVis {
public:
    SKUMask skus;
    bool autoHide = true;
    void Pump() override;
    static void Describe(Type<SetSKUDotVis>& type);
};

class SetSKUDotVis_MultiAnd : public SetGelDotVis_MultiAnd {
public:
    SKUMask skus;
    bool autoHide = true;
    void Pump() override;
    static void Describe(Type<SetSKUDotVis_MultiAnd>& type);
};

// Switches components instead of the object.
class SetSKUDotEnabled : public SetSKUDotVis {
public:
    List<Ref<Component>> components;
    void SetState(bool state) override;
    static void Describe(Type<SetSKUDotEnabled>& type);
};

// Another place and size for some editions and shapes of screen: those of a reference.
struct SkuLayout {
    Ref<Rect> reference;
    SKUMask skus;
    bool alsoSyncRect = false; // takes over how it holds on to its parent, and its size
    bool applyToWidescreen = true, applyToTablets = true;

    bool Matches() const;
    void Apply(Object& object) const;
    template <class T> static void Describe(Type<T>& type);
};

class SetSkuDotScale : public SetGelDotVis, public SkuLayout {
public:
    void Pump() override {}
    void OnLate() override; // a line that says nothing always holds
    static void Describe(Type<SetSkuDotScale>& type);
};

class SetSkuDotScale_MultiAnd : public SetGelDotVis_MultiAnd, public SkuLayout {
public:
    void Pump() override {}
    void OnLate() override; // no lines never hold
    static void Describe(Type<SetSkuDotScale_MultiAnd>& type);
};

// Larger or smaller letters. 0 leaves a size as it is.
class SetSkuDotFontSize : public Component {
public:
    SKUMask applicableSKUs;
    float maxFontSize = 0, minFontSize = 0;
    void OnCreated() override;
    static void Describe(Type<SetSkuDotFontSize>& type);
};

// Pictures of a pointer, for editions that have one.
class SkuCursorHide : public Component {
public:
    SKUMask sku;
    List<Ref<Graphic>> images;
    void OnStarted() override;
    static void Describe(Type<SkuCursorHide>& type);
};
