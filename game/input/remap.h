// The settings' question for another key.
#pragma once
#include "engine/canvas/control.h"

class KeyboardRemap : public Component {
public:
    struct PermittedKey {
        std::string keyCode;         // the key that is pressed
        std::string keyboardKeyCode; // the one that is bound then
        static void Describe(Type<PermittedKey>& type);
    };
    Ref<Object> keypressPrompt; // its child "Action" says what for
    List<PermittedKey> permittedKeys;

    static void Describe(Type<KeyboardRemap>& type);
    void OnDisabled() override; // the question ends
    void RemapKey(const std::string& name);
    void Revert();
    void Defaults();
    void Apply(bool);

private:
    Routine Ask(std::string name);
    void Close();
    Ref<Control> asker; // is selected again when the question ends
};
