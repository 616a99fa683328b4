#include "game/ui/menu_stack.h"
#include "engine/base/log.h"
#include "engine/canvas/hand.h"
#include "game/core/flow/pump.h"
#include "game/core/tools/search.h"
#include "game/ui/loading.h"

void MenuStack::Describe(Type<MenuStack>& type) {
    type.field("wipeableParent", &MenuStack::wipeableParent).field("wipe", &MenuStack::wipe);
    type.field("redirectToFlowSystem", &MenuStack::redirectToFlowSystem);
    type.operation("ResetStack", &MenuStack::ResetStack).operation("Push", &MenuStack::Push);
    type.operation("HideAndPush", &MenuStack::HideAndPush).operation("Pop", &MenuStack::Pop);
    type.operation("Remove", &MenuStack::Remove);
}

void MenuStack::OnCreated() {
    if (!inst)
        inst = this;
}

// ---- what all of them are made of ----

Ref<Object> MenuStack::FindScreen(std::string_view name) {
    const Ref<Object> screen = MyExtensions::FindEvenInactive(inst->Owner().InWorld(), name);
    if (!screen)
        Log(Level::Warning, "Failed to Hide and push " + std::string(name));
    return screen;
}

void MenuStack::Wipe(const Object& screen) {
    if (wipe && wipeableParent && screen.Parent() == wipeableParent)
        wipe->Play("Wipe");
}

Ref<Object> MenuStack::Top() {
    while (!stack.empty() && !stack.back())
        stack.pop_back(); // it was destroyed
    return stack.empty() ? Ref<Object>() : stack.back();
}

void MenuStack::HideTop() {
    if (const Ref<Object> top = Top())
        top->Switch(false);
}

// What leaves may push and pop in its turn: that is for the new stack.
void MenuStack::HideAll() {
    const List<Ref<Object>> leaving = std::exchange(stack, {});
    for (const Ref<Object>& screen : leaving)
        if (screen)
            screen->Switch(false);
}

void MenuStack::TakeTop() {
    const Ref<Object> top = Top();
    if (!top)
        return;
    stack.pop_back();
    top->Switch(false);
}

void MenuStack::Put(Ref<Object> screen) {
    stack.push_back(screen);
    Owner().InWorld().Use<Screen>().HandOf(0).Forget(*screen);
    screen->Switch(true);
}

// ---- for the game's code ----

Ref<Object> MenuStack::SHideAndPush(std::string_view name) {
    if (!inst)
        return {};
    LoadingScreen::Reveal();
    Log(Level::Information, "Hiding and pushing " + std::string(name));
    const Ref<Object> screen = FindScreen(name);
    return screen ? SHideAndPush(screen) : screen;
}

Ref<Object> MenuStack::SHideAndPush(Ref<Object> screen) {
    if (!inst || !screen)
        return screen;
    LoadingScreen::Reveal();
    inst->Wipe(*screen);
    inst->HideTop();
    inst->Put(screen);
    return screen;
}

Ref<Object> MenuStack::SPush(std::string_view name) {
    if (!inst)
        return {};
    Log(Level::Information, "Pushing " + std::string(name));
    const Ref<Object> screen = FindScreen(name);
    return screen ? SPush(screen) : screen;
}

Ref<Object> MenuStack::SPush(Ref<Object> screen) {
    if (!inst || !screen)
        return screen;
    inst->Wipe(*screen);
    inst->Put(screen);
    return screen;
}

Ref<Object> MenuStack::Push(std::string_view name) {
    if (!inst)
        return {};
    LoadingScreen::Reveal();
    const Ref<Object> screen = FindScreen(name);
    return screen ? SPush(screen) : screen;
}

Ref<Object> MenuStack::ResetStack(std::string_view name) {
    const Ref<Object> screen = inst ? FindScreen(name) : Ref<Object>();
    if (!screen)
        return {};
    inst->HideAll();
    inst->Put(screen);
    return screen;
}

Ref<Object> MenuStack::SPop() {
    if (!inst || !inst->Top())
        return {};
    inst->TakeTop();
    const Ref<Object> top = inst->Top();
    if (!top)
        return {};
    inst->Wipe(*top);
    top->Switch(true);
    return top;
}

// ---- for buttons ----

bool MenuStack::Redirect(const std::string& message) const {
    if (redirectToFlowSystem)
        FlowPump::Message(message);
    return redirectToFlowSystem;
}

void MenuStack::ResetStack(Ref<Object> screen) {
    if (Redirect("GoToMenu_" + screen->GetName().Text()))
        return;
    Live().HideAll();
    Live().Push(screen);
}

void MenuStack::Push(Ref<Object> screen) {
    if (!Redirect("GoToMenu_" + screen->GetName().Text()))
        Live().Put(screen);
}

void MenuStack::HideAndPush(Ref<Object> screen) {
    if (Redirect("GoToMenu_" + screen->GetName().Text()))
        return;
    Live().HideTop();
    Live().Put(screen);
}

void MenuStack::Pop() {
    if (Redirect("MenuPop"))
        return;
    Live().TakeTop();
    if (const Ref<Object> top = Live().Top())
        top->Switch(true);
}

void MenuStack::Remove(Ref<Object> screen) {
    MenuStack& live = Live();
    screen->Switch(false);
    const auto place = std::ranges::find(live.stack, screen);
    if (place != live.stack.end())
        live.stack.erase(place);
    if (const Ref<Object> top = live.Top()) {
        live.Wipe(*top);
        top->Switch(true);
    }
}
