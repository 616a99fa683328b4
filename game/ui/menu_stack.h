// Which screens and dialogs of a menu are there. All of them wait in the scene, switched off, until the stack
// shows them by their names: "Screen_Settings", "Dialog_Contract".
#pragma once
#include "engine/animation/animator.h"

class MenuStack : public Component {
public:
    static inline Ref<MenuStack> inst; // the live one; a scene change leaves it behind

    Ref<Object> wipeableParent;        // screens right below it come in with a wipe
    Ref<Animator> wipe;                // whose state "Wipe" does that
    bool redirectToFlowSystem = false; // buttons only tell the game's current step where they want to go
    List<Ref<Object>> stack;           // the last one lies on top

    // For the game's code. They answer what is shown now, or none; without a live stack they do nothing.
    static Ref<Object> SHideAndPush(std::string_view name); // in place of the top
    static Ref<Object> SHideAndPush(Ref<Object> screen);
    static Ref<Object> SPush(std::string_view name); // over the top
    static Ref<Object> SPush(Ref<Object> screen);
    static Ref<Object> Push(std::string_view name);       // the same, also out of the black
    static Ref<Object> ResetStack(std::string_view name); // in place of all
    static Ref<Object> SPop();

    // For buttons.
    void ResetStack(Ref<Object> screen);
    void Push(Ref<Object> screen);
    void HideAndPush(Ref<Object> screen);
    void Pop();
    void Remove(Ref<Object> screen);

    void OnCreated() override;
    static void Describe(Type<MenuStack>& type);

private:
    static Ref<Object> FindScreen(std::string_view name);
    bool Redirect(const std::string& message) const;
    MenuStack& Live() { return inst ? *inst : *this; }
    void Wipe(const Object& screen);
    Ref<Object> Top(); // none when nothing is stacked
    void HideTop();
    void HideAll();
    void TakeTop();
    void Put(Ref<Object> screen);
};
