// The texts of the language that is being played in. Everybody else writes keys, such as "[GP_TITLE]".
//
//     Loc("[GP_TITLE]")
//     Loc(WithParams("[LAP_OF]", lap, laps))    // the text holds {$1} and {$2}
#pragma once
#include "engine/base/random.h"
#include "engine/base/signal.h"
#include "game/core/text/cases.h"
#include "game/core/text/table.h"
#include <optional>
#include <set>

class Text;

class Locale : public BaseMonoContext {
public:
    static inline Ref<Locale> inst;

    // ---- what content decides ----
    std::string language;             // its name, for messages
    std::string failPrefix = "?";     // stands before a key that has no text
    List<Substitution> substitutions; // in every row of every table

    // ---- languages ----
    // Reads "Languages/CODE" and, over it, this edition's table. Without such a table the game is in English.
    static void ChangeLocale(std::string_view code);
    static void SpecifyFiles(const List<std::string>& paths); // tables that translators try out
    static bool Loaded() { return inst && inst->loaded; }
    // After every load. Who comes when there is a language already looks at it once by themselves.
    [[nodiscard]] static Listener RegisterForLocaleChange(std::function<void()> callback);
    static void Set(std::string_view key, std::string_view text,
                    std::string_view metaData = {}); // until the next load
    static bool Exists(std::string_view key);
    static std::string Metadata(std::string_view key);
    static void LogError(const std::string& text);
    static inline bool recordErrors = false;
    static inline std::string errors; // recorded ones

    // ---- texts ----
    // A key may be followed by parameters, each in braces. Of several texts for a key one comes by chance.
    // Without a text: the key with `failPrefix` and an error in the log, or nothing at all with `failEmpty`.
    // No key, no text.
    static std::string Get(std::string_view key, bool failEmpty = false);
    static std::string GetGendered(std::string_view key, std::string_view gender, bool failEmpty = false);
    static std::string GetAlt(std::string_view key, int alt,
                              bool failEmpty = false); // the text of that number
    static std::string GetSeeded(std::string_view key,
                                 std::uint32_t seed); // the same seed makes the same choices
    static Genders GenderSafe(std::string_view text); // what it does not know counts as a man
    static std::string InternalQuickGet(Genders genders, std::string_view key); // up to the first reference

    // About the last text that was asked for.
    static inline bool translationWasStatic = true;         // it will be the same as long as the language is
    static inline bool translationTaggedForReparse = false; // it changes with the controllers
    static inline std::string translationMetadata;
    static inline int altChosen = 0;

    // ---- texts that stand in scenes ----
    // A text that begins with '[' is a key, one that begins with '{' a query; what can change while it is
    // shown becomes a feed. A ':' before either one: it is looked at only when it is shown anew.
    static void LocaliseScene(World& world); // as soon as there is a language
    static void LocaliseObject(Object& top);
    // Those that are translated again when the names of buttons change.
    static void TagForReparse(Text& text, std::string_view key, int alt);
    static void UntagForReparse(Text& text);
    static void ReparseTaggedTexts();

    // ---- small texts ----
    static std::string Percentage(float value);
    static std::string FullName(const std::string& first, const std::string& last) {
        return first + " " + last;
    }
    static std::string Bux(int amount);
    static std::string HappinessToEmotion(float amount);
    static std::string Gender(std::string_view gender);
    static void ClearContext(std::string_view box); // nobody in particular is in it any more

    std::string UID() const override { return "Locale"; }
    Value Contextualise(std::string_view key) override { return Get(key); }
    void OnCreated() override;
    static void Describe(Type<Locale>& type);

private:
    struct Wish { // what the caller decides
        const Genders* genders = nullptr;
        int alt = -1;
        bool failEmpty = false;
    };
    void Read(const std::optional<std::string>& text);
    void Finish();
    void LocaliseText(Text& text);

    std::string Resolve(std::string_view asked, const Wish& wish);
    std::string Missing(std::string_view key);
    std::string_view PreParseParams(std::string_view asked);
    int ChooseGenders(const LanguageTable::Texts* texts, int alt);
    std::shared_ptr<const LocaleEntry> Choose(const LanguageTable::Texts& texts, int alt);
    void Fill(std::string& text, std::string_view key, const LocaleEntry& entry);
    void Append(std::string& text, const LocaleEntry::Sub& sub);

    LanguageTable table;
    Capitals capitals = Capitals::Plain;
    Signal<> changed;
    bool loaded = false;

    Genders currentGenders = Genders::M;
    int getDepth = 0;                                    // texts within texts, the outermost one included
    int nestedBuildIndex = 0;                            // those of them that are being put together
    std::set<std::string, std::less<>> tooDeep, missing; // keys that have been reported

    struct Tagged {
        Ref<Text> text;
        std::string key;
        int alt;
    };
    List<Tagged> tagged;
    bool pendingLocaliseScene = false; // somebody asked before there was a language
};
