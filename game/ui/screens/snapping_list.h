// A scroll view that comes to rest with an entry on a certain spot.
#pragma once
#include "engine/canvas/scroll.h"

class SnappingListEntry : public Component {
public:
    bool mePlease = false;   // the list shall go to this one
    bool snapPlease = false; // at once, without gliding
    void ScrollToHere() { mePlease = true; }
    static void Describe(Type<SnappingListEntry>& type);
};

class SnappingList : public ScrollView {
public:
    enum class Direction { Horizontal, Vertical };

    Direction m_Direction = Direction::Vertical; // a drag the other way is for the view around it
    Ref<Object> referencePoint;                  // the spot; without one the list stands still
    List<Ref<SnappingListEntry>> entries;
    float snapStrength = 30;       // share of the way that it glides in a second
    float flingThreshold = 30;     // units a second, below which a flick ends and the gliding begins
    float reachedThreshold = 0.1f; // square units from the spot that count as there
    Vec2 resetWhenEnabled{-1};     // where to begin, as ScrollView::Position; below 0: where it was
    float limitToSnapExtents =
        0;                  // share of what lies beyond its ends that an upright list takes back a frame
    int dragging = 0;       // 0: free, 1: let go, 2: held
    Ref<ScrollView> parent; // around it
    Ref<SnappingListEntry> closestEntry;

    void ResetX(float value) { SetPosition({value, Position().y}); }
    void ResetY(float value) { SetPosition({Position().x, value}); }

    bool TakesDrag(Vec2 way) const override;
    void Drag(Vec2 at, Vec2 by) override;
    void Drop() override;
    void Reveal(const Rect& inner) override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnStarted() override { GrabChildren(); }
    void OnFrame() override {} // after everybody's frame instead
    void OnLate() override;
    static void Describe(Type<SnappingList>& type);

private:
    struct Aim {
        Vec2 offset{0}; // from the entry to the spot
        Ref<SnappingListEntry> wish;
        bool jump = false;
    };
    void GrabChildren();
    Vec2 Offset(const SnappingListEntry& entry) const;
    Aim FindAim();
    void KeepInside(Vec2& offset);
    void Glide(const Aim& aim);
};
std::vector<Word> Words(SnappingList::Direction);
