// Rubber on the road: strips that the wheels lay, the oldest going first. Marks of a race that was wound back
// are gone with it.
#pragma once
#include "engine/scene/object.h"
#include "engine/stage/material.h"
#include "engine/stage/mesh.h"
#include "game/car/rewind/snapshot.h"

class Skidmarks : public Component, public ISnapshot {
public:
    static inline Ref<Skidmarks> inst;
    static constexpr int MAX_MARKS = 2048;
    static constexpr float MARK_WIDTH = 0.5f, GROUND_OFFSET = 0.02f, MIN_DISTANCE = 0.25f;
    static constexpr float Jump = 6; // units; a wheel that moved farther was put somewhere else

    // Goes on from an earlier section, -1: begins a strip. Answers what to go on from next time.
    int AddSkidMark(Vec3 position, Vec3 normal, float intensity, int lastIndex);
    int Laid() const { return laid; } // since the race began, without what was wound back

    void Store(Floats& buffer, std::size_t& offset) override;
    void Retrieve(const Floats& buffer, std::size_t& offset) override;
    void OnCreated() override;
    void OnLate() override;
    static void Describe(Type<Skidmarks>&) {}

private:
    struct MarkSection {
        Vec3 position{0}, left{0}, right{0};
        float opacity = 0;
        int number = -1, lastIndex = -1; // number: counts all sections ever laid
    };
    MarkSection& Section(int number) { return sections[static_cast<std::size_t>(number % MAX_MARKS)]; }
    void Draw(const MarkSection& section);
    void Colour(const MarkSection& section);

    std::vector<MarkSection> sections{MAX_MARKS};
    std::shared_ptr<Mesh> mesh;
    std::shared_ptr<Material> material;
    int laid = 0;
    bool changed = false;
};
