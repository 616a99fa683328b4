#include "game/presentation/sights/rain_maker.h"
#include "engine/physics/physics.h"
#include "engine/scene/pose.h"
#include "engine/scene/world.h"
#include "engine/stage/stage.h"
#include "game/car/environment.h"
#include "game/car/layers.h"
#include "game/car/vehicle.h"
#include "game/presentation/follow_cam.h"
#include "game/presentation/sound/hullabaloo.h"
#include "game/race/racing_context.h"
#include <cmath>

namespace {
constexpr Vec3 FarAway(10000);

// Drops that the rain's shader stretches: one tip, and three points round it whose colours say where they go.
std::shared_ptr<Mesh> MakeDrops(int count, Vec3 bounds, Random& dice) {
    auto mesh = std::make_shared<Mesh>();
    const auto byte = [](float value) { return static_cast<std::uint8_t>(value); };
    for (int i = 0; i < count; ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(count);
        const Vec3 at(dice.Between(0, bounds.x), bounds.y * share, dice.Between(0, bounds.z));
        const auto first = static_cast<std::uint32_t>(mesh->points.size());
        const std::uint8_t phase = byte(255 * share + 1);
        const float start = dice.Between(0, 120);
        mesh->points.push_back({at, {}, {0, 128, 128, phase}});
        for (int k = 0; k < 3; ++k) {
            const float angle = glm::radians(start + 120 * static_cast<float>(k));
            mesh->points.push_back(
                {at, {}, {255, byte(128 + 100 * std::cos(angle)), byte(128 + 100 * std::sin(angle)), phase}});
        }
        for (const std::uint32_t corner : {0, 1, 2, 0, 2, 3, 0, 3, 1, 1, 3, 2})
            mesh->corners.push_back(first + corner);
    }
    mesh->radius = 1e7f; // it is always around the camera
    return mesh;
}

// One for all views. The scene that has rain keeps it.
std::shared_ptr<Mesh> SharedDrops(int count, Vec3 bounds, Random& dice) {
    static std::weak_ptr<Mesh> shared;
    std::shared_ptr<Mesh> mesh = shared.lock();
    if (!mesh)
        shared = mesh = MakeDrops(std::clamp(count, 1, 100'000), bounds, dice);
    return mesh;
}

Vec3 Across(Vec3 one, Vec3 other) {
    const Vec3 cross = glm::cross(one, other);
    const float length = glm::length(cross);
    return length < 1e-5f ? Vec3(0) : cross / length;
}
} // namespace

void RainMaker::Describe(Type<RainMaker>& type) {
    type.field("dropletCount", &RainMaker::dropletCount).field("bounds", &RainMaker::bounds);
    type.field("velocity", &RainMaker::velocity).field("dropStretch", &RainMaker::dropStretch);
    type.field("dropSize", &RainMaker::dropSize).field("loopLength", &RainMaker::loopLength);
    type.field("splashTemplate", &RainMaker::splashTemplate).field("splashCount", &RainMaker::splashCount);
    type.field("racingContext", &RainMaker::racingContext);
    type.field("referenceCamera", &RainMaker::referenceCamera);
}

void RainMaker::OnCreated() {
    Owner().turn = Vec3(0);
    renderProportion = -1;
    bounds = glm::max(bounds, Vec3(1));
    loopLength = std::clamp(loopLength, 0.1f, bounds.y);
    drops = Owner().Get<Shape>();
    if (!drops)
        drops = Owner().Add<Shape>();
    drops->shadow = false;
    drops->materials = {"rain"};
    if (Hullabaloo::inst && (!racingContext || racingContext->playerIndex == 0)) {
        rainSFX = NoiseHandle::Obtain(Owner(), "AmbientRain", false);
        rainSFX->Volume(0).Play();
    }
}

void RainMaker::OnStarted() {
    granularity = static_cast<int>(bounds.y / loopLength);
    World& world = Owner().InWorld();
    drops->SetMesh(SharedDrops(dropletCount, bounds, world.dice));
    for (int i = 0; i < splashCount && splashTemplate; ++i) {
        Object& splash = world.Copy(*splashTemplate, *Owner().Parent());
        splash.layer = Owner().layer;
        SetWorldPose(splash, {FarAway});
        splashes.push_back(splash);
    }
    nextSplash = std::max(static_cast<int>(splashes.size()) - 2, 0);
}

void RainMaker::OnLate() {
    if (MRC::Environment::inst)
        rainPropSqr = MRC::Environment::inst->rainRate * MRC::Environment::inst->rainRate;
    if (!referenceCamera)
        return;
    targetGrain = static_cast<int>(rainPropSqr * static_cast<float>(granularity));
    const auto share = [&] { return Clamp01(loopLength / bounds.y * static_cast<float>(currentGrain)); };
    if (renderProportion < 0) {
        currentGrain = targetGrain;
        renderProportion = targetRenderProp = share();
    }
    Scroll(static_cast<float>(Owner().InWorld().clock.Delta()));
    const int loop = static_cast<int>(pos.y / loopLength);
    if (loop != oldLoop) {
        oldLoop = loop;
        renderProportion = targetRenderProp;
        currentGrain += (targetGrain > currentGrain) - (targetGrain < currentGrain);
        targetRenderProp = share();
    }
    // Without a drop there is nothing to draw.
    drops->Switch(referenceCamera->Running() && std::max(renderProportion, targetRenderProp) > 0);
    TellShader();
    if (rainSFX)
        rainSFX->Volume(renderProportion);
}

// The drops stay behind a moving camera, and seem to come towards it.
void RainMaker::Scroll(float time) {
    const Pose eye = WorldPose(referenceCamera->Owner());
    const Vec3 ahead = eye.Forward();
    const Vec3 centre = eye.position + Vec3(ahead.x, 0, ahead.z) * 30.0f;
    const Vec3 back = (oldCent - centre) * 0.8f;
    velocity.x = time > 0 ? back.x / time : 0;
    velocity.z = time > 0 ? back.z / time : 0;
    oldCent = centre;
    pos += velocity * time;
    SetWorldPose(Owner(),
                 {{std::fmod(pos.x, bounds.x), -std::fmod(pos.y, bounds.y), std::fmod(pos.z, bounds.z)}});
}

void RainMaker::TellShader() {
    static const Name centre("_Centre"), way("_Velocity"), perpX("_PerpX"), perpY("_PerpY"), box("_Bounds");
    const float passed = Clamp01(pos.y / loopLength - static_cast<float>(oldLoop));
    const Vec3 across = Across(velocity, {1, 0, 0});
    Material& rain = drops->Own();
    rain.Set(centre, oldCent);
    rain.Set(way, glm::vec4(dropStretch * velocity.x, -dropStretch * velocity.y, dropStretch * velocity.z,
                            Mix(renderProportion, targetRenderProp, passed)));
    rain.Set(perpX, across * dropSize);
    rain.Set(perpY, Across(velocity, across) * dropSize);
    rain.Set(box, Vec3(bounds.x, loopLength, bounds.z));
}

void RainMaker::OnStep() {
    if (!racingContext || !racingContext->vehicle || !racingContext->raceCamera)
        return;
    referenceCamera = Eye();
    if (splashes.empty())
        return;
    Random& dice = Owner().InWorld().dice;
    if (dice.Between(0, 1) < renderProportion)
        Splash(racingContext->vehicle->pose.position, WorldPose(referenceCamera->Owner()).Forward());
    if (const Ref<Object>& gone = splashes[static_cast<std::size_t>(remSplash)])
        SetWorldPose(*gone, {FarAway});
    const int count = static_cast<int>(splashes.size());
    nextSplash = (nextSplash + 1) % count;
    remSplash = (remSplash + 1) % count;
}

// Who has the screen for himself also looks through cameras that are not his: before the race, in the pits, at
// the podium.
Ref<Camera> RainMaker::Eye() const {
    Ref<Camera> eye = racingContext->raceCamera->Owner().Get<Camera>();
    const auto manager = RacingContextManager::inst;
    if (manager && manager->activeRacingContexts.size() > 1)
        return eye;
    for (Camera* camera : Owner().InWorld().Use<Stage>().cameras)
        if (!camera->picture && (camera->layers & 1 << Owner().layer) &&
            (!eye || !eye->Running() || camera->order > eye->order))
            eye = camera;
    return eye;
}

void RainMaker::Splash(Vec3 around, Vec3 facing) {
    World& world = Owner().InWorld();
    constexpr float Reach = 40;
    const Vec3 from = around + Vec3(world.dice.Between(-Reach, Reach), 20, world.dice.Between(-Reach, Reach));
    const auto hit = world.Use<Physics>().Ray(from, {0, -1, 0}, 40, 1 << Layer::Track);
    if (const Ref<Object>& splash = splashes[static_cast<std::size_t>(nextSplash)]; hit && splash)
        SetWorldPose(*splash, {hit->point, LookAlong(facing)});
}

void RainMaker::OnDisabled() {
    if (rainSFX)
        rainSFX->Decay(0.5f);
}
