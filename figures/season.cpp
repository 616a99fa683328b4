// Seasons of a career as somebody of middling skill plays it.
//
//     figures_season                 the first races of a new career, as figures
//     figures_season rivals          only who wins a season without him, and who lands on his roof
//     figures_season table           a season in each league with a new car: by pad, by keys, and as a beginner
//     figures_season meet from 4 in F3  one race against the best rival at all strengths: the quickest way to see
//                                    how strong he has to be there. His time, then theirs from the strongest on
//     figures_season 10              ten races, with places, money and purchases
//     figures_season 100 F1          until he has raced in that league, at most so many races
//     figures_season 1 from 4 in F3  the fourth race of a season in that league
//     figures_season 4 worn 39 in F2 with a car that is as good as worn out, to see whether he can mend it
//     figures_season 10 skill 1.1    a bolder driver: the share of the advised speeds that he drives
//     figures_season 1 enter HeadToHead from 5 in F4  the first duel from that place on
//     figures_season meet braking 3  with a part of the car so many levels better; `ForSale` has their names
//     figures_season 10 seed 2       with other luck
//
// He holds a pad; with `keys` a keyboard, which is slower, and as a `beginner` he holds its keys for too long.
// See tools/player.h for what he is like. `pro` is the career for professionals, and `talks` tells what he does.
// `table` takes numbers and words too: of races, `in` one league, `seed`, `pro`.
#include "figures/career.h"
#include "figures/figure.h"
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

namespace {
struct Bought {
    std::string_view name;
    int CarUpgradeSettings::*level;
};
constexpr Bought ForSale[] = {
    {"speed", &CarUpgradeSettings::speed},        {"acceleration", &CarUpgradeSettings::acceleration},
    {"braking", &CarUpgradeSettings::braking},    {"grip", &CarUpgradeSettings::tyreGrip},
    {"wear", &CarUpgradeSettings::tyreWear},      {"thrift", &CarUpgradeSettings::efficiency},
    {"wings", &CarUpgradeSettings::aerodynamics}, {"gears", &CarUpgradeSettings::gearChange}};

// A season of somebody who is in nobody's way: who wins it, and who lands on his roof.
void MeasureRivals() {
    Wishes wishes;
    wishes.races = 10;
    wishes.skill = 0.7f;
    Career passive(wishes);
    std::set<std::string> winners;
    std::size_t roofs = 0;
    for (int race = 0; race < wishes.races; ++race) {
        const Career::Result one = passive.Race();
        winners.insert(one.winner);
        roofs += one.roofs.size();
    }
    Print("season.winners", static_cast<double>(winners.size()), "");
    Print("season.roofs", static_cast<double>(roofs), "");
}

// How a season went, in plain memory that several processes share.
struct Season {
    static constexpr int Most = 40;
    int races = 0, champion = 0; // his place in the league at the end
    int places[Most]{};
    float gaps[Most]{}; // seconds to the nearest rival at the flag

