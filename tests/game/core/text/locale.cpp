// Keys that become texts: by gender, by chance, with parameters, inside each other and in circles.
#include "engine/base/log.h"
#include "game/core/text/loc.h"
#include "game/core/text/ordinals.h"
#include "game/core/text/scene_texts.h"
#include "game/tweaks/twk.h"
#include "game/ui/text_feed.h"
#include "tests/engine/scene/shelf.h"
#include <set>

namespace {
using namespace MyExtensions;

class Speaker : public BaseMonoContext { // answers what the test gives it
public:
    std::map<std::string, std::string, std::less<>> answers;
    std::string UID() const override { return "Speaker"; }
    Value Contextualise(std::string_view key) override {
        const auto found = answers.find(key);
        return found == answers.end() ? Value(std::string(key)) : Value(found->second);
    }
    static void Describe(Type<Speaker>&) {}
};

class Catalogue : public BaseMonoContext { // answers with tweaks
public:
    std::string UID() const override { return "Catalogue"; }
    Value Contextualise(std::string_view key) override {
        Tweak* tweak = TWK::Get().Find(key);
        return tweak ? Value(*tweak) : Value(key);
    }
    static void Describe(Type<Catalogue>&) {}
};

class Languages : public Shelf {
protected:
    Object& root = world.Kept().AddChild(Name("Root"));
    Speaker& speaker = root.Add<Speaker>();
    Locale& locale = root.Add<Locale>();
    Catalogue& catalogue = root.Add<Catalogue>();
    std::string errors;
    LogListener listener{[this](Level level, std::string_view text) {
        if (level == Level::Error)
            errors += std::string(text) + "\n";
    }};

