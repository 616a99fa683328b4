// Droplets that tell nothing themselves: they choose the way through a tree.
#pragma once
#include "game/story/droplet.h"

// One of its pass streams a visit.
class MultiDroplet : public Droplet {
public:
    enum class OrderType { Sequence, Random, Shuffle };

    OrderType orderType = OrderType::Sequence;
    int counter = 0; // place in `order`
    List<int> order;
    int seed = 0; // of the order

    void InitialiseOrder();
    Routine Check() override;
    void SaveCareer() override;
    void LoadCareer() override;
    void OnCreated() override;
    static void Describe(Type<MultiDroplet>& type);

private:
    std::size_t Choose();
};
std::span<const Word> Words(MultiDroplet::OrderType);

// Saves the career when all below it have been.
class CareerSaveDroplet : public Droplet {
public:
    std::string saveState = "DEFAULT";
    Routine Check() override;
    static void Describe(Type<CareerSaveDroplet>& type);
};

// Lets the game go on without an interview.
class SkipInterviewDroplet : public Droplet {
public:
    Routine Check() override;
    static void Describe(Type<SkipInterviewDroplet>& type) { type.base<Droplet>(); }
};

// For some kinds of race only.
class BaseInterviewDroplet : public CooldownDroplet {
public:
    List<std::string> validRaceTypes;
    bool CooledDown() override { return ValidRace() && CooldownDroplet::CooledDown(); }
    static void Describe(Type<BaseInterviewDroplet>& type);

protected:
    bool ValidRace() const;
};

// Takes the pass streams by chance, the sooner the more often it did not.
class ActivePassiveBranchDroplet : public BaseInterviewDroplet {
public:
    int rollRange = 0, threshold = 0; // it draws below the one, and wants to reach the other
    Routine Check() override;
    static void Describe(Type<ActivePassiveBranchDroplet>& type);
};
