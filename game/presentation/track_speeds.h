// How fast each place of the track can be driven: for the automatic brake, and for the map that shows it.
#pragma once
#include <vector>

class Circuit;
class CorneringCurve;

struct TrackSpeeds {
    // Units a second by grain, with a tank that is empty, half full and full.
    static inline std::vector<float> empty, half, full;

    static float GetTrackSpeed(float progress, float fuel); // 300 without a table
    // For a league from 1 to 5. `better` is the curve of the league above, `grip` an upgrade of 0 to 15.
    static void Compute(const Circuit& circuit, const CorneringCurve& own, const CorneringCurve* better,
                        int tier, int grip);
};
