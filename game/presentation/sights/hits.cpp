/*
 * Shows what collisions knock loose: pooled particle effects, shards in team colours, tyres out of
 * soft barriers, and objects that break on contact. The static entry points go through inst, which
 * each OnCreated sets, so without that component in the scene they do nothing. Shards and tyres
 * are children made beforehand and switched off, then thrown in turn, so a long race adds no
 * objects. Burst leaves its shards to the next OnFrame, while EmitShard throws one at once.
 */
#include "game/presentation/sights/hits.h"
#include "engine/base/log.h"
#include "engine/scene/pose.h"
#include "engine/scene/world.h"
#include "engine/stage/landscape.h"
#include "engine/stage/stage.h"
#include "game/career/race_data.h"
#include "game/core/flow/ready.h"
#include "game/tweaks/career.h"

// With several landscapes loaded the last in the list counts. Callers must be ready for null,
// which they get when there is no landscape.
std::shared_ptr<const TrackPlan> TrackHere(World& world) {
    const std::vector<Landscape*>& places = world.Use<Stage>().landscapes;
    return places.empty() ? nullptr : places.back()->Track();
}

void TakeColourOfGravel(Particles& dust) {
    if (const auto track = TrackHere(dust.Owner().InWorld())) {
        // The mix replaces the whole colour, so the effect's own opacity is put aside first and
        // restored afterwards.
        const float dense = dust.startColour.alpha;
        dust.startColour = Mix(track->gravel, {1, 1, 1, 1}, 0.4f);
        dust.startColour.alpha = dense;
    }
}

// ---- sparks ----

void ParticlePool::OnCreated() {
    inst = this;
    // Systems whose owners share a name land in one list, and the length of that list is how many
    // of the effect can play at once.
    for (const Ref<Particles>& particles : Owner().GetAll<Particles>(Among::All))
        pools[particles->Owner().GetName().Text()].push_back(particles);
}

void ParticlePool::Trigger(const std::string& fxName, Vec3 position, Vec3 up, Vec3 velocity) {
    if (!inst)
        return;
    const auto pool = inst->pools.find(fxName);
    if (pool == inst->pools.end())
        return;
    List<Ref<Particles>>& systems = pool->second;
    // The front system moves to the back and is the one played, so the longest unused comes next:
    // A, B, C becomes B, C, A, and A plays. With more triggers than systems, the oldest effect is
    // cut short.
    std::rotate(systems.begin(), systems.begin() + 1, systems.end());
    Particles& next = *systems.back();
    SetWorldPose(next.Owner(), {position, LookAlong(up, {0, 0, 1})}); // they are thrown along their z
    next.push = velocity;
    if (fxName == "DustBurst")
        TakeColourOfGravel(next);
    next.Stop();
    next.Play();
}

// ---- shards ----

void DebrisSpawner::Describe(Type<DebrisSpawner>& type) {
    type.field("meshVariants", &DebrisSpawner::meshVariants);
    type.field("impactVelocityScale", &DebrisSpawner::impactVelocityScale);
    type.field("impactCountScale", &DebrisSpawner::impactCountScale);
    type.field("impactSpinScale", &DebrisSpawner::impactSpinScale);
}

