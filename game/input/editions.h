// The editions of the game: which one runs, and what of a scene belongs to which.
#pragma once
#include "engine/scene/object.h"

class SKUManager : public Component {
public:
    enum class SKU { Steam = 1, XBox = 2, PS4 = 4, Switch = 8, IOS = 16, Android = 32, All = 63 };

    static inline SKU activeSKU = SKU::Android;
    static inline bool isWidescreen = false; // wider than 5:3; from the first frame on

    static void Describe(Type<SKUManager>& type);
    void OnFrame() override;
    static void InferLanguage();
};

// Several editions: "Steam, Android".
struct SKUMask {
    int flags = 0;
    bool Matches() const { return (flags & static_cast<int>(SKUManager::activeSKU)) != 0; }
};
bool Read(std::string_view text, SKUMask& value);
constexpr const char* WhatIs(const SKUMask*) {
    return "editions like Steam, Android";
}

// Adds what an edition needs.
class SpawnBySKU : public Component {
public:
    struct SKU {
        SKUMask sku;
        Ref<Object> objectTemplate;
        static void Describe(Type<SKU>& type);
    };
    List<SKU> skus;
    static void Describe(Type<SpawnBySKU>& type);
    void OnCreated() override;
};

class PersistentSwitch : public Component {
public:
    struct PersistentForSKU {
        SKUMask sku;
        List<Ref<Object>> dependencies; // templates
        static void Describe(Type<PersistentForSKU>& type);
    };
    List<PersistentForSKU> persistentForSKUs;
    static void Describe(Type<PersistentSwitch>& type);
    void OnCreated() override;
};

// Takes away what an edition does not need.
class SKUSimplify : public Component {
public:
    SKUMask skus;
    List<Ref<Component>> toRemove;
    List<Ref<Object>> toDestroy;
    static void Describe(Type<SKUSimplify>& type);
    void OnCreated() override;
};

// Whether pointing at an entry of a list selects it, or only a click does.
class SkuNav : public Component {
public:
    static void Describe(Type<SkuNav>& type);
    void OnCreated() override;
    void SelectTransformMouseOver(Ref<Object> entry);
    void SelectTransformMouseClick(Ref<Object> entry);

private:
    void Select(Ref<Object> entry);
    Ref<Component> target; // the list on the same object
};
