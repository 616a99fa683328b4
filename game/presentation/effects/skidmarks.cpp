#include "game/presentation/effects/skidmarks.h"
#include "engine/stage/shape.h"
#include <cmath>

void Skidmarks::OnCreated() {
    inst = this;
    mesh = std::make_shared<Mesh>();
    mesh->radius = 1e6f; // always looked at: it lies all round the track
    constexpr Vec2 corners[] = {{0, 0}, {1, 0}, {0, 1}, {1, 1}};
    for (int section = 0; section < MAX_MARKS; ++section) {
        std::uint32_t first = 0;
        for (int corner = 0; corner < 4; ++corner) {
            const std::uint32_t point = mesh->Add(Vec3(0), {0, 1, 0}, {}, corners[corner]);
            first = corner ? first : point;
        }
        mesh->AddQuad(first, first + 2, first + 3, first + 1);
    }
    mesh->colours.assign(mesh->points.size(), glm::vec4(0));
    material = std::make_shared<Material>();
    material->shader = "skid";
    material->Set(Name("_Marks"), static_cast<float>(MAX_MARKS));
    Shape& shape = Owner().Add<Shape>();
    shape.shadow = false;
    shape.SetMesh(mesh);
    shape.SetShared(0, material);
}

int Skidmarks::AddSkidMark(Vec3 position, Vec3 normal, float intensity, int lastIndex) {
    if (!(intensity >= 0))
        return -1;
    position += normal * GROUND_OFFSET;
    const auto aside = [&](Vec3 from) {
        const Vec3 across = glm::cross(position - from, normal);
        const float length = glm::length(across);
        return length < 0.00001f ? Vec3(0) : across * (MARK_WIDTH / 2 / length);
    };
    MarkSection* before = lastIndex >= 0 && laid - lastIndex <= MAX_MARKS ? &Section(lastIndex) : nullptr;
    if (before && (before->number != lastIndex || glm::distance(before->position, position) > Jump))
        before = nullptr;
    if (before && glm::distance(before->position, position) < MIN_DISTANCE)
        return lastIndex;
    MarkSection next{position, position, position, std::min(intensity, 1.0f), laid, before ? lastIndex : -1};
    if (before) {
        const Vec3 across = aside(before->position);
        next.left = position + across;
        next.right = position - across;
        if (before->lastIndex < 0) {
            before->left = before->position + across;
            before->right = before->position - across;
        }
    }
    Section(laid++) = next;
    Draw(next);
    return next.number;
}

// A section is the ground between it and the one before; the first of a strip shows nothing by itself.
void Skidmarks::Draw(const MarkSection& section) {
    const std::size_t first = static_cast<std::size_t>(section.number % MAX_MARKS) * 4;
    const bool begins = section.lastIndex < 0;
    const MarkSection& before = begins ? section : Section(section.lastIndex);
    const Vec3 places[] = {before.left, before.right, section.left, section.right};
    for (std::size_t corner = 0; corner < 4; ++corner)
        mesh->points[first + corner].at = begins ? section.position : places[corner];
    Colour(section);
}

void Skidmarks::Colour(const MarkSection& section) {
    const std::size_t first = static_cast<std::size_t>(section.number % MAX_MARKS) * 4;
    const bool there = section.number < laid; // else it was wound back
    const float before = section.lastIndex < 0 ? 0 : Section(section.lastIndex).opacity;
    for (std::size_t corner = 0; corner < 4; ++corner)
        mesh->colours[first + corner] = glm::vec4(static_cast<float>(section.number), 0, 0,
                                                  there ? (corner < 2 ? before : section.opacity) : 0);
    changed = true;
}

void Skidmarks::OnLate() {
    if (!std::exchange(changed, false))
        return;
    material->Set(Name("_FadeTime"), static_cast<float>(laid));
    mesh->Changed();
}

void Skidmarks::Store(Floats& buffer, std::size_t& offset) {
    buffer[offset++] = static_cast<float>(laid);
}

// What was laid since then does not show; new marks take its place.
void Skidmarks::Retrieve(const Floats& buffer, std::size_t& offset) {
    const int then = static_cast<int>(buffer[offset++]);
    if (then == laid)
        return;
    laid = then;
    for (const MarkSection& section : sections)
        if (section.number >= 0)
            Colour(section);
}
