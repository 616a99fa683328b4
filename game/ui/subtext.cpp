#include "game/ui/subtext.h"
#include "game/core/tools/words.h"

std::string Subtext::InlineSub(std::string text) const {
    for (const SubtextEntry& entry : entries)
        ReplaceAll(text, entry.key, entry.value);
    return text;
}

void SubtextEntry::Describe(Type<SubtextEntry>& type) {
    type.field("key", &SubtextEntry::key).field("value", &SubtextEntry::value);
}

void Subtext::Describe(Type<Subtext>& type) {
    type.field("entries", &Subtext::entries);
}
