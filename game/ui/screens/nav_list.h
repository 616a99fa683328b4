// A column or row of entries of which one is selected: with a pad, the keys, a mouse or by code.
#pragma once
#include "engine/canvas/button.h"
#include "engine/canvas/scroll.h"

class NavScrollList : public Component {
public:
    struct IndexEvent { // told the number of an entry
        Event actions;
        static void Describe(Type<IndexEvent>& type);
    };
    // One serves all entries; of several each serves its own.
    using IndexEvents = List<IndexEvent>;

    Ref<ScrollView> scrollRect; // brings the selected entry into view
    int selectedElement = -1;   // -1: none
    std::string selectedElementHighlight =
        "Img_Outline_SELECTED";     // a child of each entry, there in the selected
    bool useAnimTrigger = false;    // it is a flag of each entry's state machine instead
    bool feedTabDotDisplay = false; // the dots show which entry it is
    bool autoSelectButtons = true;  // the entry's button is what the pad presses
    bool autoLoop = false;          // goes on at the other end
    bool firstTimeRefresh = false;  // selects again when the first picture is laid out
    std::string selectWhenEnabled;  // a number, or a tweak that holds one
    List<Ref<Object>> elements;     // empty: all children
    List<Ref<Button>> buttons;      // what ActivateSelected presses
    IndexEvents selectionEvents, deselectionEvents, activationEvents, leftPressEvents, rightPressEvents;
    Event upFromTopEvent, downFromBottomEvent;

    void SelectIndex(int index) { Select(index, true); }
    void SelectIndex_NoScroll(int index) { Select(index, false); }
    void SelectTransform(Ref<Object> entry) { Select(Find(entry), true); }
    void SelectTransform_NoScroll(Ref<Object> entry) { Select(Find(entry), false); }
    void SelectElementByName(const std::string& name);
    void Navigate(int direction); // passes over what is hidden
    void ActivateSelected();
    void NavLeftSelected();
    void NavRightSelected();
    void RefreshSelected(); // shows which one it is

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    static void Describe(Type<NavScrollList>& type);

private:
    int Count() const { return static_cast<int>(elements.size()); }
    Object* At(int index) const; // null outside, and for what was destroyed
    bool Shown(int index) const;
    int Find(const Ref<Object>& entry) const;
    int NearestShown(int index) const; // -1: all are hidden
    void Select(int index, bool bringIntoView);
    void Reselect();
    Routine RefreshLater();
    void FeedDots() const;
    static void Dispatch(const IndexEvents& events, int index);
};

// A row of dots, one for each entry of the list that feeds it, with the selected one marked.
class TabDotDisplay : public Component {
public:
    static inline int numberOfDots = 0, selectedDot = 0;

    Ref<Object> dotTemplate; // its second child is the mark
    int displayedNumberOfDots = -1, displayedSelectedDot = -1;
    void OnLate() override;
    static void Describe(Type<TabDotDisplay>& type);

private:
    void Mark(int dot, bool selected);
};
