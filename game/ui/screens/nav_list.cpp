/*
 * Keeps one index into `elements` and moves it through Select, which settles on a visible entry,
 * tells the events, hands the button to the pad, scrolls and marks. Enabling and the check in each
 * frame come in through Reselect, which makes even the same entry count as new. The dots are not
 * linked to a list: OnFrame of a feeding list writes TabDotDisplay's static counts and OnLate of
 * the dots reads them, so two lists that feed at once overwrite each other.
 */
#include "game/ui/screens/nav_list.h"
#include "engine/base/number.h"
#include "engine/canvas/hand.h"
#include "engine/routine/waits.h"
#include "engine/scene/search.h"
#include "game/core/data/tweaks.h"
#include "game/core/tools/search.h"
#include "game/input/forced.h"
#include "game/ui/layout.h"
#include "game/ui/screens/pointer.h"

void NavScrollList::IndexEvent::Describe(Type<IndexEvent>& type) {
    type.field("actions", &IndexEvent::actions);
}

void NavScrollList::Describe(Type<NavScrollList>& type) {
    using Self = NavScrollList;
    type.field("scrollRect", &Self::scrollRect).field("selectedElement", &Self::selectedElement);
    type.field("selectedElementHighlight", &Self::selectedElementHighlight);
    type.field("useAnimTrigger", &Self::useAnimTrigger).field("feedTabDotDisplay", &Self::feedTabDotDisplay);
    type.field("autoSelectButtons", &Self::autoSelectButtons).field("autoLoop", &Self::autoLoop);
    type.field("firstTimeRefresh", &Self::firstTimeRefresh);
    type.field("selectWhenEnabled", &Self::selectWhenEnabled);
    type.field("elements", &Self::elements).field("buttons", &Self::buttons);
    type.field("selectionEvents", &Self::selectionEvents);
    type.field("deselectionEvents", &Self::deselectionEvents);
    type.field("activationEvents", &Self::activationEvents);
    type.field("leftPressEvents", &Self::leftPressEvents).field("rightPressEvents", &Self::rightPressEvents);
    type.field("upFromTopEvent", &Self::upFromTopEvent);
    type.field("downFromBottomEvent", &Self::downFromBottomEvent);
    type.operation("SelectIndex", &Self::SelectIndex);
    type.operation("SelectIndex_NoScroll", &Self::SelectIndex_NoScroll);
    type.operation("SelectTransform", &Self::SelectTransform);
    type.operation("SelectTransform_NoScroll", &Self::SelectTransform_NoScroll);
    type.operation("SelectElementByName", &Self::SelectElementByName).operation("Navigate", &Self::Navigate);
    type.operation("ActivateSelected", &Self::ActivateSelected);
    type.operation("NavLeftSelected", &Self::NavLeftSelected);
    type.operation("NavRightSelected", &Self::NavRightSelected);
    type.operation("RefreshSelected", &Self::RefreshSelected);
}

// ---- entries ----

Object* NavScrollList::At(int index) const {
    return index >= 0 && index < Count() ? elements[static_cast<std::size_t>(index)].Get() : nullptr;
}

bool NavScrollList::Shown(int index) const {
    const Object* entry = At(index);
    return entry && entry->Active();
}

int NavScrollList::Find(const Ref<Object>& entry) const {
    const auto place = std::ranges::find(elements, entry);
    return entry && place != elements.end() ? static_cast<int>(place - elements.begin()) : -1;
}

// Of two that are as near the later one.
int NavScrollList::NearestShown(int index) const {
    // From 2 in a list of five it tries 2, 3, 1, 4, 0. Near an end the clamped side only tests the
    // last or first entry again, while the other side goes on to the far end.
    for (int away = 0; away < Count(); ++away)
        for (const int near : {std::min(index + away, Count() - 1), std::max(index - away, 0)})
            if (Shown(near))
                return near;
    return -1;
}

void NavScrollList::OnCreated() {
    if (elements.empty())
        for (const auto& child : Owner().Children())
            elements.push_back(*child);
}

void NavScrollList::OnEnabled() {
    // The index is set directly, without a check, since Reselect below brings it into range and
    // fires the events.
    if (const auto number = ParseInt(selectWhenEnabled))
        selectedElement = *number;
    else if (!selectWhenEnabled.empty())
        selectedElement = Tweaks::AsInt(selectWhenEnabled, selectedElement);
    if (std::exchange(firstTimeRefresh, false))
        StartRoutine(RefreshLater());
    Reselect();
}

