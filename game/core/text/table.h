// The texts of one language by their keys, as its tables give them. Columns are parted by tabs:
//
//     // a comment
//     [GP_TITLE]                     Grand Prix
//     2[GP_TITLE]                    The big one              another text for the same key: one comes by chance
//     [HIRED](Staff)                 He is in.   She is in.   by the gender of who is in the box "Staff"
//     [NEWS_RAIN]<paddock,Rival,Happy>   Rain!                what the newspaper shows: game/flow/news.cpp
//
// A key that begins with '!' is translated again on request. Up to four texts: for two men, a woman and a
// man, a man and a woman, two women.
#pragma once
#include "engine/scene/type.h"
#include "game/core/text/entry.h"
#include <array>
#include <functional>
#include <memory>
#include <unordered_map>

enum class Genders { MM, FM, MF, FF, M = MM, F = FM }; // in the order of the columns
constexpr std::size_t GenderPairs = 4;

struct Substitution { // in every row, before it is read
    std::string sub, with;
    static void Describe(Type<Substitution>& type);
};

class LanguageTable {
public:
    // The boxes that hold the two people whose gender counts. Without a first one it is the player's.
    struct GenderSourcePair {
        const ContextBox *first = nullptr, *second = nullptr;
    };
    struct Row {
        GenderSourcePair genders;
        std::array<std::shared_ptr<const LocaleEntry>, GenderPairs> texts; // the same for several, or none
        const std::shared_ptr<const LocaleEntry>& For(Genders pair) const {
            return texts[static_cast<std::size_t>(pair)];
        }
    };
    struct Texts {
        std::vector<Row> rows;   // the first is the primary text, the others are its variants
        bool hasGenders = false; // some row names boxes
        const LocaleEntry* For(Genders pair) const { return rows.front().For(pair).get(); }
    };
    using Complain = std::function<void(const std::string&)>;

    // A later row with the same key takes the place of all the earlier ones.
    void Read(std::string_view text, const std::vector<Substitution>& substitutions,
              const std::string& language, const Complain& complain);
    // `head` is what stands in the first column.
    void Set(std::string_view head, std::string_view text, std::string_view metaData,
             const Complain& complain);
    void Clear() { texts.clear(); }
    const Texts* Find(std::string_view key) const;
    std::size_t Size() const { return texts.size(); }
    auto begin() const { return texts.begin(); } // keys with their texts, in no order
    auto end() const { return texts.end(); }

private:
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    void ReadRow(std::string_view row, const std::string& language, const Complain& complain);
    void Add(std::string_view head, Row row, const Complain& complain);

    std::unordered_map<std::string, Texts, Hash, std::equal_to<>> texts;
};
