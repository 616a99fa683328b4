// Single clips on an object, without states: each with its own layer, weight, speed and time, to be set by
// hand. Clips of one layer share it by their weights; higher layers lie over lower ones.
//
//     sky->Of("Rain").weight = 0.4f;
#pragma once
#include "engine/animation/clip.h"

class Clips : public Component {
public:
    struct Run {
        bool on = false;
        int layer = 0;
        float weight = 1, speed = 1;
        float time = 0; // seconds
    };
    List<Animation> clip;
    std::string start; // the clip that runs as soon as the object is there
    bool real = false; // in real time
    static void Describe(Type<Clips>& type);

    Run& Of(std::string_view name); // throws a Fault for a clip that it does not have
    void Play(std::string name);    // from its start
    void Stop(std::string name);
    void StopAll();
    bool Playing(std::string_view name); // and has not reached its end

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    void Show();
    void Lay();
    std::vector<Run> runs;
    std::vector<std::size_t> order; // of the clips: by layer
    Moves moves;
    std::vector<float> shares; // of each moved thing, while a layer is put together
    std::vector<MovedValue> means;
    std::vector<std::vector<int>> numbers; // by clip: what its moves move
};
