// Panels of which one is open at a time, apart from the stack of screens. Each has a state machine with the
// flag "Open" and the state "Closed", such as content/animation/Panel.xml.
#pragma once
#include "engine/animation/animator.h"
#include "engine/canvas/control.h"

class ScreenManager : public Component {
public:
    Ref<Animator> initiallyOpen;

    void OpenPanel(Ref<Animator> anim);
    void OpenObject(Ref<Object> panel); // the same, for buttons
    void CloseCurrent();
    Ref<Animator> Open() const { return m_Open; }

    void OnEnabled() override;
    static void Describe(Type<ScreenManager>& type);

private:
    void Select(Ref<Control> control);
    Routine HideWhenClosed(Ref<Animator> anim);
    Ref<Animator> m_Open;
    Ref<Control> m_PreviouslySelected; // before it was opened
};
