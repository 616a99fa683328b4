// What is there for the mouse goes as soon as the player takes a pad, and comes back when the mouse moves.
#pragma once
#include "engine/canvas/canvas.h"
#include "engine/canvas/graphic.h"
#include "game/input/players.h"

// Keeps the tweak of the same name at 1 while a pad is in use, and switches a canvas.
class MouseControllerHide : public Component {
public:
    Ref<Canvas> canvas;
    bool debugVisibility = false; // shown all the same
    void OnStarted() override { player = &PlayerInputWrapper::GetPlayer(0); }
    void OnFrame() override;
    static void Describe(Type<MouseControllerHide>& type);

private:
    bool PointerUsed();
    PlayerInputWrapper::Player* player = nullptr; // outlives every scene
    Vec2 oldMousePos;
    int firstEventFlag = 1; // the pointer is somewhere when a scene begins: that is no use of it
};

// Its first child is there while the pointer shall be seen.
class ShowHideMouse : public Component {
public:
    void OnFrame() override;
    static void Describe(Type<ShowHideMouse>&) {}
};

// Hides the first object here or below whose name has the pattern in it, also one that comes later.
class HideByName : public Component {
public:
    std::string pattern;
    void OnFrame() override;
    static void Describe(Type<HideByName>& type);

private:
    Ref<Object> cachedObject;
};

// Another sprite than the one that stands in a template.
class ImageExcluder : public Component {
public:
    std::string sprite;
    void OnCreated() override { Owner().Get<Image>()->sprite = sprite; }
    static void Describe(Type<ImageExcluder>& type);
};

class VideoExcluder : public Component { // marks an object for tools
public:
    static void Describe(Type<VideoExcluder>&) {}
};
