#include "engine/base/files.h"
#include "engine/base/text.h"
#include "game/tweaks/twk.h"
#include <gtest/gtest.h>
#include <set>

namespace {
// A line that nobody reads, or that makes a tweak of its own by a slip of the pen, would go unnoticed.
TEST(DefaultTweaks, EveryLineSetsATweakOfItsKind) {
    const std::string text = Files("content").Read("tweaks/Default.txt").value();
    std::set<std::string> seen;
    for (std::string_view line : Split(text, '\n')) {
        line = line.substr(0, line.find("//"));
        line = line.substr(0, line.find_last_not_of(' ') + 1);
        if (line.empty())
            continue;
        const std::size_t open = line.find(":("), bar = line.find('|');
        ASSERT_TRUE(open < bar && bar != line.npos && line.ends_with(')')) << line;
        const std::string name(line.substr(open + 2, bar - open - 2));
        Tweak* tweak = TWK::Get().Find(name);
        ASSERT_TRUE(tweak) << "no tweak has this name: " << line;
        EXPECT_TRUE(seen.insert(name).second) << "twice: " << line;
        tweak->Clear();
        tweak->Set(line.substr(bar + 1, line.size() - bar - 2));
        EXPECT_EQ(tweak->Export(name), line); // another kind or another number would read otherwise
        tweak->Clear();
    }
    EXPECT_GT(seen.size(), 200u);
}
} // namespace
