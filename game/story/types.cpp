#include "game/story/types.h"
#include "engine/base/text.h"
#include "game/story/branches.h"
#include "game/story/interview.h"
#include "game/story/waterfalls.h"

namespace {
Object& Top(Object& from) {
    const Ref<Object> parent = from.Parent();
    return parent ? Top(*parent) : from;
}

std::string CheckDroplet(Droplet& droplet) {
    for (const DropletCooldown& cooldown : droplet.cooldowns)
        if (cooldown.value.x > cooldown.value.y)
            return "a cooldown is shorter than it is long";
    if (droplet.activeCooldown == Droplet::NotStarted && droplet.cooldowns.empty())
        return "there is no cooldown to start with";
    const Name name = droplet.Owner().GetName();
    for (const Ref<Droplet>& other : Top(droplet.Owner()).GetAll<Droplet>(Among::All))
        if (other.Get() != &droplet && other->Owner().GetName() == name)
            return "two droplets are saved as " + Quoted(name.Text());
    return "";
}
} // namespace

void AddStoryTypes(Types& types) {
    types.add<Droplet, CooldownDroplet, MultiDroplet, CareerSaveDroplet, SkipInterviewDroplet,
              ActivePassiveBranchDroplet>();
    types.add<PreRaceWaterfall, RaceEventsWaterfall, PitWallNewsDroplet, Interview>();
    types.check<Droplet>(CheckDroplet);
    types.check<MultiDroplet>([](const MultiDroplet& one) {
        return one.passStreams.empty() ? "there is nothing to choose from" : "";
    });
}
