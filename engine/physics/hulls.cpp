// Which bodies touch the ground. Each car is within the boxes of half a dozen meshes that span the circuit, and
// touches hardly any of them. One look at the ground around it says so for all; Bullet takes as long for each.
#include "engine/physics/simulation.h"

// The meshes that a body may touch now.
void Simulation::LookAround(const Solid& body) {
    close.clear();
    btVector3 low, high;
    broadphase.getAabb(body.object->getBroadphaseHandle(), low, high);
    btTransform place = body.object->getWorldTransform();
    place.setOrigin(place * body.middle);
    const TurnedBox hull(place, body.half);
    const Vec3 around(TurnedBox::Foreseen);
    ground.Within(FromBullet(low) - around, FromBullet(high) + around, [&](const GroundMap::Piece& piece) {
        if (std::ranges::find(close, piece.solid) == close.end() && !hull.Misses(piece.face))
            close.push_back(piece.solid);
    });
}

bool Simulation::Release(const btBroadphasePair& pair) {
    if (pair.m_algorithm) {
        pair.m_algorithm->~btCollisionAlgorithm();
        dispatcher.freeCollisionAlgorithm(pair.m_algorithm);
    }
    return true;
}

// Those that were touched stay until Bullet has forgotten their contacts.
bool Simulation::Touches(const btBroadphasePair& pair) {
    contacts.resize(0);
    if (pair.m_algorithm)
        pair.m_algorithm->getAllContactManifolds(contacts);
    for (int i = 0; i < contacts.size(); ++i)
        if (contacts[i]->getNumContacts() > 0)
            return true;
    return false;
}

void Simulation::MeetGround(const btDispatcherInfo& info) {
    for (Solid* body : moving) {
        if (!body->body || body->parts.empty())
            continue;
        LookAround(*body);
        auto& pairs = body->onGround;
        for (const Solid* mesh : close)
            if (std::ranges::find(pairs, mesh, [](auto& pair) { return &GroundOf(pair); }) == pairs.end())
                pairs.emplace_back(*body->object->getBroadphaseHandle(),
                                   *mesh->object->getBroadphaseHandle());
        for (btBroadphasePair& pair : pairs)
            btCollisionDispatcher::defaultNearCallback(pair, dispatcher, info);
        std::erase_if(pairs, [&](const btBroadphasePair& pair) {
            return std::ranges::find(close, &GroundOf(pair)) == close.end() && !Touches(pair) &&
                   Release(pair);
        });
    }
}

void Simulation::LeaveGround(const Solid& solid) {
    for (auto& each : solids)
        std::erase_if(each->onGround, [&](const btBroadphasePair& pair) {
            return (each.get() == &solid || &GroundOf(pair) == &solid) && Release(pair);
        });
}
