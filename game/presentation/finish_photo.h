// Where the race ends for the player somebody at the side of the road takes a picture. Papers print it.
#pragma once
#include "engine/stage/camera.h"

class FinishLinePhoto : public Component {
public:
    static inline std::shared_ptr<Texture> snapRenderTexture; // the latest
    Ref<Camera> camera;                                       // sleeps until then
    Vec3 place{9, 2, 12}; // seen from the line or his car: right, up, ahead; units

    void OnCreated() override { camera->Switch(false); }
    void OnStarted() override;
    static void Describe(Type<FinishLinePhoto>& type);

private:
    Routine TakePhoto();
};
