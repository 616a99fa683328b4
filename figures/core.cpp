// What screens pay for reading the game's values by name, and what a career costs to save and load.
#include "engine/scene/texts.h"
#include "engine/scene/world.h"
#include "engine/store/store.h"
#include "figures/figure.h"
#include "game/core/data/career.h"
#include "game/core/data/tweaks.h"
#include "game/tweaks/career.h"
#include <deque>
#include <fcntl.h>
#include <unistd.h>

namespace {
constexpr int Queries = 1000, Records = 500;

// Each save and load says so in the log, which is for people.
struct Silence {
    const int kept = dup(STDOUT_FILENO);
    Silence() {
        std::fflush(stdout);
        const int nowhere = open("/dev/null", O_WRONLY);
        dup2(nowhere, STDOUT_FILENO);
        close(nowhere);
    }
    ~Silence() {
        std::fflush(stdout);
        dup2(kept, STDOUT_FILENO);
        close(kept);
    }
};

template <class Work> double BestQuiet(int runs, Work&& work) {
    const Silence silence;
    return Best(runs, work);
}

class Tier : public BaseMonoContext {
public:
    int seasonNumber = 3;
    std::string UID() const override { return "TierF3"; }
    Value Contextualise(std::string_view key) override {
        return key == "SeasonNumber" ? Value(seasonNumber) : BaseMonoContext::Contextualise(key);
    }
    static void Describe(Type<Tier>&) {}
};

// As on a busy screen: money, names and numbers, half of them from tweaks.
void MeasureQueries(Object& root) {
    Context::Box("Tier", &root.Add<Tier>());
    std::vector<ContextQuery> queries;
    const char* texts[] = {"Bux", "Tier.SeasonNumber", "League", "TiltSensitivity"};
    for (int i = 0; i < Queries; ++i)
        queries.emplace_back(texts[i % 4]);
    std::size_t sum = 0;
    Print("core.queries",
          Best(200,
               [&] {
                   for (const ContextQuery& query : queries)
                       sum += static_cast<std::size_t>(query.AsInt());
               }) *
              1000,
          "us");
    Print("core.texts",
          Best(200,
               [&] {
                   for (const ContextQuery& query : queries)
                       sum += query.AsString().size();
               }) *
              1000,
          "us");
    if (sum == 0)
        std::puts("nobody answered");
}

struct Record : Thing {
    std::string tag, text = "Soft";
    int points = 12, wins = 3;
    float mood = 0.25f;
};

void MeasureCareer(World& world) {
    std::deque<Record> records(Records);
    for (int i = 0; i < Records; ++i) {
        Record& record = records[static_cast<std::size_t>(i)];
        record.tag = "Record" + std::to_string(i);
        CareerData::saveAllCareerData.Add(record, [&record] {
            CareerData::SaveObjects(record.tag, record.points, record.text, record.wins, record.mood);
        });
        CareerData::loadAllCareerData.Add(record, [&record] {
            CareerData::LoadObjects(record.tag, record.points, record.text, record.wins, record.mood);
        });
    }
    const auto folder = std::filesystem::temp_directory_path() / ("racing-core-" + std::to_string(getpid()));
    world.Use<Store>().Open(folder / "store.db");
    int changes = 0;
    Print("core.save",
          BestQuiet(50,
                    [&] {
                        ++TWK::Bux; // after a race nearly every record has changed
                        ++changes;
                        for (Record& record : records)
                            record.points = changes;
                        CareerData::Save("DEFAULT");
                    }),
          "ms");
    Print("core.load", BestQuiet(50, [] { CareerData::Load(); }), "ms");
    CareerData::saveAllCareerData.Clear();
    CareerData::loadAllCareerData.Clear();
    std::filesystem::remove_all(folder);
}
} // namespace

int main() {
    World world;
    Object& root = world.Kept().AddSleeping(Name("Root"));
    root.Add<Tweaks>().makeSingleton = true;
    root.Add<CareerData>();
    root.Wake();
    MeasureQueries(root);
    MeasureCareer(world);
}