    Languages() {
        for (const char* box : {"A", "B", "Player"})
            Context::Box(box, &speaker);
        Context::Box("", &catalogue);
    }
    void Table(const std::string& name, const std::string& text) { Write("Languages/" + name, text, ".txt"); }
    void Load(const std::string& text) {
        Table("EN", text);
        Table("Android_EN", "");
        Locale::ChangeLocale("EN");
    }
    // Each text that comes for a key, in order of the alphabet.
    std::string AllOf(std::string_view key) {
        std::set<std::string> all;
        for (int i = 0; i < 100; ++i)
            all.insert(Loc(key));
        std::string list;
        for (const std::string& text : all)
            list += text + " ";
        return list;
    }
};

TEST_F(Languages, AnEditionChangesSomeTexts) {
    Table("EN", "[A]\tbase\n[B]\tbase\n");
    Table("Android_EN", "[B]\tedition\n");
    Table("DE", "[A]\tStraße\n[BIG]\t[^A]\n");
    int changes = 0;
    const Listener ear = Locale::RegisterForLocaleChange([&] { ++changes; });
    EXPECT_EQ(Loc("[A]"), "?[A]");
    Locale::ChangeLocale("XX");
    EXPECT_EQ(Loc("[A]") + Loc("[B]"), "baseedition") << "without a table the game is in English";
    Locale::ChangeLocale("DE");
    EXPECT_EQ(Loc("[BIG]") + Loc("[B]"), "STRASSE?[B]");
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(Loc("[B]") + Locale::Get("[C]", true) + Loc(""), "?[B]");
    EXPECT_EQ(errors, "No language file found!\nLOCALE: There is no text for [B]\n")
        << "this edition has nothing to say in German, and what is missing is told once";
}

TEST_F(Languages, ParametersReachTheText) {
    Load("[X]\t{$1} of [{$2}] {$3}\n[GP]\tGrand Prix\n[Y]\t{$1}{$2}\n"
         "[LAPS]\t{$1} {$1|lap|laps}\n");
    EXPECT_EQ(Loc(WithParams("[X]", 3, "[GP]", 0.5f)), "3 of ?Grand Prix 0.5");
    EXPECT_FALSE(Locale::translationWasStatic);
    EXPECT_EQ(Loc(WithParams("[Y]", "a", "[GP]")), "aGrand Prix");
    EXPECT_EQ(Loc(WithParams("[LAPS]", 1)) + ", " + Loc(WithParams("[LAPS]", 21)), "1 lap, 21 laps");
    EXPECT_EQ(Loc("[Y]{1}{2}{3}{4}{5}{6}{7}{8}{9}{10}{11}"), "12");
    EXPECT_EQ(Loc("[Y]{open"), "open2") << "the second keeps what it was";
    EXPECT_EQ(LocOrNot("[GP]") + LocOrNot("Bob") + Loc("Bob"), "Grand PrixBob?Bob");
}

TEST_F(Languages, GendersComeFromWhoIsMeant) {
    Load("[P]\the\tshe\n[S](A)\the\tshe\n2[S](B)\tboy\tgirl\n[T](A,B)\tmm\tfm\tmf\tff\n[N]\t[P]\n");
    speaker.answers = {{"Gender", "F"}};
    EXPECT_EQ(AllOf("[P]") + AllOf("[S]") + AllOf("[T]"), "she girl she ff ");
    speaker.answers = {};
    EXPECT_EQ(AllOf("[P]") + AllOf("[S]") + AllOf("[T]"), "he boy he mm ");
    EXPECT_EQ(Loc("[N]", "F") + Loc("[T]", "NF") + Loc("[T]", "X"), "shemfmm");
    EXPECT_EQ(Loc("[S]", 1) + Loc("[S]", 2), "boyhe");
}

TEST_F(Languages, VariantsComeByChanceAndNeverDisturbTheRace) {
    Load("[V]\ta\n2[V]\tb\n3[V]\tc\n[IN]\t<[V][V][V][V]>\n[E]\t\n");
    const Random before = world.random;
    EXPECT_EQ(AllOf("[V]"), "a b c ");
    EXPECT_EQ(world.random, before);
    const std::string text = Loc("[V]");
    EXPECT_EQ(Loc("[V]", Locale::altChosen), text);
    EXPECT_EQ(Loc("[V]", 5), "c");
    EXPECT_EQ(Locale::GetSeeded("[IN]", 7), Locale::GetSeeded("[IN]", 7));
    EXPECT_EQ(Loc("[E]") + LocOrNot("[E]"), "[E]");
}

TEST_F(Languages, CirclesEnd) {
    Load("[A]\ta[A]\n[B]\t[C][C]\n[C]\t[B]\n[D]\t{A.D}\n[OK]\tfine\n");
    EXPECT_EQ(Loc("[A]"), "aaaaa[A]");
    EXPECT_EQ(Loc("[B]").size(), 4 * 2 * 3u);
    EXPECT_EQ(Loc("[OK]"), "fine");
    EXPECT_NE(errors.find("Too many texts inside each other, down to [A]"), errors.npos) << errors;
}

TEST_F(Languages, PositionsFollowTheUsage) {
    Load(
        "[3ord]\trd\trda\n[3ORD]\tRD\tRDA\n[ordinal]\tth\n[ORDINAL]\tTH\n[ORD_RESULTS]\tf\n[ORD_NEWGP]\td\n");
    EXPECT_EQ(WithOrdinalM(3) + WithOrdinalF(3, true) + WithOrdinalM(11) + WithOrdinalM(0, true),
              "3rd3RDA11th0TH");
    EXPECT_EQ(Ordinals::Get(3, "RESULTS", "M") + Ordinals::Get(3, "NEWGP", "F") +
                  Ordinals::Get(3, "OTHER", "M"),
              "rdardaRD");
}

TEST_F(Languages, SceneTextsAreTranslated) {
    Object& scene = world.Scene().AddChild(Name("Scene"));
    const auto add = [&](const char* text) -> Text& {
        Text& added = scene.AddChild(Name(text)).Add<Text>();
        added.text = text;
        return added;
    };
    Text &key = add("[KEY]\n"), &live = add("[LIVE]"), &query = add("{A.Name}"), &rare = add(":{A.Name}"),
         &plain = add("Bob"), &two = add("[]"), &button = add("[BUTTON]");
    button.Owner().Switch(false);
    Locale::LocaliseScene(world);
    EXPECT_EQ(key.text, "[KEY]\n") << "there is no language yet";
    speaker.answers["Name"] = "Ada";
    Load("[KEY]\tKey\n[LIVE]\tI am {A.Name}[V]\n[V]\t1\n2[V]\t2\n3[V]\t3\n![BUTTON]\tPress A\n");
    EXPECT_EQ(key.text + query.text + rare.text + plain.text + two.text + button.text,
              "KeyAdaAdaBob[]Press A");
    const std::string first = live.text;
    EXPECT_EQ(first.substr(0, 8), "I am Ada");

    speaker.answers["Name"] = "Eve";
    for (int i = 0; i < 10; ++i) {
        world.Frame(0);
        EXPECT_EQ(live.text, "I am Eve" + first.substr(8)) << "it keeps the text that came first";
    }
    EXPECT_EQ(query.text + rare.text, "EveAda");
    rare.Owner().Switch(false);
    rare.Owner().Switch(true);
    EXPECT_EQ(rare.text, "Eve");

    Locale::Set("![BUTTON]", "Press B");
    Locale::ReparseTaggedTexts();
    EXPECT_EQ(button.text, "Press B");
    SetLocalisedText(button, "Ready");
    Locale::ReparseTaggedTexts();
    EXPECT_EQ(button.text, "Ready");
}
} // namespace
