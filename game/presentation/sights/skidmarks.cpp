#include "game/presentation/sights/skidmarks.h"
#include "engine/physics/body.h"
#include "engine/scene/search.h"
#include "engine/stage/stage.h"
#include "game/car/parts/part.h"

// ---- all of them ----

void Skidmarks::OnCreated() {
    inst = this;
    Owner().at = Owner().turn = Vec3(0);
    mesh = std::make_shared<Mesh>();
    mesh->points.resize(4 * MAX_MARKS, MeshPoint{Vec3(0), PackNormal({0, 1, 0}), {}, {}});
    mesh->colours.resize(4 * MAX_MARKS);
    for (std::uint32_t i = 0; i < 4 * MAX_MARKS; i += 4) {
        for (const std::uint32_t corner : {0, 2, 1, 2, 3, 1})
            mesh->corners.push_back(i + corner);
        for (std::uint32_t k = 0; k < 4; ++k)
            mesh->points[i + k].texture = {k % 2, k / 2};
    }
    mesh->radius = 1e7f; // all over the circuit
    shape = Owner().Get<Shape>();
    if (!shape)
        shape = Owner().Add<Shape>();
    shape->shadow = false;
    shape->materials = {"skid"};
}

void Skidmarks::GiveEdges(MarkSection& section, Vec3 side) {
    section.Posl = section.Pos + side * (MARK_WIDTH / 2);
    section.Posr = section.Pos - side * (MARK_WIDTH / 2);
}

int Skidmarks::AddSkidMark(Vec3 pos, Vec3 normal, float intensity, int lastIndex) {
    if (!(intensity >= 0))
        return -1;
    const float opacity = std::trunc(std::min(intensity, 1.0f) * 255) / 255;
    pos += normal * GROUND_OFFSET;
    MarkSection* last = lastIndex >= 0 ? &sections.at(static_cast<std::size_t>(lastIndex)) : nullptr;
    const float way = last ? glm::distance(pos, last->Pos) : 0;
    if (last && way * way < MIN_SQR_DISTANCE)
        return lastIndex;
    if (way > Jump) {
        last = nullptr;
        lastIndex = -1;
    }
    const int index = markIndex;
    MarkSection& now = sections[static_cast<std::size_t>(index)];
    if (&now == last) // a strip that is as long as the ring has lost its own beginning
        lastIndex = -1;
    now = {pos, pos, pos, {fadeTimer++, 0, 0, opacity}, lastIndex};
    markIndex = (markIndex + 1) % MAX_MARKS;
    if (lastIndex < 0) { // nothing to be seen before the second one
        Write(index, now, now);
        return index;
    }
    const Vec3 across = glm::cross(pos - last->Pos, normal);
    const float length = glm::length(across);
    const Vec3 side = length > 1e-5f ? across / length : Vec3(0);
    GiveEdges(now, side);
    if (last->LastIndex < 0)
        GiveEdges(*last, side);
    Write(index, *last, now);
    return index;
}

void Skidmarks::Write(int index, const MarkSection& last, const MarkSection& now) {
    const std::size_t first = 4 * static_cast<std::size_t>(index);
    const Vec3 places[] = {last.Posl, last.Posr, now.Posl, now.Posr};
    for (std::size_t k = 0; k < 4; ++k) {
        mesh->points[first + k].at = places[k];
        mesh->colours[first + k] = k < 2 ? last.Colour : now.Colour;
    }
    meshUpdated = true;
}

void Skidmarks::Retrieve(const Floats& buffer, std::size_t& offset) {
    const float then = buffer[offset++];
    if (then == fadeTimer)
        return;
    fadeTimer = then;
    markIndex = static_cast<int>(then) % MAX_MARKS;
    for (std::size_t i = 0; i < sections.size(); ++i) {
        const MarkSection& now = sections[i];
        const float cover = now.Colour.r < then ? now.Colour.a : 0;
        for (std::size_t k = 0; k < 4; ++k)
            mesh->colours[4 * i + k].a = cover;
    }
    meshUpdated = true;
}

void Skidmarks::OnLate() {
    if (!std::exchange(meshUpdated, false))
        return;
    static const Name laid("_FadeTime"), all("_Marks");
    mesh->Changed();
    shape->SetMesh(mesh);
    Material& rubber = shape->Own();
    rubber.Set(laid, fadeTimer);
    rubber.Set(all, static_cast<float>(MAX_MARKS));
}

// ---- one wheel ----

void WheelSkid::Describe(Type<WheelSkid>& type) {
    type.order(10); // after the wheel is where this frame shows it
    type.field("wheelCollider", &WheelSkid::wheelCollider).field("smoke", &WheelSkid::smoke);
    type.field("lateralOffset", &WheelSkid::lateralOffset);
    type.operation("TurnOn", &WheelSkid::TurnOn).operation("TurnOff", &WheelSkid::TurnOff);
}

void WheelSkid::OnCreated() {
    if (!wheelCollider)
        wheelCollider = InParents<Wheel>(Owner());
    lastPhysicsStepTime = Owner().InWorld().clock.Time();
}

void WheelSkid::OnStep() {
    lastPhysicsStepTime = Owner().InWorld().clock.Time();
}

void WheelSkid::OnLate() {
    const float intensity = Skid();
    if (smoke)
        smoke->rateOverDistance = Clamp01(4 * intensity - 2);
}

float WheelSkid::Skid() {
    if (!doSkidding || !Skidmarks::inst || !wheelCollider)
        return 0;
    const GroundHit* hit = wheelCollider->GetGroundHit();
    const float best = std::max(wheelCollider->sidewaysFriction.extremumSlip, 1e-3f);
    const float skid = hit ? wheelSpin + 10 * std::max(0.0f, std::abs(hit->sidewaysSlip / best) - 0.3f) : 0;
    if (!(skid >= SKID_FX_SPEED)) {
        lastSkid = -1;
        return 0;
    }
    const float intensity = Clamp01((skid - SKID_FX_SPEED) / MAX_SKID_INTENSITY);
    const auto since = static_cast<float>(Owner().InWorld().clock.Time() - lastPhysicsStepTime);
    const Ref<Body> body = wheelCollider->GetBody();
    const Vec3 drawn = hit->point + (body ? body->Velocity() * since : Vec3(0)) +
                       WorldPose(wheelCollider->Owner()).Right() * lateralOffset;
    lastSkid = Skidmarks::inst->AddSkidMark(drawn, hit->normal, intensity, lastSkid);
    return intensity;
}
