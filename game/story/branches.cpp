#include "game/story/branches.h"
#include "game/core/data/career.h"
#include "game/core/flow/pump.h"
#include "game/core/tools/chance.h"
#include "game/core/tools/collections.h"
#include "game/story/facts.h"
#include <numeric>

std::span<const Word> Words(MultiDroplet::OrderType) {
    static constexpr Word words[] = {{"Sequence", 0}, {"Random", 1}, {"Shuffle", 2}};
    return words;
}

void MultiDroplet::Describe(Type<MultiDroplet>& type) {
    type.base<Droplet>().field("orderType", &MultiDroplet::orderType);
}

void CareerSaveDroplet::Describe(Type<CareerSaveDroplet>& type) {
    type.base<Droplet>().field("saveState", &CareerSaveDroplet::saveState);
}

void BaseInterviewDroplet::Describe(Type<BaseInterviewDroplet>& type) {
    type.base<CooldownDroplet>().field("validRaceTypes", &BaseInterviewDroplet::validRaceTypes);
}

void ActivePassiveBranchDroplet::Describe(Type<ActivePassiveBranchDroplet>& type) {
    type.base<BaseInterviewDroplet>().field("rollRange", &ActivePassiveBranchDroplet::rollRange);
    type.field("threshold", &ActivePassiveBranchDroplet::threshold);
}

// ---- one of several ----

void MultiDroplet::OnCreated() {
    seed = MyExtensions::TrueRandomInt();
    InitialiseOrder();
}

void MultiDroplet::InitialiseOrder() {
    const int count = static_cast<int>(passStreams.size());
    order.resize(passStreams.size());
    std::iota(order.begin(), order.end(), 0);
    if (orderType == OrderType::Shuffle)
        Shuffle(order, seed, 5 * count);
    counter = MyExtensions::PosMod(counter, count);
}

std::size_t MultiDroplet::Choose() {
    if (orderType == OrderType::Random)
        return static_cast<std::size_t>(Chance().Whole(0, static_cast<int>(passStreams.size())));
    const int chosen = order[static_cast<std::size_t>(counter)];
    if (++counter == static_cast<int>(order.size())) {
        counter = 0;
        seed = MyExtensions::TrueRandomInt();
        InitialiseOrder();
    }
    return static_cast<std::size_t>(chosen);
}

Routine MultiDroplet::Check() {
    if (CooledDown())
        co_await passStreams[Choose()]->Check();
    else
        co_await CheckStream(false);
}

void MultiDroplet::SaveCareer() {
    CareerData::SaveInt(Owner().GetName().Text() + "_SEED", seed);
    CareerData::SaveInt(Owner().GetName().Text() + "_CNTR", counter);
    Droplet::SaveCareer();
}

void MultiDroplet::LoadCareer() {
    seed = CareerData::LoadInt(Owner().GetName().Text() + "_SEED", seed);
    counter = CareerData::LoadInt(Owner().GetName().Text() + "_CNTR", counter);
    Droplet::LoadCareer();
    InitialiseOrder();
}

// ---- small ones ----

Routine CareerSaveDroplet::Check() {
    co_await CheckStream(true);
    CareerData::Save(saveState);
}

Routine SkipInterviewDroplet::Check() {
    FlowPump::Message("InterviewOver");
    co_return;
}

// ---- by the kind of race ----

bool BaseInterviewDroplet::ValidRace() const {
    return MyExtensions::ContainsString(validRaceTypes, Story::RaceType());
}

Routine ActivePassiveBranchDroplet::Check() {
    if (debugForce == ForceMode::None ? !ValidRace() : debugForce == ForceMode::Fail) {
        ++activeCooldown; // here it is not a cooldown but how often this was passed over
        co_await CheckStream(false);
        co_return;
    }
    Story::Reseed(Owner().InWorld());
    const int reached = activeCooldown + Chance().Whole(0, rollRange);
    activeCooldown /= 2;
    co_await CheckStream(reached >= threshold || debugForce == ForceMode::Pass);
}
