#include "app/displays.h"
#include "app/options.h"
#include "engine/base/log.h"
#include "engine/scene/world.h"
#include "engine/stage/displays.h"
#include "engine/store/store.h"
#include "engine/window/window.h"
#include <cstdlib>
#include <unistd.h>

namespace {
char** ownWords = nullptr;

// Nothing holds the store or the display any more.
void StartAnew() {
    execv("/proc/self/exe", ownWords);
}
} // namespace

void OfferDisplays(World& world, Window& window, char** words) {
    if (window.Offscreen())
        return;
    Displays& displays = world.Use<Displays>();
    displays.count = [&] { return window.CountDisplays(); };
    displays.forms = [&](int display) { return window.Forms(display); };
    displays.now = [&] { return window.Standing(); };
    displays.set = [&](const DisplayState& state) { window.Stand(state); };
    displays.restart = [&world, words] {
        ownWords = words;
        std::atexit(StartAnew);
        world.over = true;
    };
    if (world.Use<Store>().Get(Displays::SmoothKey, 0))
        displays.pictureRate = window.Standing().form.rate;
    displays.open = [&](const std::string& page) {
        const std::filesystem::path file = std::filesystem::absolute(FindContent() / "pages" / page);
        if (!window.OpenPage("file://" + file.string()))
            Log(Level::Warning, "nothing here can show " + file.string());
    };
}

void RestoreDisplay(const Store& store, Window& window) {
    if (const int display = store.Get(Displays::MonitorKey, 0); display > 0)
        window.MoveTo(display);
    const int mode = store.Get(Displays::ModeKey, static_cast<int>(WindowMode::Window));
    if (mode >= 0 && mode < static_cast<int>(WindowMode::Window))
        window.Stand({{window.Width(), window.Height(), store.Get(Displays::RateKey, 0)},
                      static_cast<WindowMode>(mode)});
}
