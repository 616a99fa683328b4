#include "game/ui/screens/snapping_list.h"
#include "engine/canvas/screen.h"
#include "engine/scene/search.h"
#include <cmath>

std::vector<Word> Words(SnappingList::Direction) {
    return {{"Horizontal", 0}, {"Vertical", 1}};
}

void SnappingListEntry::Describe(Type<SnappingListEntry>& type) {
    type.field("snapPlease", &SnappingListEntry::snapPlease);
    type.operation("ScrollToHere", &SnappingListEntry::ScrollToHere);
}

void SnappingList::Describe(Type<SnappingList>& type) {
    using Self = SnappingList;
    type.base<ScrollView>().field("m_Direction", &Self::m_Direction);
    type.field("referencePoint", &Self::referencePoint).field("snapStrength", &Self::snapStrength);
    type.field("flingThreshold", &Self::flingThreshold).field("reachedThreshold", &Self::reachedThreshold);
    type.field("resetWhenEnabled", &Self::resetWhenEnabled);
    type.field("limitToSnapExtents", &Self::limitToSnapExtents);
    type.operation("ResetX", &Self::ResetX).operation("ResetY", &Self::ResetY);
}

void SnappingList::OnCreated() {
    if (const Ref<Object> above = Owner().Parent())
        parent = InParents<ScrollView>(*above);
}

void SnappingList::OnEnabled() {
    ScrollView::OnEnabled();
    dragging = 0;
    if (resetWhenEnabled.x >= 0)
        ResetX(resetWhenEnabled.x);
    if (resetWhenEnabled.y >= 0)
        ResetY(resetWhenEnabled.y);
}

// Those of a list within this one belong to that.
void SnappingList::GrabChildren() {
    entries = Owner().GetAll<SnappingListEntry>(Among::All);
    std::erase_if(entries, [this](const Ref<SnappingListEntry>& entry) {
        const Ref<Object> above = entry->Owner().Parent();
        return !entry->Owner().Switched() || !above || InParents<SnappingList>(*above).Get() != this;
    });
}

// ---- drags ----

bool SnappingList::TakesDrag(Vec2 way) const {
    const Vec2 far = glm::abs(way);
    const Direction drag = far.x > far.y ? Direction::Horizontal : Direction::Vertical;
    return ScrollView::TakesDrag(way) && (!parent || drag == m_Direction);
}

void SnappingList::Drag(Vec2 at, Vec2 by) {
    if (dragging != 2) // the player knows better now
        for (const Ref<SnappingListEntry>& entry : entries)
            if (entry)
                entry->mePlease = false;
    dragging = 2;
    ScrollView::Drag(at, by);
}

void SnappingList::Drop() {
    dragging = 1;
    ScrollView::Drop();
}

// What a pad selects comes to the spot, with its whole entry.
void SnappingList::Reveal(const Rect& inner) {
    if (const Ref<SnappingListEntry> entry = InParents<SnappingListEntry>(inner.Owner()))
        entry->ScrollToHere();
}

// ---- coming to rest ----

// In units of the view. A way that it does not scroll does not count.
Vec2 SnappingList::Offset(const SnappingListEntry& entry) const {
    const Ref<Rect> view = Owner().Get<Rect>();
    const auto place = [&](const Object& object) { return view->FromWorld(Vec3(object.Matrix()[3])); };
    const Vec2 offset = place(*referencePoint) - place(entry.Owner());
    return {across ? offset.x : 0, along ? offset.y : 0};
}

// The first that asks for it, else the nearest.
SnappingList::Aim SnappingList::FindAim() {
    float best = 10'000'000;
    Aim aim;
    for (const Ref<SnappingListEntry>& entry : entries) {
        const Vec2 offset = Offset(*entry);
        const float far = glm::dot(offset, offset);
        if (entry->mePlease) {
            aim = {offset, entry, entry->snapPlease};
            if (far < reachedThreshold)
                entry->mePlease = entry->snapPlease = false;
            return aim;
        }
        if (far < best) {
            best = far;
            closestEntry = entry;
            aim.offset = offset;
        }
    }
    return aim;
}

// Neither end of the list goes far past the spot.
void SnappingList::KeepInside(Vec2& offset) {
    if (limitToSnapExtents <= 0 || !along)
        return;
    const float above = Offset(*entries.front()).y, below = Offset(*entries.back()).y;
    const float past = above > 0 ? above : below < 0 ? below : 0;
    if (past == 0)
        return;
    const float back = past * std::min(limitToSnapExtents, 1.0f);
    Move({0, back});
    offset.y -= back;
    speed = Vec2(0);
}

// Never further than the offset, however long the frame was. Who wants more than the list's ends allow has
// had all there is.
void SnappingList::Glide(const Aim& aim) {
    const auto passed = static_cast<float>(Owner().InWorld().clock.RealDelta());
    const Vec3 before = content->Owner().at;
    speed = Vec2(0);
    Move(aim.offset * (aim.jump ? 1 : std::clamp(snapStrength * passed, 0.0f, 1.0f)));
    if (aim.wish && passed > 0 && content->Owner().at == before)
        aim.wish->mePlease = false;
}

void SnappingList::OnLate() {
    const Ref<Rect> view = Owner().Get<Rect>();
    const auto gone = [](const Ref<SnappingListEntry>& entry) { return !entry || !entry->Owner().Active(); };
    if (std::ranges::any_of(entries, gone))
        GrabChildren();
    if (entries.empty() || !referencePoint || !content || !view || view->Size().x <= 0 || view->Size().y <= 0)
        return;
    Aim aim = FindAim();
    if (!(glm::dot(aim.offset, aim.offset) < 1e12f)) // it is not laid out yet
        return;
    KeepInside(aim.offset);
    if (!aim.wish) {
        if (dragging == 2 || (dragging == 1 && glm::length(speed) > flingThreshold))
            return ScrollView::OnFrame();
        dragging = 0;
    }
    Glide(aim);
}
