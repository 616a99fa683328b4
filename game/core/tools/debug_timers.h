// Tells in the log how long named pieces of work take that begin and end in different places.
#pragma once
#include <map>
#include <string>

class DebugTimers {
public:
    static void StartTimer(); // forgets all that was measured
    static void OpenTimerBracket(const std::string& milestone);
    static void CloseTimerBracket(const std::string& milestone); // adds to what it took before
    static void ShapshotTimer(const std::string& milestone);

private:
    static inline double timerStart = 0;
    static inline std::map<std::string, double, std::less<>> timerStarts, timerTotals;
};
