// Who touches whom: gathered from Bullet's contacts, sorted by our own numbers, and told to the components.
#include "engine/physics/simulation.h"
#include "engine/scene/world.h"

namespace {
Vec3 VelocityAt(const Solid& solid, Vec3 point) { // before the hit
    return solid.body ? solid.body->VelocityAt(point) : Vec3(0);
}

// The same contact with the other's eyes.
Contact Mirrored(const Contact& contact) {
    Contact mirrored = contact;
    std::swap(mirrored.own, mirrored.other);
    mirrored.relativeVelocity = -mirrored.relativeVelocity;
    mirrored.impulse = -mirrored.impulse;
    for (int i = 0; i < mirrored.count; ++i)
        mirrored.points[static_cast<std::size_t>(i)].normal *= -1;
    return mirrored;
}
} // namespace

// Everybody on the collider's object and on its body's.
template <class Function>
void Simulation::EachListener(Collider& collider, const char* what, Function&& function) {
    Ref<Object> objects[] = {collider.Owner(), {}};
    if (Ref<Body> body = collider.GetBody(); body && &body->Owner() != objects[0].Get())
        objects[1] = body->Owner();
    for (const Ref<Object>& object : objects)
        for (std::size_t i = 0; object && i < object->Components().size(); ++i) {
            Component& component = *object->Components()[i];
            const auto [known, fresh] = hears.try_emplace(&component.Info());
            if (fresh)
                known->second = dynamic_cast<Touched*>(&component) != nullptr;
            if (known->second && component.Running())
                world.Guard(component, what, [&] { function(dynamic_cast<Touched&>(component)); });
        }
}

// Several parts of a step may see the same pair: the first one saw the speed, all of them share the impulse.
void Simulation::Collect() {
    for (int i = 0; i < dispatcher.getNumManifolds(); ++i) {
        const btPersistentManifold& manifold = *dispatcher.getManifoldByIndexInternal(i);
        const Solid &a = SolidOf(manifold.getBody0()), &b = SolidOf(manifold.getBody1());
        for (int j = 0; j < manifold.getNumContacts(); ++j) {
            const btManifoldPoint& point = manifold.getContactPoint(j);
            if (point.getDistance() > 0 && point.getAppliedImpulse() <= 0)
                continue;
            Collider *own = a.Part(point.m_index0), *other = b.Part(point.m_index1);
            if (!own || !other)
                continue;
            const Vec3 place = FromBullet(point.getPositionWorldOnB());
            Vec3 normal = FromBullet(point.m_normalWorldOnB); // from b to a
            Vec3 closing = VelocityAt(b, place) - VelocityAt(a, place);
            if (own->Number() > other->Number()) {
                std::swap(own, other);
                normal *= -1;
                closing *= -1;
            }
            const Pair pair{own->Number(), other->Number()};
            auto touch = std::ranges::find(touches, pair, &Touch::pair);
            if (touch == touches.end()) {
                touches.push_back({pair, a.trigger || b.trigger, {}});
                touch = touches.end() - 1;
                touch->contact.own = own;
                touch->contact.other = other;
                touch->contact.relativeVelocity = closing;
            }
            Contact& contact = touch->contact;
            contact.impulse += normal * point.getAppliedImpulse();
            if (contact.count < static_cast<int>(contact.points.size()))
                contact.points[static_cast<std::size_t>(contact.count++)] = {place, normal};
        }
    }
}

void Simulation::Tell() {
    std::ranges::sort(touches, {}, &Touch::pair);
    std::swap(before, last);
    before.clear();
    for (const Touch& touch : touches)
        before.push_back(touch.pair);
    gone.clear();
    const auto collider = [&](int number) {
        return Ref<Collider>(numbered[static_cast<std::size_t>(number)]);
    };
    for (const Pair& pair : last)
        if (!std::ranges::binary_search(before, pair))
            gone.emplace_back(collider(pair.one), collider(pair.other));

    std::swap(touches, telling);
    for (const Touch& touch : telling) { // whoever is told may change everything
        const bool stays = std::ranges::binary_search(last, touch.pair);
        for (const Contact& contact : {touch.contact, Mirrored(touch.contact)}) {
            if (!contact.own || !contact.other)
                break;
            EachListener(*contact.own, touch.trigger ? "trigger" : "contact", [&](Touched& listener) {
                if (!contact.own || !contact.other)
                    return;
                if (!touch.trigger)
                    stays ? listener.OnContactStay(contact) : listener.OnContactEnter(contact);
                else if (stays)
                    listener.OnTriggerStay(*contact.own, *contact.other);
                else
                    listener.OnTriggerEnter(*contact.own, *contact.other);
            });
        }
    }
    for (const auto& [one, other] : gone)
        for (const auto& [own, left] : {std::pair(one, other), std::pair(other, one)})
            if (own && left && (own->trigger || left->trigger))
                EachListener(*own, "trigger", [&, own = own, left = left](Touched& listener) {
                    if (own && left)
                        listener.OnTriggerExit(*own, *left);
                });
}
