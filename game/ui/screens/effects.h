// Pictures that scroll or play like a film, and texts that fade, pulse or type themselves.
#pragma once
#include "engine/canvas/text.h"
#include "engine/stage/shape.h"

// ---- pictures on surfaces ----

class ScrollTex : public Component {
public:
    std::string sharedMaterial;           // everybody's; empty: the object's own copy of its material
    float ScrollX = 0.5f, ScrollY = 0.5f; // of the picture's size, a second
    int materialIndex = 1;                // of a shape's
    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<ScrollTex>& type);

private:
    std::shared_ptr<Material> material; // that moves
};

class AnimateTiledTexture : public Component { // a picture that holds the pictures of a film, row by row
public:
    int materialIndex = 1, columns = 2, rows = 2;
    float framesPerSecond = 10;
    int index = 0; // the one that shows
    void OnStarted() override;
    static void Describe(Type<AnimateTiledTexture>& type);

private:
    Routine Play();
    std::shared_ptr<Material> targetMaterial; // a copy of its own
};

class BlockMaterial : public Component { // a mesh and a material, kept for whoever draws it
public:
    std::string mesh, material;
    static void Describe(Type<BlockMaterial>& type);
};

// ---- texts ----

class FadeInText : public Component { // also in a pause
public:
    Ref<Text> text;
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    static void Describe(Type<FadeInText>& type);

private:
    float target = 1; // its alpha
};

class FastTextSize : public Component { // a mark: texts measure themselves only when they change
public:
    static void Describe(Type<FastTextSize>&) {}
};

class ScrollingText : public Component { // types itself, letter by letter
public:
    List<std::string> itemInfo;
    float textSpeed = 0.01f; // seconds a letter
    Ref<Text> itemInfoText;
    int currentDisplayingText = 0;
    void OnStarted() override;
    static void Describe(Type<ScrollingText>& type);

private:
    Routine Write();
};

class ColourPulse : public Component { // goes on in a pause
public:
    Ref<Text> text;
    float rate = 2;
    Colour colorA, colorB;
    void OnFrame() override;
    static void Describe(Type<ColourPulse>& type);
};
