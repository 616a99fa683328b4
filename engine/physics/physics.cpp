#include "engine/physics/physics.h"
#include "engine/physics/simulation.h"
#include "engine/scene/audience.h"

Physics::Physics(World& world) : world(world), simulation(std::make_unique<Simulation>(world, *this)) {}
Physics::~Physics() = default;

void Physics::Simulate() {
    simulation->Step();
}

void Physics::BeginPicture() {
    if (!world.Use<Audience>().there)
        return;
    for (const auto& solid : simulation->solids)
        if (solid->body)
            solid->body->ShowBetween(world.clock.StepShare());
}

void Physics::EndPicture() {
    for (const auto& solid : simulation->solids)
        if (solid->body)
            solid->body->ShowNoMore();
}

int Physics::InnerSteps() const {
    return simulation->inner;
}

// ---- questions ----

namespace {
// Shares of a triangle's corners at a point on it.
Vec3 Shares(Vec3 a, Vec3 b, Vec3 c, Vec3 point) {
    const Vec3 u = b - a, v = c - a, w = point - a, face = glm::cross(u, v);
    const float size = glm::dot(face, face);
    const float third = glm::dot(glm::cross(u, w), face) / size,
                second = glm::dot(glm::cross(w, v), face) / size;
    return {1 - second - third, second, third};
}
} // namespace

std::optional<RayHit> Physics::Ray(Vec3 from, Vec3 direction, float length, int layers, bool triggers) {
    const float size = glm::length(direction);
    if (!Sane(from) || !(size > 0) || !std::isfinite(size) || !(length > 0))
        return {};
    simulation->Settle();
    const btVector3 start = ToBullet(from), end = ToBullet(from + direction / size * std::min(length, 1e6f));
    const Simulation::Wanted wanted{.layers = layers, .triggers = triggers};
    const Met met =
        length < 10 ? simulation->CastShort(start, end, wanted) : simulation->Cast(start, end, wanted);
    if (!met.solid)
        return {};
    RayHit hit;
    hit.collider = met.collider;
    hit.point = FromBullet(met.point);
    hit.normal = FromBullet(met.normal);
    hit.distance = glm::distance(from, hit.point);
    hit.triangle = met.triangle;
    if (met.triangle < 0)
        return hit;
    const auto* mesh = static_cast<const MeshCollider*>(met.collider);
    const CollisionMesh& data = *mesh->Mesh();
    if (data.textureCoordinates.size() < data.points.size())
        return hit;
    const std::vector<int>& corners = met.solid->shapes[0]->corners;
    const auto corner = [&](int i) {
        return static_cast<std::size_t>(corners[static_cast<std::size_t>(met.triangle * 3 + i)]);
    };
    const Vec3 local = Vec3(glm::inverse(mesh->Owner().Matrix()) * glm::vec4(hit.point, 1));
    const Vec3 shares = Shares(data.points[corner(0)], data.points[corner(1)], data.points[corner(2)], local);
    for (int i = 0; i < 3; ++i)
        hit.textureCoordinates += data.textureCoordinates[corner(i)] * shares[i];
    return hit;
}

List<Ref<Collider>> Physics::Touching(Collider& collider) {
    List<Ref<Collider>> found;
    for (const Simulation::Pair pair : simulation->before)
        if (pair.one == collider.Number() || pair.other == collider.Number())
            found.push_back(simulation->numbered[static_cast<std::size_t>(
                pair.one == collider.Number() ? pair.other : pair.one)]);
    return found;
}

// ---- who passes through whom ----

void Physics::IgnoreLayers(int one, int other, bool ignore) {
    for (const auto& [row, column] : {std::pair(one & 31, other & 31), std::pair(other & 31, one & 31)}) {
        std::uint32_t& layers = simulation->ignoredLayers[row];
        layers = ignore ? layers | 1u << column : layers & ~(1u << column);
    }
    simulation->Forget(); // pairs that were found before were not asked about this
}

void Physics::Ignore(Collider& one, Collider& other, bool ignore) {
    if (one.Number() < 0 || other.Number() < 0)
        throw Fault("only colliders that are switched on can ignore each other");
    const Simulation::Pair pair{std::min(one.Number(), other.Number()),
                                std::max(one.Number(), other.Number())};
    std::erase(simulation->ignored, pair);
    if (ignore)
        simulation->ignored.push_back(pair);
    simulation->Forget();
}

// ---- snapshots ----

struct Physics::State {
    struct One {
        Ref<Body> body;
        btTransform place;
        btVector3 velocity, spin;
        Pose pose;
        Vec3 at, turn;
    };
    std::vector<One> bodies;
    std::vector<std::pair<Ref<Wheel>, WheelState>> wheels;
    std::vector<Simulation::Pair> before;
    int held, holding;
    bool backwards;
};

std::shared_ptr<const Physics::State> Physics::Save() {
    EndPicture();
    simulation->Forget();
    auto state = std::make_shared<State>();
    for (const auto& solid : simulation->solids)
        if (Body* body = solid->body)
            state->bodies.push_back({body, solid->rigid->getWorldTransform(),
                                     solid->rigid->getLinearVelocity(), solid->rigid->getAngularVelocity(),
                                     body->GetPose(), body->Owner().at, body->Owner().turn});
    for (Wheel* wheel : simulation->wheels)
        state->wheels.emplace_back(wheel, wheel->state);
    state->before = simulation->before;
    state->held = simulation->held;
    state->holding = simulation->holding;
    state->backwards = simulation->backwards;
    return state;
}

void Physics::Restore(const State& state) {
    for (const State::One& one : state.bodies) {
        if (!one.body || !one.body->solid)
            continue;
        Body& body = *one.body;
        body.Teleport(one.pose);
        body.pose = one.pose; // to the last bit, and so is all that follows
        body.Owner().at = body.lastAt = one.at;
        body.Owner().turn = body.lastTurn = one.turn;
        btRigidBody& rigid = *body.solid->rigid;
        rigid.setWorldTransform(one.place);
        rigid.setInterpolationWorldTransform(one.place);
        rigid.updateInertiaTensor();
        body.SetVelocity(FromBullet(one.velocity));
        body.SetSpin(FromBullet(one.spin));
        body.force = body.torque = Vec3(0);
    }
    for (const auto& [wheel, then] : state.wheels)
        if (wheel)
            wheel->state = then;
    simulation->before = state.before;
    simulation->held = state.held;
    simulation->holding = state.holding;
    simulation->backwards = state.backwards;
    simulation->Forget();
}