void DebrisSpawner::OnCreated() {
    inst = this;
    // Ten columns of two pixels, white until SetUpColours fills them. Smoothing and blurring are
    // off so that neighbouring teams' colours don't run into each other.
    colours = std::make_shared<Texture>(10, 2, Texture::Pixel(255));
    colours->smooth = colours->blurs = false;
    const auto paint = std::make_shared<Material>();
    static const Name picture("_MainTex");
    paint->Set(picture, colours);
    Stage& stage = Owner().InWorld().Use<Stage>();
    // The order matters to Throw, which looks up variant + meshVariants * car. With 3 variants,
    // car 0 has meshes 0 to 2 and car 9 has 27 to 29.
    for (int i = 0; i < 10 * std::max(meshVariants, 1); ++i)
        meshes.push_back(stage.FindMesh("debris/" + std::to_string(i), &Owner()));
    for (const auto& child : Owner().Children()) {
        child->Switch(false); // until it is thrown
        const Shard shard{child->Get<Body>(), child->Get<Shape>()};
        if (!shard.body || !shard.shape)
            continue;
        // One material is shared by all the shards, so a change to the one texture recolours them
        // together.
        shard.shape->SetShared(0, paint);
        shards.push_back(shard);
    }
    // The teams are read only once this event is reported ready; the shards can do without them
    // until then, as the texture is already white.
    ReadySteady::WaitForIt("S_WorldEvent", *this, [this] { SetUpColours(); });
}

void DebrisSpawner::SetUpColours() {
    Log(Level::Information, "Setting up debris colours.");
    const auto race = TWK::RaceData;
    // Without race data the loop doesn't run, and teams past the tenth have no column. An empty
    // team entry leaves its column white.
    for (int i = 0; race && i < std::min(10, static_cast<int>(race->teamsInRace.size())); ++i)
        if (const Ref<TeamData>& team = race->teamsInRace[static_cast<std::size_t>(i)]) {
            colours->Set(i, 0, team->teamCol1);
            colours->Set(i, 1, team->teamCol2);
        }
    colours->Changed();
}

void DebrisSpawner::Burst(const Debris& debris) {
    // There is one slot: a second burst before the next frame replaces the first rather than
    // adding to it.
    if (inst)
        inst->pending = debris;
}

void DebrisSpawner::EmitShard(const Debris& debris) {
    if (inst)
        inst->Throw(debris);
}

void DebrisSpawner::OnFrame() {
    if (!(pending.impact > 0))
        return;
    // An impact of 22 with a scale of 4 gives 5.5, so five shards. There is at least one and at
    // most as many as exist; the inner max keeps the limits of clamp in order when there are none.
    const float wanted = pending.impact / std::max(impactCountScale, 0.01f);
    const auto most = static_cast<float>(shards.size());
    for (int i = 0; i < static_cast<int>(std::clamp(wanted, 1.0f, std::max(most, 1.0f))); ++i)
        Throw(pending);
    // Zero marks the slot as empty, otherwise the same burst would be thrown again with each
    // frame.
    pending.impact = 0;
}

void DebrisSpawner::Throw(const Debris& debris) {
    if (shards.empty())
        return;
    Random& dice = Owner().InWorld().dice;
    // Gives a unit vector at right angles to both its argument and the normal, or zero if those
    // are parallel. For a normal pointing straight up both sideways vectors become zero, and the
    // shards fly along the normal alone.
    const auto across = [&](Vec3 one) {
        const Vec3 cross = glm::cross(one, debris.normal);
        const float length = glm::length(cross);
        return length > 1e-5f ? cross / length : Vec3(0);
    };
    const Vec3 one = across({0, 1, 0}), two = across(one);
    // The upper end of Whole is excluded, so this draws 0 or 1 and picks one of the two cars. The
    // clamp keeps odd indices within the ten cars that have meshes.
    const int car = std::clamp(dice.Whole(0, 2) ? debris.carIndex1 : debris.carIndex2, 0, 9);
    const Shard& shard = shards[nextChild];
    nextChild = (nextChild + 1) % shards.size();
    if (!shard.body || !shard.shape)
        return;
    shard.shape->SetMesh(meshes[static_cast<std::size_t>(dice.Whole(0, meshVariants) + meshVariants * car)]);
    shard.body->Owner().Switch(true);
    shard.body->Teleport({debris.point});
    const Vec3 away =
        debris.normal * dice.Between(0.1f, 1) + one * dice.Between(-1, 1) + two * dice.Between(-1, 1);
    // The impact scales only the scatter, on top of the velocity handed in. With an impact of 0
    // the shard simply keeps that velocity and doesn't spin.
    shard.body->SetVelocity(debris.velocity + away * debris.impact * impactVelocityScale);
    const auto turn = [&] { return dice.Between(-debris.impact, debris.impact) * impactSpinScale; };
    const float x = turn(), y = turn(), z = turn(); // in this order
    shard.body->SetSpin({x, y, z});
}

