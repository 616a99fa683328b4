#include "game/ui/screens/cameras.h"
#include "engine/scene/search.h"
#include "engine/stage/stage.h"

void FixCameraProjection::Describe(Type<FixCameraProjection>& type) {
    type.link("cam", &FixCameraProjection::cam, Link::Here);
}

void FixCameraProjection::OnEnabled() {
    cam->ownProjection.reset();
    cam->shift = Vec2(0);
}

void NoFogOnCamera::Describe(Type<NoFogOnCamera>& type) {
    type.field("AllowFog", &NoFogOnCamera::AllowFog);
}

void NoFogOnCamera::OnEnabled() {
    const Ref<Camera> camera = Owner().Get<Camera>();
    if (!camera)
        return;
    before = camera->beforeDraw.Hear([this](Camera&) { Prepare(); });
    after = camera->afterDraw.Hear([this](Camera&) { Owner().InWorld().Use<Stage>().air.fog = FogOn; });
}

void NoFogOnCamera::Prepare() {
    FogOn = std::exchange(Owner().InWorld().Use<Stage>().air.fog, AllowFog);
}

void FogOnCamera::Describe(Type<FogOnCamera>& type) {
    type.base<NoFogOnCamera>().field("m_FogRange", &FogOnCamera::m_FogRange);
}

void FogOnCamera::Prepare() {
    NoFogOnCamera::Prepare();
    Owner().InWorld().Use<Stage>().air.fogDensity = m_FogRange / 1000;
}

void CameraFacing::Describe(Type<CameraFacing>& type) {
    type.field("referenceTag", &CameraFacing::referenceTag);
}

void CameraFacing::OnCreated() {
    Ref<Object>& known = dict[referenceTag];
    if (!known)
        known = Find(Owner().InWorld(), referenceTag);
    reference = known;
    if (!reference)
        Switch(false);
}

void CameraFacing::OnLate() {
    if (reference)
        SetWorldPose(Owner(), {WorldPose(Owner()).position, WorldPose(*reference).rotation});
}

void ForwardFacing::Describe(Type<ForwardFacing>& type) {
    type.field("reference", &ForwardFacing::reference);
}

void ForwardFacing::OnLate() {
    if (!reference)
        return;
    const Vec3 ahead = WorldPose(*reference).Forward();
    if (ahead.x != 0 || ahead.z != 0) // straight up there is no way to look
        SetWorldPose(Owner(), {WorldPose(Owner()).position, LookAlong({ahead.x, 0, ahead.z})});
}

void CullRegion::Describe(Type<CullRegion>& type) {
    type.field("region", &CullRegion::region);
}

void CullRegion::OnFrame() {
    if (region)
        corners = region->Corners();
}
