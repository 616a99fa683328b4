// A game pad that exists in SDL only.
#pragma once
#include <SDL2/SDL.h>
#include <gtest/gtest.h>

class Plug {
public:
    Plug(const char* name, int product) : name(name), product(product) { PlugIn(); }
    ~Plug() { Pull(); }
    Plug(const Plug&) = delete;
    Plug& operator=(const Plug&) = delete;

    void PlugIn() {
        SDL_VirtualJoystickDesc about{};
        about.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
        about.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
        about.naxes = SDL_CONTROLLER_AXIS_MAX;
        about.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
        about.vendor_id = 0x1234;
        about.product_id = static_cast<Uint16>(product);
        about.name = name;
        about.userdata = this;
        about.Rumble = [](void* self, Uint16 left, Uint16 right) {
            char text[32];
            std::snprintf(text, sizeof text, "%.2f %.2f", left / 65535.0, right / 65535.0);
            static_cast<Plug*>(self)->shaken = text;
            return 0;
        };
        const int index = SDL_JoystickAttachVirtualEx(&about);
        ASSERT_GE(index, 0) << SDL_GetError();
        stick = SDL_JoystickOpen(index);
        ASSERT_TRUE(stick) << SDL_GetError();
        // As real ones do, it tells first how its triggers rest.
        Axis(SDL_CONTROLLER_AXIS_TRIGGERLEFT, -32768);
        Axis(SDL_CONTROLLER_AXIS_TRIGGERRIGHT, -32768);
    }
    void Pull() {
        if (!stick)
            return;
        const SDL_JoystickID own = SDL_JoystickInstanceID(stick);
        for (int i = SDL_NumJoysticks() - 1; i >= 0; --i)
            if (SDL_JoystickGetDeviceInstanceID(i) == own)
                SDL_JoystickDetachVirtual(i);
        SDL_JoystickClose(stick);
        stick = nullptr;
    }
    void Axis(int axis, int raw) { SDL_JoystickSetVirtualAxis(stick, axis, static_cast<Sint16>(raw)); }
    void Button(int button, bool down) { SDL_JoystickSetVirtualButton(stick, button, down); }
    bool Here() const { return stick; }
    const std::string& Shaken() const { return shaken; } // left and right, as it was told last

private:
    const char* name;
    int product;
    SDL_Joystick* stick = nullptr;
    std::string shaken;
};
