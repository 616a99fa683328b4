// From a key to its text.
#include "engine/base/log.h"
#include "engine/scene/world.h"
#include "game/core/text/locale.h"
#include "game/tweaks/twk.h"
#include <array>

namespace {
constexpr int MostNested = 5; // texts inside texts; what is deeper most likely leads back to itself
constexpr int MostParameters = 10;

// "$1" to "$10" are tweaks, so that a text can ask for them as for anything else.
StringTweak& Parameter(int number) {
    static std::array<StringTweak*, MostParameters> tweaks{};
    StringTweak*& tweak = tweaks.at(static_cast<std::size_t>(number - 1));
    if (!tweak)
        tweak = &TWK::Get().Make<StringTweak>("$" + std::to_string(number));
    return *tweak;
}

class Counted { // one more for as long as it lives
public:
    explicit Counted(int& count) : count(count) { ++count; }
    ~Counted() { --count; }
    Counted(const Counted&) = delete;
    Counted& operator=(const Counted&) = delete;

private:
    int& count;
};

// Without anybody named it is the player who counts.
Genders GendersOf(const LanguageTable::GenderSourcePair& pair) {
    static const ContextBox& player = ContextBox::Get("Player");
    if (!pair.first)
        return Locale::GenderSafe(player.Item("Gender").Text());
    const auto letter = [](const ContextBox& box) { return box.Item("Gender").Text() == "F" ? "F" : "M"; };
    return Locale::GenderSafe(std::string(letter(*pair.first)) + (pair.second ? letter(*pair.second) : ""));
}
} // namespace

Genders Locale::GenderSafe(std::string_view text) {
    constexpr std::pair<std::string_view, Genders> Known[] = {
        {"F", Genders::F},   {"MM", Genders::MM}, {"MF", Genders::MF}, {"FM", Genders::FM},
        {"FF", Genders::FF}, {"NF", Genders::MF}, {"FN", Genders::FM},
    };
    for (const auto& [known, genders] : Known)
        if (text == known)
            return genders;
    return Genders::M;
}

std::string Locale::Get(std::string_view key, bool failEmpty) {
    return inst ? inst->Resolve(key, {.failEmpty = failEmpty}) : std::string(key);
}

std::string Locale::GetGendered(std::string_view key, std::string_view gender, bool failEmpty) {
    const Genders genders = GenderSafe(gender);
    return inst ? inst->Resolve(key, {.genders = &genders, .failEmpty = failEmpty}) : std::string(key);
}

std::string Locale::GetAlt(std::string_view key, int alt, bool failEmpty) {
    return inst ? inst->Resolve(key, {.alt = std::max(alt, 0), .failEmpty = failEmpty}) : std::string(key);
}

std::string Locale::GetSeeded(std::string_view key, std::uint32_t seed) {
    if (!inst)
        return std::string(key);
    Random& dice = inst->Owner().InWorld().dice;
    const Random kept = dice;
    dice.Seed(seed);
    std::string text = Get(key);
    dice = kept;
    return text;
}

std::string Locale::InternalQuickGet(Genders genders, std::string_view key) {
    const LanguageTable::Texts* texts = inst ? inst->table.Find(key) : nullptr;
    const LocaleEntry* entry = texts ? texts->For(genders) : nullptr;
    return entry ? entry->parsed[0] : std::string(key);
}

// ---- choosing ----

// Whose genders count, when nobody else has decided. Answers which text that asks for; -1: any.
int Locale::ChooseGenders(const LanguageTable::Texts* texts, int alt) {
    if (!texts || !texts->hasGenders) {
        currentGenders = GendersOf({});
        return alt;
    }
    const int count = static_cast<int>(texts->rows.size());
    const int chosen = alt < 0 ? Owner().InWorld().dice.Whole(0, count) : alt % count;
    currentGenders = GendersOf(texts->rows[static_cast<std::size_t>(chosen)].genders);
    return chosen;
}

