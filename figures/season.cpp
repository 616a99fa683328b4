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
#include "figures/season_table.h"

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

// What the other words of the command ask for.
void Read(Wishes& wishes, const std::vector<std::string>& words) {
    for (std::size_t i = 0; i < words.size(); ++i) {
        const std::string& word = words[i];
        const bool more = i + 1 < words.size();
        if (word == "skill" && more)
            wishes.skill = static_cast<float>(std::atof(words[++i].c_str()));
        else if (word == "worn" && more)
            wishes.reliability = static_cast<float>(std::atof(words[++i].c_str()));
        else if (word == "seed" && more)
            wishes.seed = static_cast<std::uint64_t>(std::atoi(words[++i].c_str()));
        else if (word == "keys")
            wishes.keys = true;
        else if (word == "beginner")
            wishes.keys = wishes.beginner = true;
        else if (word == "pro")
            wishes.pro = true;
        else if (word == "talks")
            wishes.talks = true;
        else if (const auto part = std::ranges::find(ForSale, word, &Bought::name);
                 part != std::end(ForSale) && more)
            wishes.levels.emplace_back(part->level, std::atoi(words[++i].c_str()));
        else if (word == "enter" && more)
            wishes.kind = words[++i];
        else if (word == "in" && more)
            wishes.begin = wishes.only = words[++i];
        else if (word == "from" && more)
            wishes.round = std::atoi(words[++i].c_str());
        else if (word[0] == 'F')
            wishes.league = std::atoi(word.c_str() + 1);
        else
            wishes.races = std::atoi(word.c_str());
    }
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
    Read(wishes, {words + std::min(first == "table" || first == "meet" ? 2 : 1, count), words + count});
    if (first == "table") {
        SeasonTable(wishes).Tell();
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
