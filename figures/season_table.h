// A season in each league, by pad, by keys and as a beginner.
#pragma once
#include "figures/career.h"
#include "figures/figure.h"
#include <sys/mman.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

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
        champion = race.standing;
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

class SeasonTable {
public:
    // Each season has a process of its own, as many at once as there are processors to spare.
    explicit SeasonTable(const Wishes& asked) {
        const int atOnce = std::max(static_cast<int>(std::thread::hardware_concurrency()) - 2, 1);
        int running = 0;
        for (std::size_t i = 0; i < Count; ++i) {
            if (!asked.only.empty() && asked.only != League(i))
                continue;
            if (running == atOnce) {
                wait(nullptr);
                --running;
            }
            std::fflush(stdout);
            ++running;
            if (fork() == 0) {
                Drive(asked, i);
                _exit(0);
            }
        }
        while (running-- > 0)
            wait(nullptr);
    }

    void Tell() const {
        double fight = 0, wins = 0, races = 0;
        std::printf("\nin\tby\tfight\twins\tleague\tplaces, seconds to the nearest\n");
        int rows = 0;
        for (std::size_t i = 0; i < Count; ++i) {
            const Season& one = seasons[i];
            if (one.races == 0)
                continue;
            std::printf("%s\t%s\t%.2f\t%.0f\t%d\t", League(i), Kinds[i % std::size(Kinds)], one.Fight(),
                        one.Wins(), one.champion);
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

private:
    static constexpr const char *Leagues[] = {"F5", "F4", "F3", "F2", "F1"},
                                *Kinds[] = {"pad", "keys", "beginner"};
    static constexpr std::size_t Count = std::size(Leagues) * std::size(Kinds);
    static const char* League(std::size_t season) { return Leagues[season / std::size(Kinds)]; }

    static Season* Shared() {
        void* const shared =
            mmap(nullptr, sizeof(Season) * Count, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
        if (shared == MAP_FAILED)
            throw Fault("there is no memory to share");
        return new (shared) Season[Count];
    }

    void Drive(Wishes wishes, std::size_t season) {
        wishes.begin = League(season);
        wishes.keys = season % std::size(Kinds) > 0;
        wishes.beginner = season % std::size(Kinds) > 1;
        Career career(wishes);
        for (int race = 0; race < wishes.races; ++race)
            seasons[season].Add(career.Race());
    }

    Season* const seasons = Shared(); // for as long as the program runs
};
