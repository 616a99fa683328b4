#include "engine/window/notice.h"
#include <SDL2/SDL.h>

void ShowNotice(const char* title, const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title, text.c_str(), nullptr);
}
