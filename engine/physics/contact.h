// What a component hears of the things that its object touches.
//
//     class Bumper : public Component, public Touched {
//         void OnContactEnter(const Contact& contact) override { damage +=
//         Strength(contact.relativeVelocity); }
//
// It hears of all colliders on its object and, beside a Body, of all that belong to the body.
#pragma once
#include "engine/physics/collider.h"
#include <array>

struct ContactPoint {
    Vec3 position, normal; // the normal points from the other to the own collider
};

struct Contact {
    Ref<Collider> own, other;
    std::array<ContactPoint, 8> points;
    int count = 0;
    Vec3 relativeVelocity{0}; // of the other as the own one sees it, before the hit; units a second
    Vec3 impulse{0};          // that the own one got in this step

    const ContactPoint& First() const { return points[0]; }
};

class Touched {
public:
    virtual ~Touched() = default;
    virtual void OnContactEnter(const Contact&) {}
    virtual void OnContactStay(const Contact&) {} // in each further step
    virtual void OnTriggerEnter(Collider& /*own*/, Collider& /*other*/) {}
    virtual void OnTriggerStay(Collider& /*own*/, Collider& /*other*/) {}
    virtual void OnTriggerExit(Collider& /*own*/, Collider& /*other*/) {
    } // not when one of them is switched off
};
