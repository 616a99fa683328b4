#include "engine/stage/particles.h"
#include "engine/scene/pose.h"
#include "engine/stage/stage.h"
#include <glm/gtc/matrix_transform.hpp>

void Particles::Play() {
    if (!playing)
        time = owed = 0;
    playing = true;
    placed = false;
}

void Particles::Stop() {
    playing = false;
}

void Particles::Clear() {
    flying.clear();
}

glm::mat4 Particles::ToWorld() const {
    return follows ? Owner().Matrix() : glm::mat4(1);
}

void Particles::Emit(int count) {
    for (int i = 0; i < count; ++i)
        Throw(Vec3(0));
}

void Particles::Throw(Vec3 back) {
    if (static_cast<int>(flying.size()) >= most)
        return;
    Random& dice = Owner().InWorld().dice;
    const auto between = [&](Vec2 limits) { return dice.Between(limits.x, limits.y); };
    const float lean = glm::radians(spread) * std::sqrt(dice.Between(0, 1)), round = dice.Between(0, 6.2832f);
    const Vec3 way(std::sin(lean) * std::cos(round), std::sin(lean) * std::sin(round), std::cos(lean));
    const float off = width * 0.5f * std::sqrt(dice.Between(0, 1)), side = dice.Between(0, 6.2832f);
    const Vec3 start(std::cos(side) * off, std::sin(side) * off, 0);

    Particle particle;
    particle.colour = startColour;
    particle.size = between(startSize);
    particle.life = std::max(between(life), 0.01f);
    particle.turn = spin == 0 ? 0 : dice.Between(0, 360);
    if (follows) {
        particle.place = start;
        particle.speed = way * between(startSpeed);
    } else {
        const Pose pose = WorldPose(Owner());
        particle.place = pose.ToWorld(start) + back * dice.Between(0, 1);
        particle.speed = pose.rotation * way * between(startSpeed) + speed * inherits;
    }
    flying.push_back(particle);
}

void Particles::EmitAt(Vec3 place, Vec3 velocity, float cover) {
    const std::size_t before = flying.size();
    Throw(Vec3(0));
    if (flying.size() == before)
        return;
    Particle& particle = flying.back();
    particle.speed += velocity;
    particle.place += place - WorldPose(Owner()).position;
    particle.colour.alpha *= cover;
}

// What time, way and bursts ask for since the last frame.
void Particles::ThrowDue(float seconds) {
    const Vec3 here = WorldPose(Owner()).position;
    const Vec3 way = placed ? here - last : Vec3(0);
    speed = seconds > 0 ? way / seconds : Vec3(0);
    last = here;
    placed = true;
    if (!playing)
        return;
    const float before = time;
    time += seconds;
    if (emission) {
        owed += rate * seconds + rateOverDistance * glm::length(way);
        owed = std::min(owed, static_cast<float>(most));
        for (; owed >= 1; --owed)
            Throw(-way);
        for (const Burst& burst : bursts)
            if ((before <= burst.time && burst.time < time) ||
                (loops && time > length && burst.time < time - length))
                Emit(burst.count);
    }
    if (time < length)
        return;
    time = loops ? std::fmod(time, std::max(length, 0.01f)) : 0;
    playing = loops;
}

void Particles::Move(float seconds) {
    std::erase_if(flying, [&](Particle& particle) { return (particle.age += seconds) >= particle.life; });
    const float keeps = std::max(0.0f, 1 - drag * seconds);
    for (Particle& particle : flying) {
        particle.speed *= keeps;
        particle.speed.y -= fall * seconds;
        particle.place += particle.speed * seconds;
        particle.turn += spin * seconds * (particle.turn < 180 ? 1.0f : -1.0f);
    }
    ThrowDue(seconds);
}

void Particles::OnEnabled() {
    Enter(Owner().InWorld().Use<Stage>().particles, this);
    flying.reserve(static_cast<std::size_t>(std::clamp(most, 0, 10000)));
    if (plays)
        Play();
}

void Particles::OnDisabled() {
    Leave(Owner().InWorld().Use<Stage>().particles, this);
    Stop();
    Clear();
}

void Particles::Burst::Describe(Type<Burst>& type) {
    type.field("time", &Burst::time).field("count", &Burst::count);
}

void Particles::Describe(Type<Particles>& type) {
    type.field("texture", &Particles::texture).field("glows", &Particles::glows);
    type.field("plays", &Particles::plays).field("loops", &Particles::loops);
    type.field("length", &Particles::length).field("most", &Particles::most).field("life", &Particles::life);
    type.field("startSpeed", &Particles::startSpeed).field("startSize", &Particles::startSize);
    type.field("startColour", &Particles::startColour).field("spread", &Particles::spread);
    type.field("width", &Particles::width).field("fall", &Particles::fall).field("drag", &Particles::drag);
    type.field("spin", &Particles::spin).field("follows", &Particles::follows);
    type.field("inherits", &Particles::inherits).field("emission", &Particles::emission);
    type.field("rate", &Particles::rate).field("rateOverDistance", &Particles::rateOverDistance);
    type.field("bursts", &Particles::bursts).field("sizeOverLife", &Particles::sizeOverLife);
    type.field("colourOverLife", &Particles::colourOverLife);
    type.operation("Play", &Particles::Play).operation("Stop", &Particles::Stop);
    type.operation("Clear", &Particles::Clear).operation("Emit", &Particles::Emit);
    type.operation("SetEmission", &Particles::SetEmission);
}
