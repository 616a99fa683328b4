#include "game/core/text/table.h"
#include "engine/base/text.h"
#include "game/core/tools/words.h"
#include <optional>

namespace {
std::vector<std::string_view> Columns(std::string_view row) {
    std::vector<std::string_view> columns;
    for (std::size_t tab; (tab = row.find('\t')) != row.npos; row.remove_prefix(tab + 1))
        columns.push_back(row.substr(0, tab));
    columns.push_back(row);
    return columns;
}

// What stands between two brackets, or nothing at all when the second is missing. Empty without the first.
std::optional<std::string_view> Between(std::string_view text, char open, char close) {
    const std::size_t from = text.find(open);
    if (from == text.npos)
        return "";
    const std::size_t to = text.find(close);
    if (to == text.npos || to < from)
        return {};
    return text.substr(from + 1, to - from - 1);
}

using Entry = std::shared_ptr<const LocaleEntry>;

Entry MakeEntry(std::string_view head, std::string_view text, std::string_view metaData,
                const LanguageTable::Complain& complain) {
    const auto entry = std::make_shared<LocaleEntry>();
    entry->tagForReparse = head.starts_with('!');
    entry->metaData = metaData;
    if (const std::string fault = entry->Read(text); !fault.empty())
        complain(fault + std::string(head) + "::" + std::string(text));
    return entry;
}

// Which column each pair of genders reads, by the number of texts in the row.
constexpr int Nothing = -1;
constexpr int ColumnOf[][GenderPairs] = {{0, 0, 0, 0}, {0, 1, 0, 1}, {0, 1, 2, Nothing}, {0, 1, 2, 3}};
} // namespace

void LanguageTable::Read(std::string_view text, const std::vector<Substitution>& substitutions,
                         const std::string& language, const Complain& complain) {
    while (!text.empty()) {
        const std::size_t end = std::min(text.find('\n'), text.size());
        std::string row(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
        if (row.starts_with("//"))
            continue;
        for (const Substitution& each : substitutions)
            ReplaceAll(row, each.sub, each.with);
        ReadRow(row, language, complain);
    }
}

void LanguageTable::ReadRow(std::string_view line, const std::string& language, const Complain& complain) {
    const std::vector<std::string_view> columns = Columns(line);
    const std::string_view head = columns[0];
    const std::size_t key = head.find('[');
    if (columns.size() < 2 || key == head.npos)
        return;
    const std::string_view rest = head.substr(key);
    Row row;
    const std::optional<std::string_view> genders = Between(rest, '(', ')'),
                                          metaData = Between(rest, '<', '>');
    if (!genders)
        return complain("Mismatched gender braces: " + std::string(head));
    if (!metaData)
        return complain("Mismatched metadata brackets: " + std::string(head));
    if (!genders->empty()) {
        const std::vector<std::string_view> boxes = Split(*genders, ',');
        row.genders = {&ContextBox::Get(boxes[0]), boxes.size() > 1 ? &ContextBox::Get(boxes[1]) : nullptr};
    }
    const std::size_t written = std::min(columns.size() - 1, GenderPairs);
    if (written == 3)
        complain(language + " missing a fifth column on line " + std::string(head));
    std::vector<Entry> entries;
    for (std::size_t i = 1; i <= written; ++i)
        entries.push_back(MakeEntry(head, columns[i], *metaData, complain));
    for (std::size_t pair = 0; pair < GenderPairs; ++pair)
        if (const int column = ColumnOf[written - 1][pair]; column != Nothing)
            row.texts[pair] = entries[static_cast<std::size_t>(column)];
    Add(head.substr(0, head.find_first_of("(<", key)), std::move(row), complain);
}

void LanguageTable::Set(std::string_view head, std::string_view text, std::string_view metaData,
                        const Complain& complain) {
    Row row;
    row.texts.fill(MakeEntry(head, text, metaData, complain));
    Add(head, std::move(row), complain);
}

void LanguageTable::Add(std::string_view head, Row row, const Complain& complain) {
    const std::size_t start = head.find('['), mark = head.starts_with('!');
    if (start == head.npos)
        return;
    const std::string key(head.substr(start));
    const bool names = row.genders.first != nullptr;
    if (start == mark) { // nothing before the key: a primary text
        texts.insert_or_assign(key, Texts{{std::move(row)}, names});
        return;
    }
    const auto known = texts.find(key);
    if (known == texts.end())
        return complain("LOCALE: Unable to match variant " + key + " to any original!");
    const Row& primary = known->second.rows.front();
    for (std::size_t pair = 0; pair < GenderPairs; ++pair)
        if (row.texts[pair] && !primary.texts[pair]) {
            row.texts[pair] = nullptr;
            complain("LOCALE: Unable to match variant " + key + " to any original for one pair of genders!");
        }
    known->second.rows.push_back(std::move(row));
    known->second.hasGenders |= names;
}

void Substitution::Describe(Type<Substitution>& type) {
    type.field("sub", &Substitution::sub).field("with", &Substitution::with);
}

const LanguageTable::Texts* LanguageTable::Find(std::string_view key) const {
    const auto found = texts.find(key);
    return found == texts.end() ? nullptr : &found->second;
}
