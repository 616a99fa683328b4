// Steps that show a screen of the track's scene until the player has read it.
#pragma once
#include "game/core/flow/flow.h"
#include "game/screens/scene_screen.h"

class F_RaceScreen : public Flow {
public:
    FlowStep Pump() override;                      // goes on when there is no such screen
    FlowStep Message(const Packet& pack) override; // the screen's button

protected:
    // `button`: the message that leads on.
    F_RaceScreen(std::string_view tag, std::string button);
    virtual FlowStep Next() = 0;

    Ref<SceneScreen> screen;

private:
    FlowStep GoOn();
    std::string button;
};
