// On a camera of a race: it runs only in the states of the race that it is for.
#pragma once
#include "engine/scene/service.h"
#include "engine/stage/camera.h"

class CameraSelector : public Component {
public:
    // Of "Intro", "Grid", "Race", "Pitting", "PitWallNews" and "PodiumCam".
    List<std::string> matches;
    Ref<Camera> camera;

    void Select();
    void OnCreated() override;
    static void Describe(Type<CameraSelector>& type);
};

// All of them, after each frame. A camera that is off could not bring itself back.
class CameraSelectors : public Service {
public:
    explicit CameraSelectors(World&) {}
    void Add(CameraSelector& one) { all.push_back(one); }
    void Present() override;

private:
    List<Ref<CameraSelector>> all;
};
