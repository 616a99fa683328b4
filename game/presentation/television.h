// Cameras beside the whole lap, as television has them; and the keys with which developers watch a race
// through them.
#pragma once
#include "engine/scene/object.h"

class RacingContext;
class Spectacle;
class Vehicle;

class Television : public Component {
public:
    static inline Ref<Television> inst;
    Ref<RacingContext> follows; // whose car is shown so, once it has left the grid; none: nobody's
    float apart = 130;          // units along the lap between two cameras
    float priority = 80;        // of 100: how seldom the view goes on board instead

    void Watch(RacingContext& context, Vehicle& car); // from now on one of these shows it to this player
    void OnCreated() override { inst = this; }
    void OnStarted() override;
    void OnDestroyed() override;
    static void Describe(Type<Television>& type);

private:
    void Mark(RacingContext& context, Vehicle& car);
    void Lay();
    bool laid = false;
    List<Ref<Spectacle>> marks; // one a player
};

// 0 to 9 show the car in that place of the race; the player's own drives on by itself.
class SpectateHack : public Component {
public:
    Ref<Vehicle> spectacle; // the car shown last
    void OnFrame() override;
    static void Describe(Type<SpectateHack>& type);

private:
    void Show(std::size_t place);
};
