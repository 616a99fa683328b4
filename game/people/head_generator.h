// Builds heads from short codes such as "F,Skin,2,HCOL,5,Head,1,Hair,3": a gender, then kinds of parts, each
// with the number of the one that is wanted. Numbers go round: -1 is the last one. Skin and colour of hair
// come before the parts that wear them.
#pragma once
#include "game/career/base_character.h"

class PlayerHeadGenerator : public Component {
public:
    struct HeadElement {
        std::string gender, type;
        int index = 0;
        std::string componentId; // part of the names of its models; empty: nothing is worn
        std::string description; // the key of its name
        bool covers = false;     // like a hat: of the hair only that below its rim can be seen
        static void Describe(Type<HeadElement>& type);
    };
    struct ChosenElement {
        std::string gender, type;
        int index = 0;
    };
    static inline Ref<PlayerHeadGenerator> inst;

    List<std::string> playerHelmetLiveries;
    List<HeadElement> elements;
    Ref<Object> headTemplate; // has a child for each place where models go
    Ref<Object> components;   // the models, each named after its elements and the places it goes to

    static Ref<PlayerHeadGenerator> Inst(World& world);                    // none where no scene has one
    Ref<Object> Generate(std::string_view code, BaseCharacter& character); // none without a code
    Ref<Object> Generate(const List<ChosenElement>& chosen, BaseCharacter& character);
    std::string GetCode(std::string_view gender, std::string_view type, int number) const;
    std::string GetDescription(std::string_view gender, std::string_view type, int number) const;
    int Count(std::string_view gender, std::string_view type) const; // how many there are to choose from

    void OnCreated() override;
    void OnFrame() override;
    static void Describe(Type<PlayerHeadGenerator>& type);

private:
    using Kinds = std::map<std::string, std::vector<HeadElement>, std::less<>>;
    struct Made {
        Ref<BaseCharacter> character;
        Ref<Object> head;
    };
    void BuildCatalogue();
    void Forget(const BaseCharacter& character);
    const HeadElement* Pick(std::string_view gender, std::string_view type, int number) const;
    struct Look {
        std::string skin, hair; // materials
        bool hat = false;
    };
    void Fit(Object& head, const HeadElement& element, const Look& look);

    std::map<std::string, Kinds, std::less<>> elementDict; // by gender, then by kind
    std::vector<Made> generatedHeads;
};
