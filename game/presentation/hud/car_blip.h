// The cars on a player's map, and what else is marked there: the line, the way into the pits, the next gate.
// Stands on the same object as the map, so that both turn alike.
#pragma once
#include "engine/canvas/graphic.h"
#include "engine/routine/routine.h"

class Animator;
class RacingContext;
class Vehicle;

class CarBlip : public Component {
public:
    Ref<RacingContext> racingContext;
    // What signs are copied from: for a rival, for the own car, for another player, for the rival whom
    // somebody pays to be beaten.
    Ref<Object> carIconTemplate, thisPlayerCarIconTemplate, playerCarIconTemplate, targetCarIconTemplate;
    Ref<Rect> startFinishLine, pitEntry, nextCheckpoint;
    List<std::string> playerSprites;         // one for each player who is seen by another
    std::string inFrontSprite, behindSprite; // of rivals; empty: that of their template
    Colour aiInFrontColour{1, 0, 0, 1}, aiBehindColour{0.5f, 0.5f, 0.5f, 1};
    float mapSize = 250; // as the map's

    void HighlightVehicle(const Vehicle* car); // its sign pulses for a while; none: no sign does
    void CreateBlips();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override { StopRoutines(); }
    void OnFrame() override;
    static void Describe(Type<CarBlip>& type);

private:
    struct Icon {
        Ref<Object> object;
        Ref<Rect> rect;
        Ref<Image> image;
        Ref<Vehicle> car;
        bool rival = false, inFront = false;
    };
    Ref<Object> TemplateFor(const Vehicle& car) const;
    Vec2 OnMap(Vec3 place) const;
    void PutMarkers();
    void PlaceIcon(Icon& icon, float own);
    void ShowCheckpoint();
    void Dress(Image& image, const Vehicle& car, bool rival) const;
    void Order(); // who lies over whom
    void Calm();  // nothing pulses any more
    Routine PlaceMarkers();
    Routine CalmLater();

    std::vector<Icon> icons;
    Ref<Animator> animatingIcon;
    Ref<Object> targetIcon;
    RoutineRef pulse;
};
