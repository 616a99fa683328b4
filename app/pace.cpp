#include "app/pace.h"
#include "engine/base/clock.h"
#include <thread>
#include <utility>

double Pace::Next() {
    if (!watched)
        return 1.0 / 60;
    if (clock.frameCap > 0)
        std::this_thread::sleep_until(last + std::chrono::duration_cast<Time::duration>(
                                                 std::chrono::duration<double>(1.0 / clock.frameCap)));
    const Time::time_point now = Time::now();
    return std::chrono::duration<double>(now - std::exchange(last, now)).count();
}