// An entry that goes while it is selected hands over to the nearest one. When all are gone, none is selected.
void NavScrollList::OnFrame() {
    const Object* entry = At(selectedElement);
    // At(-1) is null too, so a list without a selection takes the first visible entry as soon as
    // there is one.
    if (!entry || !entry->Switched()) {
        // NearestShown(0) only asks whether any entry is left. If none is, the exchange lets the
        // deselection fire once and not in every frame.
        if (NearestShown(0) >= 0)
            Reselect();
        else if (const int before = std::exchange(selectedElement, -1); before != -1)
            Dispatch(deselectionEvents, before);
    }
    if (feedTabDotDisplay)
        FeedDots();
}

Routine NavScrollList::RefreshLater() {
    // Before the end of the first frame the rectangles may not have their places yet, and
    // scrolling to an entry depends on them.
    co_await EndOfFrame();
    Reselect();
    // Lays out again after the new selection, then stops the list so that it does not glide away
    // from where it was put.
    Owner().InWorld().Use<Screen>().Lay();
    if (scrollRect)
        scrollRect->speed = Vec2(0);
}

void NavScrollList::FeedDots() const {
    const Control* hovered = Owner().InWorld().Use<Screen>().HandOf(0).Selected();
    const Object* row = hovered ? &hovered->Owner() : nullptr; // that holds what is selected
    // Climbs from the selected control to the direct child of this list that holds it. A control
    // outside the list ends at null, and then selectedElement decides.
    while (row && row->Parent().Get() != &Owner())
        row = row->Parent().Get();
    TabDotDisplay::numberOfDots = TabDotDisplay::selectedDot = 0;
    for (int i = 0; i < Count(); ++i)
        if (const Object* entry = At(i); entry && entry->Switched()) {
            // Dots count only entries that are switched on: of four with the second off and the
            // third selected, there are three dots and the mark is on dot 1.
            if (row ? entry == row : i == selectedElement)
                TabDotDisplay::selectedDot = TabDotDisplay::numberOfDots;
            ++TabDotDisplay::numberOfDots;
        }
}

// ---- selecting ----

void NavScrollList::Reselect() {
    // The inner max keeps the upper bound from falling below 0 in an empty list, which std::clamp
    // does not allow.
    const int wanted = std::clamp(selectedElement, 0, std::max(Count() - 1, 0));
    // Makes Select see a change, so the selection events fire even when the same entry is chosen
    // again. The deselection is then told -1 and not the old number.
    selectedElement = -1;
    SelectIndex(wanted);
}

// Settles the index, then tells the events, then shows the result. A hidden entry gives way to the
// nearest visible one. An index outside the list is kept as it is: the events still run, but
// nothing is scrolled or marked.
void NavScrollList::Select(int index, bool bringIntoView) {
    if (!On() || elements.empty())
        return;
    const int before = selectedElement;
    selectedElement = index;
    const bool inside = index >= 0 && index < Count();
    if (const int shown = inside ? NearestShown(index) : -1; shown >= 0)
        selectedElement = shown;
    const int now = selectedElement;
    // Choosing the selected entry again fires no events but still renews the button, the scrolling
    // and the mark. Both events run with selectedElement already at its new value, so a handler
    // may read it or select again.
    if (now != before) {
        Dispatch(deselectionEvents, before);
        Dispatch(selectionEvents, now);
    }
    // Looked up only after the events, which may have changed the list.
    Object* const entry = At(now);
    if (!entry || selectedElement != now) // an event has selected another one
        return;
    const Ref<Button> button = autoSelectButtons ? Below<Button>(*entry, Among::Active) : Ref<Button>();
    if (button)
        Owner().InWorld().Use<Screen>().HandOf(0).Select(button.Get());
    if (const Ref<Rect> rect = entry->Get<Rect>(); rect && scrollRect && bringIntoView)
        MyExtensions::BringChildIntoView(*scrollRect, *rect);
    RefreshSelected();
}

void NavScrollList::SelectElementByName(const std::string& name) {
    const auto place = std::ranges::find_if(
        elements, [&](const Ref<Object>& entry) { return entry && entry->GetName().Text() == name; });
    if (place != elements.end())
        SelectIndex(static_cast<int>(place - elements.begin()));
}

