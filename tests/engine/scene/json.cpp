// Records come back from JSON as they were, and damaged texts do no harm.
#include "engine/scene/json.h"
#include "engine/base/flags.h"
#include "engine/scene/object.h"
#include <gtest/gtest.h>

namespace {
struct Lap {
    float time = 0;
    std::string driver;
    bool operator==(const Lap&) const = default;
    static void Describe(Type<Lap>& type) { type.field("time", &Lap::time).field("driver", &Lap::driver); }
};

enum class Weather { Sun, Rain };
constexpr Word weathers[] = {{"sun", 0}, {"rain", 1}};
constexpr std::span<const Word> Words(Weather) {
    return weathers;
}

struct Progress {
    int count = 0;
    bool won = false;
    Weather weather = Weather::Sun;
    Flags<Weather> seen;
    Vec2 place{0};
    List<std::string> goals;
    List<Lap> laps;
    Ref<Object> card;
    bool operator==(const Progress&) const = default;
    static void Describe(Type<Progress>& type) {
        type.field("won", &Progress::won)
            .field("count", &Progress::count)
            .field("weather", &Progress::weather);
        type.field("seen", &Progress::seen);
        type.field("place", &Progress::place).field("goals", &Progress::goals).field("laps", &Progress::laps);
        type.field("card", &Progress::card);
    }
};

TEST(Json, KeepsARecord) {
    const Progress progress{-3,
                            true,
                            Weather::Rain,
                            {Weather::Sun, Weather::Rain},
                            {0.1f, 2},
                            {"GP \"1\"", "é\n"},
                            {{71.25f, "ABC"}, {}},
                            {}};
    const std::string text = ToJson(progress);
    EXPECT_EQ(
        text,
        R"({"won":true,"count":-3,"weather":"rain","seen":"sun, rain","place":"0.1 2","goals":["GP \"1\"","é\n"],)"
        R"("laps":[{"time":71.25,"driver":"ABC"},{"time":0,"driver":""}]})");
    Progress back;
    back.goals = {"old"};
    EXPECT_TRUE(FromJson(text, back));
    EXPECT_EQ(back, progress);
    EXPECT_EQ(ToJson(List<Lap>{}), "[]");
}

TEST(Json, LeavesWhatItCannotRead) {
    const Progress before{5, true, Weather::Rain, {Weather::Sun}, {}, {"kept"}, {}, {}};
    for (const char* text :
         {"", "{", "[1]", "nonsense", "{\"count\":1e99,\"won\":1,\"weather\":\"fog\",\"goals\":7}",
          "{\"seen\":\"fog\",\"count\":\"6\",\"won\":null,\"more\":{}}", "{\"count\":2.5,\"place\":\"1\"}"}) {
        Progress progress = before;
        FromJson(text, progress);
        EXPECT_EQ(progress, before) << text;
    }
    Progress deep;
    EXPECT_FALSE(FromJson(std::string(200'000, '['), deep));
}
} // namespace
