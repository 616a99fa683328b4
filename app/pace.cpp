#include "app/pace.h"
#include "engine/base/clock.h"
#include <cmath>
#include <thread>
#include <utility>

double Pace::Next(double hurry) {
    if (!watched) {
        if (hurry > 0) {
            constexpr std::chrono::seconds Most(1); // that it may catch up
            std::this_thread::sleep_until(last);
            last = std::max(last, Time::now() - Most) + std::chrono::duration_cast<Time::duration>(
                                                            std::chrono::duration<double>(1 / (60 * hurry)));
        }
        return 1.0 / 60;
    }
    // The screen's own rhythm decides when it is waited for: to sleep as long would miss it now and then.
    const double usual = clock.frameCap > 0 ? 1.0 / clock.frameCap : 0;
    if (usual > 0)
        std::this_thread::sleep_until(
            last + std::chrono::duration_cast<Time::duration>(
                       std::chrono::duration<double>(clock.verticalSyncs > 0 ? usual * 0.94 : usual)));
    const Time::time_point now = Time::now();
    return Even(std::chrono::duration<double>(now - std::exchange(last, now)).count(), usual);
}

// Frames begin a little early and a little late, but are shown at even distances: what moves shall cover as
// much of its way from one to the next. What is taken off one comes with those that follow.
double Pace::Even(double passed, double usual) {
    constexpr double Near = 0.35, Caught = 0.05;
    owed += passed;
    const double off = owed - usual, given = std::abs(off) < usual * Near ? usual + off * Caught : owed;
    owed -= given;
    return given;
}
