// Lightning far away, with its light on everything and its thunder. It needs heavy rain.
#pragma once
#include "engine/stage/light.h"
#include "engine/stage/shape.h"

class LightningEffect : public Component {
public:
    Ref<Light> sun, flash; // a scene whose sky brings the sun has none of its own
    float defSunIntensity = 1;
    List<Ref<Object>> lightning; // bolts
    int flashCount = 0;          // that are lit

    void OnStarted() override;
    void OnLate() override;
    static void Describe(Type<LightningEffect>& type);

private:
    Routine Begin();
    Routine Strike(Ref<Object> bolt, float intensity);
    Routine Thunder(float delay, float volume);
    float PutBolt(Object& bolt); // answers its size
    bool begun = false;
};
