#include "game/core/tools/debug_timers.h"
#include "engine/base/log.h"
#include "engine/base/number.h"
#include "game/core/tools/section_times.h"

namespace {
void Tell(const std::string& what, double seconds) {
    Log(Level::Information, "DTS: " + what + " : " + FixedText(seconds, 5));
}
} // namespace

void DebugTimers::StartTimer() {
    timerStart = SectionTimes::Now();
    timerStarts.clear();
    timerTotals.clear();
}

void DebugTimers::OpenTimerBracket(const std::string& milestone) {
    const double now = timerStarts[milestone] = SectionTimes::Now();
    Tell(milestone + " start time", now - timerStart);
}

void DebugTimers::CloseTimerBracket(const std::string& milestone) {
    if (const auto found = timerStarts.find(milestone); found != timerStarts.end())
        Tell(milestone + " running total", timerTotals[milestone] += SectionTimes::Now() - found->second);
}

void DebugTimers::ShapshotTimer(const std::string& milestone) {
    Tell(milestone, SectionTimes::Now() - timerStart);
}
