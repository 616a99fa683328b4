// What a player does to the things on a canvas. Mouse, fingers, pads and code all send the same gestures:
//
//     Touch touch;
//     Tell(button, Gesture::Enter, touch);
//     Tell(button, Gesture::Submit, touch);
#pragma once
#include "engine/scene/event.h"

enum class Gesture {
    Enter,     // the pointer comes over it, or over something in it
    Exit,      // and leaves
    Down,      // pressed there
    Up,        // let go, wherever that is
    Click,     // pressed and let go on it
    MayDrag,   // pressed: a drag may follow
    BeginDrag, // asked for each move of a press until somebody takes it
    Drag,      // every move after that
    EndDrag,   // and its end
    Scroll,
    Submit, // chosen with a pad or a key while it is selected
    Select,
    Deselect
};

struct Touch {
    int player = 0;
    Vec2 at;             // pixels from the lower left of the screen
    Vec2 by;             // since the last move
    Vec2 start;          // where the press began
    Vec2 scroll;         // units; up and right are positive
    Ref<Object> target;  // the innermost thing under it
    Ref<Object> dragged; // who took the drag
    bool selects = true; // by coming over it; the innermost one takes that
};

// Hears the gestures on its object, and those below it that nobody took.
class Touchable : public Component {
public:
    // Answers whether it has a use for that; else it goes on to the object above.
    virtual bool Feel(Gesture gesture, Touch& touch) = 0;
    static void Describe(Type<Touchable>&) {}
};

// Tells all that hear on an object. Answers whether any of them took it. A hidden object hears nothing.
bool Tell(Object& object, Gesture gesture, Touch& touch);
// The same, then those above, until one takes it; answers whose it was, or null.
Object* TellUp(Object& object, Gesture gesture, Touch& touch);

// Calls for gestures, as an author hangs them on an object. It takes those that it has calls for.
class TouchEvents : public Touchable {
public:
    Event onEnter, onExit, onDown, onUp, onClick, onMayDrag, onBeginDrag, onDrag, onEndDrag, onScroll,
        onSubmit, onSelect, onDeselect;
    static void Describe(Type<TouchEvents>& type);
    bool Feel(Gesture gesture, Touch& touch) override;
};
