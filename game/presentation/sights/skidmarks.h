// Rubber on the road: all marks of a race are one mesh, a ring in which the newest replace the oldest.
#pragma once
#include "engine/physics/wheel.h"
#include "engine/stage/particles.h"
#include "engine/stage/shape.h"
#include "game/car/rewind/snapshot.h"

class Skidmarks : public Component, public ISnapshot {
public:
    static constexpr int MAX_MARKS = 2048;
    static constexpr float MARK_WIDTH = 0.5f, GROUND_OFFSET = 0.02f; // units
    static constexpr float MIN_SQR_DISTANCE = 0.0625f;               // between two sections of a strip
    static constexpr float Jump = 6; // units; a wheel that moved farther was put somewhere else
    static inline Ref<Skidmarks> inst;

    struct MarkSection {
        Vec3 Pos{0}, Posl{0}, Posr{0}; // the middle and both edges
        glm::vec4 Colour{0};           // red: how many were laid before it; alpha: how dark it is
        int LastIndex = -1;            // the one before it in its strip; -1: it begins one
    };

    // Goes on with the strip that ends at `lastIndex`, or begins one with -1. Answers where it ends now.
    int AddSkidMark(Vec3 pos, Vec3 normal, float intensity, int lastIndex);
    const MarkSection& Section(int index) const { return sections.at(static_cast<std::size_t>(index)); }

    // Marks of a time that is wound back do not show, and are gone once new ones take their place.
    void Store(Floats& buffer, std::size_t& offset) override { buffer[offset++] = fadeTimer; }
    void Retrieve(const Floats& buffer, std::size_t& offset) override;

    void OnCreated() override;
    void OnLate() override;
    static void Describe(Type<Skidmarks>&) {}

private:
    static void GiveEdges(MarkSection& section, Vec3 side);
    void Write(int index, const MarkSection& last, const MarkSection& now);
    std::vector<MarkSection> sections{MAX_MARKS};
    std::shared_ptr<Mesh> mesh;
    Ref<Shape> shape;
    int markIndex = 0;
    float fadeTimer = 0;
    bool meshUpdated = false;
};

// Lays the marks of one wheel, and lets it smoke.
class WheelSkid : public Component {
public:
    static constexpr float SKID_FX_SPEED = 0.5f, MAX_SKID_INTENSITY = 30;
    Ref<Wheel> wheelCollider; // above it
    Ref<Particles> smoke;     // may be absent
    float lateralOffset = 0, wheelSpin = 0;

    void TurnOn() { doSkidding = true; }
    void TurnOff() {
        doSkidding = false;
        lastSkid = -1;
    }
    void OnCreated() override;
    void OnStep() override;
    void OnLate() override;
    static void Describe(Type<WheelSkid>& type);

private:
    float Skid(); // lays a mark; answers how strongly it skids
    bool doSkidding = true;
    int lastSkid = -1;
    double lastPhysicsStepTime = 0;
};
