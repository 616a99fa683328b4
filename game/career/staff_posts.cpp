// Who works for the player's team, who comes and who goes.
#include "engine/scene/world.h"
#include "game/career/cast_list.h"

Ref<StaffCharacter> CastList::GetHiredStaff(CharType type) const {
    switch (type) {
    case CharType::Engineer:
        return hiredEngineer;
    case CharType::Commercial:
        return hiredCommercial;
    case CharType::PitCrew:
        return hiredPitCrew;
    default:
        return {};
    }
}

namespace {
constexpr CharType Posts[] = {CharType::Engineer, CharType::Commercial, CharType::PitCrew};
}

int CastList::StaffInPost() const {
    return static_cast<int>(
        std::ranges::count_if(Posts, [this](CharType post) { return GetHiredStaff(post)->id > 0; }));
}

int CastList::FunctionalStaff() const {
    return static_cast<int>(
        std::ranges::count_if(Posts, [this](CharType post) { return GetHiredStaff(post)->Functional(); }));
}

// Of two the later one comes as often, of three the last half the time. None when all posts are empty.
Ref<StaffCharacter> CastList::GetRandomStaff() {
    World& world = Owner().InWorld();
    world.random.Seed(static_cast<std::uint64_t>(world.FrameSeed()));
    Ref<StaffCharacter> pick;
    int among = 1;
    if (hiredEngineer->id > 0) {
        pick = hiredEngineer;
        among = 2;
    }
    if (world.random.Whole(0, among) == 0 && hiredCommercial->id > 0) {
        pick = hiredCommercial;
        ++among;
    }
    if (world.random.Whole(0, among) != 0)
        return pick;
    return hiredPitCrew->id > 0 ? hiredPitCrew : pick;
}

void CastList::PutInPost(const Ref<StaffCharacter>& member) {
    switch (member->Kind()) {
    case CharType::Engineer:
        hiredEngineer = member.As<EngineerCharacter>();
        break;
    case CharType::Commercial:
        hiredCommercial = member.As<CommercialManagerCharacter>();
        break;
    default:
        hiredPitCrew = member.As<PitCrewCharacter>();
    }
    RefreshContexts();
}

Ref<StaffCharacter> CastList::StaffHire(const Ref<StaffCharacter>& member) {
    member->beenUnhappy = false;
    const Ref<StaffCharacter> replaced = GetHiredStaff(member->Kind());
    PutInPost(member);
    if (replaced->id > 0 && replaced != member) {
        replaced->happiness = -3;
        replaced->injured = 0;
    }
    return replaced;
}

void CastList::StaffQuit(const Ref<StaffCharacter>& member) {
    member->beenUnhappy = false;
    if (GetHiredStaff(member->Kind()) != member)
        return;
    const Ref<StaffCharacter> nobody[] = {engineers[0], commercialManagers[0], pitCrew[0]};
    PutInPost(*std::ranges::find(nobody, member->Kind(),
                                 [](const Ref<StaffCharacter>& one) { return one->Kind(); }));
}

Ref<StaffCharacter> CastList::FindStaff(std::string_view hiddenName) const {
    const auto in = [&](const auto& list) -> Ref<StaffCharacter> {
        for (const auto& member : list)
            if (member->fullNameHidden == hiddenName)
                return member;
        return {};
    };
    if (const Ref<StaffCharacter> engineer = in(engineers))
        return engineer;
    const Ref<StaffCharacter> manager = in(commercialManagers);
    return manager ? manager : in(pitCrew);
}

float CastList::ApplySocialMods(float change, const StaffCharacter& member) const {
    for (const CharType post : Posts)
        if (const Ref<StaffCharacter> colleague = GetHiredStaff(post);
            colleague.Get() != &member && colleague->id != 0)
            change = KilljoyOrBrightSide(change, *colleague);
    return change;
}

float CastList::KilljoyOrBrightSide(float change, const StaffCharacter& colleague) {
    return change * (change < 0 ? colleague.personality.scaleColleagueNegative
                                : colleague.personality.scaleColleaguePositive);
}

void CastList::RefreshContexts() {
    Context::Box("Engineer", hiredEngineer.Get());
    Context::Box("Commercial", hiredCommercial.Get());
    Context::Box("PitCrew", hiredPitCrew.Get());
}
