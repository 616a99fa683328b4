// The phone between two races: somebody's face, what he says, one answer or two. Every call goes like this:
//
//     Talk call{callScreen, caller, "[STAFF_LEAVE_REQUEST]", Loc("[STAFF_LEAVE_OKAY]")};
//     co_await Ring(call);
//     ... what Answer() brings ...
//     co_await HangUp(true, Ending::Lingers);
#pragma once
#include "engine/routine/waits.h"
#include "engine/scene/object.h"
#include "game/core/data/context.h"
#include <optional>

struct Talk {
    Ref<Object> screen;
    Provider caller;                    // none: whoever is in the box "Caller" already
    std::string text;                   // a key is translated; empty: the screen has it already
    std::string first, second;          // the answers, translated; without a second one there is one button
    std::optional<bool> showsMood = {}; // of the caller towards the player; else as the last call did
    int price = 0;                      // of the first answer: it cannot be chosen by who cannot pay
};

// Shows it and waits for the answer. Throws when nobody could answer.
Routine Ring(Talk call);
void Show(const Talk& call); // without the waiting
Routine Answered();
int Answer(); // 1 or 2

enum class Ending { Quick, Lingers, Fades }; // at once; after a moment; after a moment, and through black
Routine HangUp(bool good, Ending ending);
Routine LeaveScreen(Ending ending); // without the sound
