// For translators: reads their files from wherever they are and shows any text as the game would.
#pragma once
#include "engine/canvas/field.h"
#include "game/core/data/context.h"

class LanguageTester : public Component {
public:
    Ref<TextField> languageFile; // one file, or several with commas between; read when it changes
    Ref<Text> errorDisplay, output;
    Ref<TextField> key;             // "[LAP_OF]"
    List<Ref<TextField>> variables; // parameters; "M:[KEY]" and "F:[KEY]" stand for the forms of a text
    Ref<TextField> variant;

    void OnFrame() override;
    static void Describe(Type<LanguageTester>& type);
    static std::string WithForms(std::string text);

private:
    void Load();
    std::string languageFileCache;
};

// Answers in a box in the place of somebody whom the texts talk about.
class LanguageTesterSource : public BaseMonoContext {
public:
    Ref<TextField> id; // the box; empty: none
    List<Ref<TextField>> keys, values;

    std::string UID() const override { return "NONE"; }
    Value Contextualise(std::string_view query) override; // "UNDEF" for what nobody wrote down
    void OnStarted() override;
    void OnFrame() override;
    static void Describe(Type<LanguageTesterSource>& type);
};
