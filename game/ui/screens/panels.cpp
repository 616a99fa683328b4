#include "game/ui/screens/panels.h"
#include "engine/canvas/hand.h"
#include "engine/routine/waits.h"
#include <algorithm>

namespace {
constexpr const char *k_OpenTransitionName = "Open", *k_ClosedStateName = "Closed";
} // namespace

void ScreenManager::Describe(Type<ScreenManager>& type) {
    type.field("initiallyOpen", &ScreenManager::initiallyOpen);
    type.operation("OpenPanel", &ScreenManager::OpenObject);
    type.operation("CloseCurrent", &ScreenManager::CloseCurrent);
}

void ScreenManager::OnEnabled() {
    if (initiallyOpen)
        OpenPanel(initiallyOpen);
}

void ScreenManager::OpenObject(Ref<Object> panel) {
    OpenPanel(panel->Get<Animator>());
}

void ScreenManager::OpenPanel(Ref<Animator> anim) {
    if (!anim || anim == m_Open)
        return;
    Object& panel = anim->Owner();
    panel.Switch(true);
    const Ref<Control> before = Owner().InWorld().Use<Screen>().HandOf(0).Selected();
    if (const Ref<Object> parent = panel.Parent())
        panel.MoveTo(*parent); // the last child lies above the others
    CloseCurrent();
    m_PreviouslySelected = before;
    m_Open = anim;
    anim->SetFlag(k_OpenTransitionName, true);
    const List<Ref<Control>> inside = panel.GetAll<Control>();
    const auto first = std::ranges::find_if(
        inside, [](const Ref<Control>& control) { return control->Running() && control->CanBeSelected(); });
    Select(first == inside.end() ? Ref<Control>() : *first);
}

void ScreenManager::CloseCurrent() {
    if (!m_Open)
        return;
    const Ref<Animator> closing = std::exchange(m_Open, {});
    closing->SetFlag(k_OpenTransitionName, false);
    Select(m_PreviouslySelected);
    StartRoutine(HideWhenClosed(closing));
}

void ScreenManager::Select(Ref<Control> control) {
    Owner().InWorld().Use<Screen>().HandOf(0).Select(control.Get());
}

// One that is opened again in the meantime stays.
Routine ScreenManager::HideWhenClosed(Ref<Animator> anim) {
    for (;;) {
        co_await NextFrame();
        if (!anim || anim->Flag(k_OpenTransitionName))
            co_return;
        if (!anim->Changing() && anim->Is(k_ClosedStateName))
            co_return anim->Owner().Switch(false);
    }
}
