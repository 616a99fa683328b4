// Words that authors put into the texts of a whole screen: "?car" may stand for "P2" there.
#pragma once
#include "engine/scene/component.h"

struct SubtextEntry {
    std::string key, value;
    static void Describe(Type<SubtextEntry>& type);
};

class Subtext : public Component {
public:
    List<SubtextEntry> entries;
    std::string InlineSub(std::string text) const; // in the order of the entries
    static void Describe(Type<Subtext>& type);
};
