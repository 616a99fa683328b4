#include "engine/stage/track_plan.h"

namespace {
float Away(const TrackPlan::Spot& spot, Vec3 place) {
    const Vec3 way = spot.at - place;
    return way.x * way.x + way.z * way.z;
}
} // namespace

const TrackPlan::Ground* TrackPlan::Find(std::string_view surface) const {
    for (const Ground& ground : grounds)
        if (ground.surface == surface)
            return &ground;
    return nullptr;
}

std::size_t TrackPlan::Nearest(Vec3 place) const {
    std::size_t best = 0;
    for (std::size_t i = 1; i < spots.size(); ++i)
        if (Away(spots[i], place) < Away(spots[best], place))
            best = i;
    return best;
}

std::size_t TrackPlan::Nearest(Vec3 place, std::size_t guess) const {
    const std::size_t count = spots.size();
    if (guess >= count || Away(spots[guess], place) > 60 * 60)
        return Nearest(place);
    for (const std::size_t way : {std::size_t(1), count - 1})
        while (Away(spots[(guess + way) % count], place) < Away(spots[guess], place))
            guess = (guess + way) % count;
    return guess;
}