// ---- stacks of tyres ----

void TyreStacks::OnCreated() {
    inst = this;
    for (const auto& child : Owner().Children()) {
        child->Switch(false); // until it is thrown
        tyres.push_back(child->Get<Body>());
    }
}

// Looks at the nearest spot of the track and at the side of it on which the point lies: index 1 is
// to its right, 0 to its left. With a soft wall at 12 units, a point 9.5 units out counts and one
// at 8 doesn't.
bool TyreStacks::Soft(Vec3 point) const {
    const std::shared_ptr<const TrackPlan> track = TrackHere(Owner().InWorld());
    if (!track || track->spots.empty())
        return false;
    const TrackPlan::Spot& spot = track->spots[track->Nearest(point)];
    const float across = glm::dot(point - spot.at, spot.right);
    constexpr float Near = 3; // units before the barrier
    return spot.soft[across > 0] && std::abs(across) > spot.walls[across > 0] - Near;
}

void TyreStacks::Hit(Vec3 point, Vec3 normal, float impact) {
    constexpr float Firm = 9, ForEach = 4; // units a second
    // A normal with a large vertical part belongs to ground or a roof rather than a wall. The
    // cheap tests come first, before the search for the nearest spot.
    if (!inst || impact < Firm || std::abs(normal.y) > 0.5f || !inst->Soft(point))
        return;
    // Horizontal and at right angles to the normal, so the tyres are spread along the barrier and
    // not into it.
    const Vec3 along(normal.z, 0, -normal.x);
    Random& dice = inst->Owner().InWorld().dice;
    // One tyre for each 4 units of speed, rounded down: 2 at an impact of 9, 5 at 20, and 8 from
    // 32 on.
    for (int i = 0; i < std::min(static_cast<int>(impact / ForEach), 8); ++i) {
        const Vec3 from = point + along * dice.Between(-2.4f, 2.4f) + Vec3(0, dice.Between(0.2f, 1.5f), 0);
        inst->Throw(from + normal * 0.5f, normal * dice.Between(1, 4 + impact * 0.15f) +
                                              along * dice.Between(-4, 4) + Vec3(0, dice.Between(3, 9), 0));
    }
}

void TyreStacks::Throw(Vec3 from, Vec3 velocity) {
    // The counter runs on and the remainder picks the tyre, so the one thrown longest ago goes
    // next. A child without a body keeps its slot, and its turn passes with nothing thrown.
    const Ref<Body>& tyre = tyres[next++ % tyres.size()];
    if (!tyre)
        return;
    Random& dice = Owner().InWorld().dice;
    tyre->Owner().Switch(true);
    tyre->Teleport({from});
    tyre->SetVelocity(velocity);
    const float x = dice.Between(-9, 9), z = dice.Between(-9, 9);
    tyre->SetSpin({x, 0, z});
}

// ---- things that break ----

void Explode::Describe(Type<Explode>& type) {
    type.field("impactLimit", &Explode::impactLimit);
    type.link("meshRenderer", &Explode::meshRenderer, Link::Here).link("rigid", &Explode::rigid, Link::Here);
    type.field("explosion", &Explode::explosion);
}

void Explode::OnContactEnter(const Contact& contact) {
    if (!Running() || glm::length(contact.relativeVelocity) < impactLimit)
        return;
    if (meshRenderer)
        meshRenderer->Switch(false);
    if (explosion)
        explosion->Play();
    // Switching itself off is what makes this happen once, since the test of Running() above then
    // turns later contacts away.
    Switch(false);
}
