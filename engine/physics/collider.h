// Shapes that things bump into. A collider belongs to the nearest body at or above its object; without one it
// stands still for good. Its layer is its object's.
#pragma once
#include "engine/scene/object.h"
#include <cmath>
#include <memory>

class Body;
struct ColliderForm;
struct Solid;

class Collider : public Component {
public:
    bool trigger = false;  // notices others and lets them through
    float friction = 0.4f; // a body has that of its first collider
    float bounce = 0;      // 0 to 1
    int surface = -1;      // the game's own number for what it is made of

    Ref<Body> GetBody() const;            // empty for what stands still
    int Number() const { return number; } // small, and its own for as long as it is enabled
    void Changed();                       // call it after a field or the object's place or size was changed

    void OnEnabled() override;
    void OnDisabled() override;
    static void Describe(Type<Collider>& type);

private:
    friend struct Simulation;
    virtual std::unique_ptr<ColliderForm> MakeForm(Vec3 scale, bool moves) const = 0;
    virtual Vec3 Centre() const { return Vec3(0); }
    virtual Vec3 Measure() const { return Vec3(NAN); } // its form is kept for as long as this stays equal
    Solid* solid = nullptr;
    int number = -1;
};

class BoxCollider : public Collider {
public:
    Vec3 centre{0}, size{1};
    static void Describe(Type<BoxCollider>& type);

private:
    std::unique_ptr<ColliderForm> MakeForm(Vec3 scale, bool moves) const override;
    Vec3 Centre() const override { return centre; }
    Vec3 Measure() const override { return size; }
};

class SphereCollider : public Collider {
public:
    Vec3 centre{0};
    float radius = 0.5f;
    static void Describe(Type<SphereCollider>& type);

private:
    std::unique_ptr<ColliderForm> MakeForm(Vec3 scale, bool moves) const override;
    Vec3 Centre() const override { return centre; }
};

class CapsuleCollider : public Collider { // upright
public:
    Vec3 centre{0};
    float radius = 0.5f, height = 2; // from end to end
    static void Describe(Type<CapsuleCollider>& type);

private:
    std::unique_ptr<ColliderForm> MakeForm(Vec3 scale, bool moves) const override;
    Vec3 Centre() const override { return centre; }
};

// Triangles show the side from which their corners run clockwise; only that side is solid.
struct CollisionMesh {
    std::vector<Vec3> points;
    std::vector<int> corners;             // three a triangle
    std::vector<Vec2> textureCoordinates; // one a point, or none
};

// On a body it is the hull around its points.
class MeshCollider : public Collider {
public:
    std::string mesh;                          // a name that Physics::findMesh knows
    std::shared_ptr<const CollisionMesh> data; // or the mesh itself
    const CollisionMesh* Mesh() const { return used.get(); }
    static void Describe(Type<MeshCollider>& type);

private:
    std::unique_ptr<ColliderForm> MakeForm(Vec3 scale, bool moves) const override;
    mutable std::shared_ptr<const CollisionMesh> used;
};
