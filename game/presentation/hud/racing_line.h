// The line on the road that shows a player where to drive and how fast; into the pits when he should stop.
#pragma once
#include "engine/stage/shape.h"

class RacingContext;
class TrackMap;

class RacingLine : public Component {
public:
    Ref<RacingContext> racingContext;
    Ref<TrackMap> sourceMap;    // none: the one on the object "AutoRacingLine", which all players share
    Ref<Shape> meshRenderer;    // the line
    Ref<Shape> bypassRenderer;  // the way past the pits, while the line leads into them; may be absent
    bool colourBySpeed = false; // its material is told how fast the car is

    void OnCreated() override;
    void OnLate() override;
    static void Describe(Type<RacingLine>& type);

private:
    Ref<TrackMap> Source() const;
    bool Wanted() const; // the player, who can switch it on and off, wants it and sees his read-outs
    void TellSpeed();
    Ref<TrackMap> map;
};
