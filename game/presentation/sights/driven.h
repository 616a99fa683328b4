// Small things that show how a car is driven.
#pragma once
#include "engine/stage/particles.h"
#include "engine/stage/trail.h"
#include "game/car/rewind/snapshot.h"
#include "game/presentation/sound/handle.h"
#include <glm/mat4x4.hpp>

class RacingContext;
class Vehicle;

// The air behind the car ahead, and the boost that it gives.
class SlipstreamFX : public Component {
public:
    Ref<RacingContext> racingContext;
    Ref<Particles> cameraFX, carFX, cameraBoostFX, carBoostFX; // each may be absent
    void OnCreated() override;
    void OnLate() override;
    static void Describe(Type<SlipstreamFX>& type);

private:
    Ref<NoiseHandle> slipSFX;
    float volume = 0;
};

// The floor touches the road now and then: the faster, the likelier.
class TraySparks : public Component {
public:
    Ref<Particles> particles;
    Ref<Vehicle> vehicle; // above it
    float minSpeedForSparks = 30, randomBase = 1000;
    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<TraySparks>& type);
};

// What flies belongs to a time that a rewind has left.
class RewindParticles : public Component, public ISnapshot {
public:
    List<Ref<Particles>> allPS;
    void OnCreated() override;
    bool Include() override { return Owner().Active(); }
    void Store(Floats&, std::size_t&) override {}
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    static void Describe(Type<RewindParticles>&) {}
};

// Keeps a trail in a moving frame: it goes with the car when the car is put elsewhere.
class LocalTrail : public Component {
public:
    Ref<Trail> trail;
    Ref<Object> referenceTransform;
    void OnStarted() override;
    void OnLate() override;
    static void Describe(Type<LocalTrail>& type);

private:
    glm::mat4 lastFrameMatrix{1}; // from the world
};