    void Add(const Career::Result& race) {
        if (races == Most)
            return;
        places[races] = race.place;
        gaps[races++] = race.nearest;
    }
    double Wins() const { return static_cast<double>(std::count(places, places + races, 1)); }
    // The share of the races in which it was close, from the third one on: until then rivals get to know him.
    double Fight() const {
        constexpr int Meeting = 2;
        constexpr float Close = 3;
        const auto close = std::count_if(gaps + std::min(Meeting, races), gaps + races,
                                         [](float gap) { return gap <= Close; });
        return static_cast<double>(close) / std::max(races - Meeting, 1);
    }
};

// All leagues and kinds of players, as many at once as there are processors to spare.
void MeasureAll(const Wishes& asked) {
    constexpr int AtOnce = 3;
    constexpr const char *Leagues[] = {"F5", "F4", "F3", "F2", "F1"}, *Kinds[] = {"pad", "keys", "beginner"};
    constexpr std::size_t Count = std::size(Leagues) * std::size(Kinds);
    void* const shared =
        mmap(nullptr, sizeof(Season) * Count, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (shared == MAP_FAILED)
        throw Fault("there is no memory to share");
    Season* const seasons = new (shared) Season[Count];
    int running = 0;
    for (std::size_t i = 0; i < Count; ++i) {
        Wishes wishes = asked;
        const char* const league = Leagues[i / std::size(Kinds)];
        if (!asked.only.empty() && asked.only != league)
            continue;
        wishes.begin = league;
        wishes.keys = i % std::size(Kinds) > 0;
        wishes.beginner = i % std::size(Kinds) > 1;
        if (running == AtOnce) {
            wait(nullptr);
            --running;
        }
        std::fflush(stdout);
        ++running;
        if (fork() != 0)
            continue;
        Career career(wishes);
        for (int race = 0; race < wishes.races; ++race)
            seasons[i].Add(career.Race());
        seasons[i].champion = CONT::Tier->PositionInChampionship();
        _exit(0);
    }
    while (running-- > 0)
        wait(nullptr);
    double fight = 0, wins = 0, races = 0;
    std::printf("\nin\tby\tfight\twins\tleague\tplaces, seconds to the nearest\n");
    int rows = 0;
    for (std::size_t i = 0; i < Count; ++i) {
        const Season& one = seasons[i];
        if (one.races == 0)
            continue;
        std::printf("%s\t%s\t%.2f\t%.0f\t%d\t", Leagues[i / std::size(Kinds)], Kinds[i % std::size(Kinds)],
                    one.Fight(), one.Wins(), one.champion);
        for (int race = 0; race < one.races; ++race)
            std::printf("%d (%.0f) ", one.places[race], one.gaps[race]);
        std::printf("\n");
        fight += one.Fight();
        wins += one.Wins();
        races += one.races;
        ++rows;
    }
    Print("season.fight", fight / std::max(rows, 1), "");
    Print("season.wins", wins / std::max(races, 1.0) * 10, "of ten");
}

void PrintRace(const Career::Result& one) {
    std::printf("%-4s %5d %-20s %5.2f %5d %5d %5d %5.0f %6.0f %7.2f %7.2f %6d %6d %6d %6d %6d %6d %6d "
                "%6s %6.2f %6.1f %6.1f %6.1f\n",
                one.league.c_str(), one.round, one.track.c_str(), one.fuel, one.stops, one.place, one.hits,
                one.worn, one.seconds, one.lap, one.bestRival, one.prize, one.sponsors, one.other, one.spent,
                one.bought, one.levels, one.money, TWK::TeamChampPos.c_str(), CONT::Tier->rivalProgress,
                one.ahead, one.nearest, one.clock);
    for (const auto slot : GoalSlots)
        if (const auto kind = (*CONT::Goals.Get()).*slot; kind != GoalSelection::Type::None)
            std::printf("%5s goal: %s, %d, %.0f %%\n", "", CONT::Goals->GetTargetDescription(kind).c_str(),
                        CONT::Goals->GetRewardValue(kind), CONT::Goals->GetProgressFraction(kind) * 100);
    std::fflush(stdout);
}

void PrintMeeting(const Wishes& wishes, const Career::Meeting& meeting) {
    std::printf("%s\t%d\t%s\t%.2f", wishes.begin.c_str(), wishes.round, CONT::WorldEvent->trackName.c_str(),
                meeting.own);
    for (const float time : meeting.rivals)
        std::printf("\t%.2f", time);
    std::printf("\n");
}
} // namespace

int main(int count, char** words) {
    const bool measured = count < 2;
    const std::string_view first = measured ? "" : words[1];
    if (measured || first == "rivals")
        MeasureRivals();
    if (first == "rivals")
        return 0;
    Wishes wishes;
    wishes.races = measured ? 8 : first == "table" ? 10 : 3;
    for (int i = first == "table" || first == "meet" ? 2 : 1; i < count; ++i) {
        const std::string word = words[i];
        if (word == "skill" && i + 1 < count)
            wishes.skill = static_cast<float>(std::atof(words[++i]));
        else if (word == "worn" && i + 1 < count)
            wishes.reliability = static_cast<float>(std::atof(words[++i]));
        else if (word == "seed" && i + 1 < count)
            wishes.seed = static_cast<std::uint64_t>(std::atoi(words[++i]));
        else if (word == "keys")
            wishes.keys = true;
        else if (word == "beginner")
            wishes.keys = wishes.beginner = true;
        else if (word == "pro")
            wishes.pro = true;
        else if (word == "talks")
            wishes.talks = true;
        else if (const auto part = std::ranges::find(ForSale, word, &Bought::name);
                 part != std::end(ForSale) && i + 1 < count)
            wishes.levels.emplace_back(part->level, std::atoi(words[++i]));
        else if (word == "enter" && i + 1 < count)
            wishes.kind = words[++i];
        else if (word == "in" && i + 1 < count)
            wishes.begin = wishes.only = words[++i];
        else if (word == "from" && i + 1 < count)
            wishes.round = std::atoi(words[++i]);
        else if (word[0] == 'F')
            wishes.league = std::atoi(word.c_str() + 1);
        else
            wishes.races = std::atoi(word.c_str());
    }
    if (first == "table") {
        MeasureAll(wishes);
        return 0;
    }
    Career career(wishes);
    if (first == "meet") {
        PrintMeeting(wishes, career.Meet());
        return 0;
    }
    if (!measured)
        std::printf("%-4s %5s %-20s %5s %5s %5s %5s %5s %6s %7s %7s %6s %6s %6s %6s %6s %6s %6s %6s %6s %6s "
                    "%6s %6s\n",
                    "in", "round", "track", "fuel", "stops", "place", "hits", "worn", "time", "lap", "rivals",
                    "prize", "spons.", "other", "spent", "bought", "levels", "money", "champ.", "rise",
                    "ahead", "near", "clock");
    Season season;
    int places = 0, money = 0;
    for (int race = 0; race < wishes.races; ++race) {
        const Career::Result one = career.Race();
        season.Add(one);
        places += one.place;
        money += one.prize + one.sponsors;
        if (!measured)
            PrintRace(one);
        if (TWK::LeagueNumber < wishes.league)
            break;
    }
    if (measured) {
        Print("season.place", static_cast<double>(places) / wishes.races, "");
        Print("season.money", static_cast<double>(money) / wishes.races, "a race");
        Print("season.fight", season.Fight(), "of the races from the third on");
        Print("season.wins", season.Wins(), "of eight");
    }
}
