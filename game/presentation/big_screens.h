// The large screens beside a circuit show who leads: a small picture, ten times a second, and only while a
// player can see one and his machine has the time. Otherwise they show what is painted on them.
#pragma once
#include "engine/stage/camera.h"

class BigScreens : public Component {
public:
    Ref<Camera> eye; // switched off: it draws when it is told to

    void OnStarted() override;
    void OnLate() override;
    static void Describe(Type<BigScreens>& type);

private:
    bool Watched() const;
    bool HasTime();
    void Aim(const class Vehicle& leader);
    List<Ref<Object>> screens;
    float rest = 0, late = 0; // seconds until the next picture; how long frames have taken too long
};