// Among those that exist for these genders. One past the end is the last.
std::shared_ptr<const LocaleEntry> Locale::Choose(const LanguageTable::Texts& texts, int alt) {
    if (!texts.For(currentGenders))
        return nullptr;
    const auto there = [this](const LanguageTable::Row& row) { return row.For(currentGenders) != nullptr; };
    const auto count = static_cast<int>(std::ranges::count_if(texts.rows, there));
    if (alt < 0)
        alt = count > 1 ? Owner().InWorld().dice.Whole(0, count) : 0;
    alt = std::min(alt, count - 1);
    if (getDepth == 1)
        altChosen = alt;
    auto row = texts.rows.begin();
    for (int left = alt; left > 0 || !there(*row); ++row)
        left -= there(*row);
    return row->For(currentGenders);
}

// ---- putting together ----

// Puts the parameters where the text finds them, as {$1} to {$10}. Answers the key alone.
std::string_view Locale::PreParseParams(std::string_view asked) {
    const std::size_t end = asked.find('{');
    std::string_view rest = asked.substr(end);
    for (int i = 1; i <= MostParameters && !rest.empty(); ++i) {
        const std::string_view parameter = rest.substr(1, rest.find('}') - 1);
        Parameter(i).Set(parameter.starts_with('[') ? Get(parameter) : std::string(parameter));
        const std::size_t next = rest.find('{', parameter.size() + 1);
        rest = next == rest.npos ? "" : rest.substr(next);
    }
    return asked.substr(0, end);
}

// What players see then. Who works on the game reads of it once.
std::string Locale::Missing(std::string_view key) {
    if (loaded && missing.emplace(key).second)
        LogError("LOCALE: There is no text for " + std::string(key));
    return failPrefix + std::string(key);
}

std::string Locale::Resolve(std::string_view asked, const Wish& wish) {
    const bool parameters = asked.find('{') != asked.npos;
    std::string_view key = asked;
    if (parameters && !wish.genders) // each of them chooses its own genders
        key = PreParseParams(asked);
    const Counted depth(getDepth);
    if (getDepth == 1) {
        translationWasStatic = !parameters;
        translationTaggedForReparse = false;
        translationMetadata.clear();
    }
    if (wish.genders)
        currentGenders = *wish.genders;
    if (parameters && wish.genders)
        key = PreParseParams(asked);

    const LanguageTable::Texts* texts = table.Find(key);
    const int alt = getDepth == 1 && !wish.genders ? ChooseGenders(texts, wish.alt) : wish.alt;
    // Kept: what it is put together from may read another language.
    const std::shared_ptr<const LocaleEntry> entry = texts ? Choose(*texts, alt) : nullptr;
    if (!entry)
        return wish.failEmpty || key.empty() ? "" : Missing(key);
    if (getDepth == 1)
        translationMetadata = entry->metaData;
    translationWasStatic &= entry->isStatic;
    translationTaggedForReparse |= entry->tagForReparse;
    std::string text;
    Fill(text, key, *entry);
    return text;
}

void Locale::Fill(std::string& text, std::string_view key, const LocaleEntry& entry) {
    if (entry.subs.empty()) {
        text += entry.parsed[0];
        return;
    }
    if (nestedBuildIndex == MostNested) {
        text += key;
        if (tooDeep.emplace(key).second)
            LogError("LOCALE: Too many texts inside each other, down to " + std::string(key));
        return;
    }
    const Counted nested(nestedBuildIndex);
    for (std::size_t i = 0; i < entry.subs.size(); ++i) {
        text += entry.parsed[i];
        Append(text, entry.subs[i]);
    }
    text += entry.parsed.back();
}

void Locale::Append(std::string& text, const LocaleEntry::Sub& sub) {
    std::string answer = sub.kind == LocaleEntry::Kind::Key ? Get(sub.query.query) : sub.query.AsString();
    if (sub.kind == LocaleEntry::Kind::LocalisedQuery)
        answer = Get(answer);
    if (!sub.many.empty())
        answer = answer == "1" ? sub.one : sub.many;
    switch (sub.caps) {
    case LocaleEntry::Capitalisation::None:
        text += answer;
        break;
    case LocaleEntry::Capitalisation::Upper:
        text += UpperCase(answer, capitals);
        break;
    case LocaleEntry::Capitalisation::Lower:
        text += LowerCase(answer);
        break;
    }
}
