// What a room keeps for a whole world: its bodies, its voices, its devices. Components reach it through
// World::Use, so that two worlds in one process never share one.
#pragma once
#include <cstddef>

class Service {
public:
    virtual ~Service() = default;
    virtual void ReadDevices() {} // first in a frame
    virtual void Simulate() {}    // in each physics step, after the components' step calls
    virtual void Present() {}     // after the components' late calls, before the picture: voices, animators
    // Around both: what moves in steps is put between two of them, and then back where the game has it.
    virtual void BeginPicture() {}
    virtual void EndPicture() {}
};

std::size_t NextServiceNumber();

template <class T> std::size_t ServiceNumber() {
    static const std::size_t number = NextServiceNumber();
    return number;
}
