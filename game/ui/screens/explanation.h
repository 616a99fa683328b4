// A line of text that explains whatever is selected, as far as it knows.
#pragma once
#include "engine/canvas/control.h"
#include "engine/canvas/text.h"

// On a row: "[SETTINGS_LINE]" is explained by the text "[SETTINGS_LINE_HELP]".
class Explained : public Component {
public:
    std::string text;
    static void Describe(Type<Explained>& type) { type.field("text", &Explained::text); }
};

// Beside the text that shows it.
class Explanation : public Component {
public:
    Ref<Text> text;
    void OnFrame() override;
    static void Describe(Type<Explanation>& type) { type.link("text", &Explanation::text, Link::Here); }

private:
    Ref<Control> shown;
};
