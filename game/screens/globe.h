// The globe on which the player chooses where to race, with a marker for each place.
#pragma once
#include "engine/canvas/canvas.h"
#include "engine/canvas/graphic.h"
#include "engine/stage/camera.h"
#include "engine/stage/shape.h"
#include "game/core/data/cont.h"

// A place with events. Its object's name is "Marker_" and the name of the place in the library of events.
class GlobeLocation : public BaseMonoContext {
public:
    std::string locName;       // found from the object's name
    Vec2 place{0};             // degrees: longitude, latitude
    std::string locationTitle; // keys of texts
    std::string locationGPTitle;
    std::string locationTrackPrefix;
    std::string flagSprite;
    Ref<Image> ground;                  // wears the colour that tells how much is won here
    Ref<Object> crown;                  // there when all of it is
    List<Ref<Object>> selected, others; // there while this one is chosen, and while it is not
    bool canSelect = true, isSelected = false, isHovered = false, allComplete = false, available = true;

    std::string UID() const override { return "GL_" + std::string(Owner().GetName().Text()); }
    Value Contextualise(std::string_view key) override;
    Vec3 OnBall() const;     // of radius 1
    void ShowRank(int rank); // of the player's hot lap: 1 is the fastest of all, 0: none yet
    void Choose();           // for who touches it
    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<GlobeLocation>& type);
};

struct GlobeLocationOrder {
    List<Ref<GlobeLocation>> locs;
    static void Describe(Type<GlobeLocationOrder>& type);
};

// Which degrees of longitude and latitude face the player.
struct FacingPlace {
    Vec2 now{0};
    // Part of the way to another place, the short way round. The ball turns from west to east, what it stands
    // on leans.
    void Turn(Vec2 goal, float share, Object& ball, Object& tilt);
};

class GlobeControl : public Component {
public:
    static inline Ref<GlobeControl> Inst;

    Colour locationDisabled, locationLocked, noTrophies, someTrophies, allTrophies;
    List<Ref<GlobeLocation>> locs;
    // By league number, in the order of the season's rounds. Left empty, it follows the events' rounds.
    List<GlobeLocationOrder> locationsByTier;
    Ref<Object> ball, tilt; // the ball turns from west to east, what it stands on leans
    Ref<Camera> camera;
    Ref<Rect> plane;                                       // flies from round to round
    std::function<void(const Ref<GlobeLocation>&)> chosen; // told to the screen that it is on
    bool safeToRefresh = false;
    bool ofHotLaps = false; // they have a place of their own

    int& Place() const; // the chosen one: its number in the league's order
    void SelectNextLocation() { MoveSelection(1); }
    void SelectPreviousLocation() { MoveSelection(-1); }
    void UnselectLocation();
    void RefreshAll(bool instantAnim);
    void SelectLocation(int seasonProgress); // the place of that round
    void SelectLocation(const Ref<GlobeLocation>& location, bool instantAnim);
    void Touch(const Ref<GlobeLocation>& location);
    const List<Ref<GlobeLocation>>& CurrentOrder();

    // Part of the flight from one place to another: 0 to 1. The globe turns along below the plane.
    void Fly(const GlobeLocation& from, const GlobeLocation& to, float share);
    void Land(); // the plane is gone

    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override;
    void OnFrame() override;
    void OnLate() override;
    static void Describe(Type<GlobeControl>& type);

private:
    void FindOrders();
    void RefreshLocation(GlobeLocation& location);
    void MoveSelection(int direction);
    void Turn(float share);
    void Pin(Rect& rect, Vec3 onBall, bool hides) const;

    Vec3 aim{0, 0, -1}; // the point of the ball that shall face the player
    FacingPlace facing;
    bool flying = false;
    Ref<Canvas> canvas; // that the markers are on
};

// Paints the sea and pictures of the screen in the colours of the league.
class GlobeColouriser : public Component {
public:
    struct Overlay {
        List<Colour> tierColours; // by league number
        List<Ref<Image>> targets;
        static void Describe(Type<Overlay>& type);
    };
    List<Overlay> imageColours;
    List<Colour> tierGlobeColours; // multiply the ball's own
    Ref<Shape> ball;

    void SetOverlayColour(float rate); // 0 to 1 of the way
    void OnStarted() override { SetOverlayColour(1); }
    void OnFrame() override { SetOverlayColour(0.1f); }
    static void Describe(Type<GlobeColouriser>& type);
};
