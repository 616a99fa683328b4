// Rays: of the wheels, of the game, and the look ahead of what is fast.
#include "engine/physics/simulation.h"

namespace {
// Rays against all that is no mesh on the ground go Bullet's way.
struct FormRay : btCollisionWorld::ClosestRayResultCallback {
    const Solid& solid;
    int layers, child = 0;
    FormRay(const btVector3& from, const btVector3& to, const Solid& solid, int layers, float share)
        : ClosestRayResultCallback(from, to), solid(solid), layers(layers) {
        m_closestHitFraction = share;
    }
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& result, bool inWorld) override {
        const int part = result.m_localShapeInfo ? result.m_localShapeInfo->m_triangleIndex : 0;
        const Collider* collider = solid.Part(part);
        if (!collider || !(layers >> LayerOf(*collider) & 1))
            return m_closestHitFraction;
        child = part;
        return ClosestRayResultCallback::addSingleResult(result, inWorld);
    }
};

void Meet(const btVector3& from, const btVector3& to, const Solid& solid, int layers, Met& met) {
    const btTransform& place = solid.object->getWorldTransform();
    if (const MeshShape* mesh = solid.Mesh()) {
        if (!(layers >> LayerOf(*solid.parts[0]) & 1))
            return;
        Vec3 across;
        const int triangle = mesh->tree.Ray(FromBullet(place.invXform(from)), FromBullet(place.invXform(to)),
                                            met.share, across);
        if (triangle < 0)
            return;
        met.normal = place.getBasis() * ToBullet(across);
        met.triangle = triangle;
        met.Finish(from, to, solid.parts[0]);
    } else {
        FormRay ray(from, to, solid, layers, met.share);
        const btQuaternion none(0, 0, 0, 1);
        btCollisionWorld::rayTestSingle(btTransform(none, from), btTransform(none, to), solid.object.get(),
                                        solid.object->getCollisionShape(), place, ray);
        if (!ray.hasHit())
            return;
        met.share = ray.m_closestHitFraction;
        met.normal = ray.m_hitNormalWorld;
        met.triangle = -1;
        met.fromBehind = false;
        met.collider = solid.Part(ray.child);
    }
    met.solid = &solid;
    met.point = from.lerp(to, met.share);
}
} // namespace

Met Simulation::Cast(const btVector3& from, const btVector3& to, const Wanted& wanted) {
    struct Candidates : btBroadphaseRayCallback {
        const btVector3 &from, &to;
        const Wanted& wanted;
        Met met;
        Candidates(const btVector3& from, const btVector3& to, const Wanted& wanted)
            : from(from), to(to), wanted(wanted) {
            const btVector3 way = to - from, along = way.normalized();
            for (int axis = 0; axis < 3; ++axis) {
                m_rayDirectionInverse[axis] = along[axis] == 0 ? BT_LARGE_FLOAT : 1 / along[axis];
                m_signs[axis] = m_rayDirectionInverse[axis] < 0;
            }
            m_lambda_max = along.dot(way);
        }
        bool process(const btBroadphaseProxy* proxy) override {
            Solid& solid = SolidOf(static_cast<btCollisionObject*>(proxy->m_clientObject));
            if (wanted.Wants(solid))
                Meet(from, to, solid, wanted.layers, met);
            return true;
        }
    };
    Candidates candidates(from, to, wanted);
    broadphase.rayTest(from, to, candidates);
    for (const Solid* mesh : meshes)
        Meet(from, to, *mesh, wanted.layers, candidates.met);
    return candidates.met;
}

std::span<Solid* const> Simulation::Around(const btVector3& low, const btVector3& high) {
    struct Gather : btBroadphaseAabbCallback {
        std::vector<Solid*>& found;
        explicit Gather(std::vector<Solid*>& found) : found(found) {}
        bool process(const btBroadphaseProxy* proxy) override {
            found.push_back(&SolidOf(static_cast<btCollisionObject*>(proxy->m_clientObject)));
            return true;
        }
    };
    around.clear();
    Gather gather(around);
    broadphase.aabbTest(low, high, gather);
    return around;
}

Met Simulation::CastShort(const btVector3& from, const btVector3& to, const Wanted& wanted) {
    Met met;
    ground.Meet(FromBullet(from), FromBullet(to), wanted.layers, met);
    if (met.solid)
        met.Finish(from, to, met.solid->parts[0]);
    if (!(wanted.layers & (wanted.still ? formLayers : bodyLayers)))
        return met; // mostly there is nothing but ground
    btVector3 low = from, high = from;
    low.setMin(to);
    high.setMax(to);
    for (Solid* solid : Around(low, high))
        if (wanted.Wants(*solid))
            Meet(from, to, *solid, wanted.layers, met);
    return met;
}
