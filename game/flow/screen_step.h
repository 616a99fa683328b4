// Steps that show a screen of the menus for as long as they last.
//
//     F_Settings::F_Settings(FlowStep from) : F_Screen(std::move(from), "Screen_Settings") {}
#pragma once
#include "engine/scene/object.h"
#include "game/core/flow/flow.h"

class F_Screen : public Flow {
public:
    FlowStep Message(const Packet& pack) override; // the header bar, and "MenuPop", which leads back

protected:
    enum class Shown { Alone, OverTheLast };
    enum class Header { Works, Sleeps };
    F_Screen(FlowStep returnTo, std::string_view screen, Header header = Header::Works,
             Shown shown = Shown::Alone);

    void Close();             // takes the screen away
    virtual FlowStep Leave(); // the step after this one; the last one resumes
    FlowStep GoBack();        // both
    bool There() const { return static_cast<bool>(screen); }

    FlowStep returnTo; // may be empty
    Ref<Object> screen;

private:
    Header header;
};
