// The drawn head of whoever is in a box, with the face that he makes just now.
#pragma once
#include "engine/canvas/graphic.h"
#include "game/core/data/context.h"

class Portrait : public Component {
public:
    std::string box = "Caller";
    Ref<Image> image;

    void OnEnabled() override { OnFrame(); }
    void OnFrame() override;
    static void Describe(Type<Portrait>& type);
};

// "man3.happy"; the same person always has the same head.
std::string HeadOf(const Provider& who);
