// Language tables as authors write them, with the mistakes that they make.
#include "game/core/text/table.h"
#include "game/core/text/cases.h"
#include "game/core/text/unescape.h"
#include <gtest/gtest.h>

namespace {
class Table : public testing::Test {
protected:
    LanguageTable table;
    std::string faults;

    void Read(std::string_view text) {
        table.Read(text, {{"~", "wavy"}}, "English",
                   [this](const std::string& fault) { faults += fault + "\n"; });
    }
    // The texts for MM, FM, MF and FF, each with its variants.
    std::string All(std::string_view key) const {
        std::string all;
        const LanguageTable::Texts* texts = table.Find(key);
        for (const Genders pair : {Genders::MM, Genders::FM, Genders::MF, Genders::FF}) {
            for (std::size_t i = 0; texts && i < texts->rows.size(); ++i)
                if (const auto& entry = texts->rows[i].For(pair))
                    all += (i ? "/" : "") + entry->parsed[0];
            all += " ";
        }
        return all;
    }
};

TEST_F(Table, ColumnsAreForGenders) {
    Read("// [NOTE]\tno text\n"
         "[TWO]\ta ~\n"
         "[THREE]\ta\tb\n"
         "[FOUR]\ta\tb\tc\n"
         "[FIVE]\ta\tb\tc\td\tmore\n"
         "no key\ttext\n\n[ALONE]\n"
         "[LAST]\tend\r");
    EXPECT_EQ(table.Size(), 5u);
    EXPECT_EQ(All("[TWO]"), "a wavy a wavy a wavy a wavy ");
    EXPECT_EQ(All("[THREE]"), "a b a b ");
    EXPECT_EQ(All("[FOUR]"), "a b c  ");
    EXPECT_EQ(All("[FIVE]"), "a b c d ");
    EXPECT_EQ(All("[LAST]"), "end\r end\r end\r end\r ");
    EXPECT_EQ(faults, "English missing a fifth column on line [FOUR]\n");
}

TEST_F(Table, VariantsFollowTheirPrimaryText) {
    Read("2[EARLY]\tlost\n"
         "[A]\told\n2[A]\tolder\n"
         "[A]\tnew\n2[A](Staff,Rival)\tnewer\tnewest\n"
         "!x[A]<Back>\tlast\n"
         "[B]\ta\tb\tc\n2[B]\td\n"
         "[BAD)(]\tbraces\n[C](Staff\tbraces\n[D]>Back<\tmetadata\n");
    EXPECT_EQ(All("[A]"), "new/newer/last new/newest/last new/newer/last new/newest/last ");
    const LanguageTable::Texts& texts = *table.Find("[A]");
    EXPECT_TRUE(texts.hasGenders);
    EXPECT_EQ(texts.rows[0].genders.first, nullptr);
    EXPECT_EQ(texts.rows[1].genders.first, &ContextBox::Get("Staff"));
    EXPECT_EQ(texts.rows[1].genders.second, &ContextBox::Get("Rival"));
    EXPECT_TRUE(texts.rows[2].texts[0]->tagForReparse);
    EXPECT_EQ(texts.rows[2].texts[0]->metaData, "Back");
    EXPECT_EQ(All("[B]"), "a/d b/d c/d  ");
    EXPECT_EQ(table.Size(), 2u);
    EXPECT_EQ(std::ranges::count(faults, '\n'), 6) << faults;
}

std::string Show(const LocaleEntry& entry) {
    std::string shown = entry.parsed[0];
    for (std::size_t i = 0; i < entry.subs.size() && i + 1 < entry.parsed.size(); ++i)
        shown += "<" + std::string(1, "QKL"[static_cast<int>(entry.subs[i].kind)]) +
                 std::string(1, "-^."[static_cast<int>(entry.subs[i].caps)]) + entry.subs[i].query.query +
                 ">" + entry.parsed[i + 1];
    return shown + (entry.isStatic ? "" : "*");
}

TEST(Entry, IsTakenApartOnce) {
    const struct {
        const char *text, *shown, *fault;
    } table[] = {
        {"plain", "plain", ""},
        {"{Tier.Name}!", "<Q-Name>!*", ""},
        {"a{$1}b[^KEY]c", "a<Q-$1>b<K^[KEY]>c", ""},
        {"[^.{Box.Key}]{.A}", "<L.Key><Q.A>*", ""},
        {R"(\x41\u00df\101\n\{A})",
         "A\xc3\x9f"
         "A\n<Q-A>*",
         ""},
        {R"(C:\games)", R"(C:\games)", "Backslash without a meaning: "},
        {"so {far", "so ", "Missing close bracket: "},
        {"[", "", "Missing close bracket: "},
        {"{^.", "", "Missing close bracket: "},
        {"{}[]", "<Q-><K-[]>*", ""},
    };
    for (const auto& [text, shown, fault] : table) {
        LocaleEntry entry;
        EXPECT_EQ(entry.Read(text), fault) << text;
        EXPECT_EQ(Show(entry), shown) << text;
    }
    for (const char* bad : {"\\", "\\x4", "\\u12", "\\ud83d", "\\8", "\\c1", "\\_", "a\\"})
        EXPECT_FALSE(Unescaped(bad)) << bad;
}

TEST(Cases, FollowTheLanguage) {
    EXPECT_EQ(UpperCase("Straße, été, ıi, ж"), "STRAßE, ÉTÉ, II, Ж");
    EXPECT_EQ(UpperCase("Straße", Capitals::German), "STRASSE");
    EXPECT_EQ(UpperCase("iı", Capitals::Turkish), "İI");
    EXPECT_EQ(LowerCase("ÉTÉ Ž × 5 ЖΩ\xff"), "été ž × 5 жω\xff");
    EXPECT_EQ(UpperLetter(0xdf, Capitals::German), 0xf08du);
}
} // namespace