void NavScrollList::Navigate(int direction) {
    // With a direction of 0 the loop below would never leave a hidden entry.
    if (direction == 0 || !On())
        return;
    // With 2 hidden in a list of four, a step down from 1 lands on 3. The next step gives 4, past
    // the end: the selection loops to 0 or stays, and downFromBottomEvent fires either way.
    int next = selectedElement + direction;
    while (next >= 0 && next < Count() && !Shown(next))
        next += direction;
    if (next >= 0 && next < Count())
        return SelectIndex(next);
    if (autoLoop)
        SelectIndex(next < 0 ? Count() - 1 : 0);
    (next < 0 ? upFromTopEvent : downFromBottomEvent).Fire();
}

void NavScrollList::RefreshSelected() {
    if (const Object* entry = At(selectedElement))
        MouseClickPosition::ForceTo(*entry);
    if (selectedElementHighlight.empty())
        return;
    // Goes through all entries, not just the old and the new one, so a mark left on any other is
    // cleared too.
    for (int i = 0; i < Count(); ++i) {
        Object* const entry = At(i);
        if (!entry)
            continue;
        const bool selected = i == selectedElement;
        if (useAnimTrigger) {
            if (const Ref<Animator> animator = Below<Animator>(*entry))
                MyExtensions::SetBoolIfActive(*animator, selectedElementHighlight, selected);
        } else if (const Ref<Object> highlight = entry->Find(selectedElementHighlight))
            highlight->Switch(selected);
    }
}

// ---- what happens with the selected one ----

void NavScrollList::Dispatch(const IndexEvents& events, int index) {
    const std::string number = std::to_string(index);
    // A single event is told any number, even the -1 that stands for none. Of several, the one at
    // the entry's place fires, and a number without an event is passed over.
    if (events.size() == 1)
        events.front().actions.Fire(number);
    else if (index >= 0 && index < static_cast<int>(events.size()))
        events[static_cast<std::size_t>(index)].actions.Fire(number);
}

void NavScrollList::ActivateSelected() {
    if (!At(selectedElement))
        return;
    // Kept in a local, so the event below is told the entry that was pressed even if the press
    // selects another.
    const auto index = static_cast<std::size_t>(selectedElement);
    if (index < buttons.size() && buttons[index] && buttons[index]->Running())
        ForceButton::RemotePress(buttons[index]->Owner());
    // Unlike in Dispatch, an entry beyond the last event falls back on the first: with two events,
    // entry 4 fires event 0.
    if (!activationEvents.empty())
        activationEvents[index < activationEvents.size() ? index : 0].actions.Fire(std::to_string(index));
}

void NavScrollList::NavLeftSelected() {
    if (On())
        Dispatch(leftPressEvents, selectedElement);
}

void NavScrollList::NavRightSelected() {
    if (On())
        Dispatch(rightPressEvents, selectedElement);
}

// ---- dots ----

void TabDotDisplay::Describe(Type<TabDotDisplay>& type) {
    type.field("dotTemplate", &TabDotDisplay::dotTemplate);
}

void TabDotDisplay::Mark(int dot, bool selected) {
    const auto dots = Owner().Children();
    // Makes it harmless to unmark the initial -1 or a dot that has gone since.
    if (dot < 0 || dot >= static_cast<int>(dots.size()))
        return;
    const auto parts = dots[static_cast<std::size_t>(dot)]->Children();
    if (parts.size() > 1)
        parts[1]->Switch(selected);
}

void TabDotDisplay::OnLate() {
    const int wanted = std::max(numberOfDots, 0);
    // The displayed number starts at -1, so the first call always builds the row, even for no
    // dots. After a change of number the marks are set again, because copies come as the template
    // has them.
    if (wanted != displayedNumberOfDots) {
        MyExtensions::DestroyChildren(Owner(), wanted);
        while (dotTemplate && static_cast<int>(Owner().Children().size()) < wanted)
            Owner().InWorld().Copy(*dotTemplate, Owner());
        displayedNumberOfDots = wanted;
    } else if (selectedDot == displayedSelectedDot)
        return;
    // Clears before it marks, so a dot that stays selected ends up marked.
    Mark(displayedSelectedDot, false);
    Mark(displayedSelectedDot = selectedDot, true);
}
