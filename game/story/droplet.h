// A story of the career is made of droplets: a question after the race, a call, a piece of news, or a branch
// between them. Authors hang them into trees. A run begins at the root; each droplet decides whether it has
// something to tell, tells it, and hands on to the droplets of one of its two streams.
//
//     <CooldownDroplet activeCooldown="999" passStreams="Pass/*"><cooldowns value="2 4"/></CooldownDroplet>
#pragma once
#include "engine/routine/waits.h"
#include "engine/scene/world.h"

struct DropletCooldown {
    enum class Type { Races, Checks, RealTime, GPs }; // career races, visits, minutes, rounds of the league

    std::string name; // for authors
    Type type = Type::Races;
    Vec2 value{0}; // the shortest and the longest, whole numbers

    static void Describe(::Type<DropletCooldown>& type);
};
std::span<const Word> Words(DropletCooldown::Type);

// Its object's name is its name in saves.
class Droplet : public Component {
public:
    using Cooldown = DropletCooldown::Type;
    static constexpr int NotStarted = 999; // as an active cooldown: the first visit starts it

    List<Ref<Droplet>> passStreams, failStreams;
    List<DropletCooldown> cooldowns; // the first one is the usual one
    Cooldown activeCooldownType = Cooldown::Races;
    int activeCooldown = 0; // where it ends; of visits, those that are still to be refused

    virtual Routine Check() { co_return; }   // its turn in a run, with all that follows from it
    virtual Routine Execute() { co_return; } // what it has to tell
    virtual bool CooledDown();               // whether it may. Each question counts as a visit
    virtual void SaveCareer();               // with all below it; each league has its own cooldowns
    virtual void LoadCareer();

    void TriggerCooldown(int index = 0, int amount = -1);    // below 0: a length by chance
    void TriggerCooldown(std::string_view name, int amount); // each that has this name
    // For those outside of a run: counts from the next run on.
    static void TriggerCooldown(const std::string& droplet, Cooldown type, int amount);
    // For those inside: of another droplet of the scene.
    static void TriggerCooldownMidWaterfall(World& world, std::string_view droplet, Cooldown type,
                                            int amount);

    void OnCreated() override;
    static void Describe(Type<Droplet>& type);

protected:
    Routine CheckStream(bool pass); // one after the other
    Random& Chance() const;
    int Percent() const { return Chance().Whole(0, 100); }
    std::string SaveName() const; // its own one in each league

private:
    // As authors wrote them: what a career has that never saved the droplet.
    Cooldown originalActiveCooldownType = Cooldown::Races;
    int originalActiveCooldown = 0;
};

// Tells its content when it has cooled down. All droplets that show something are of this kind.
class CooldownDroplet : public Droplet {
public:
    enum class ForceMode { None, Pass, Fail };
    ForceMode debugForce = ForceMode::None;

    Routine Check() override;
    Routine Execute() override;
    static void Describe(Type<CooldownDroplet>& type);
};
std::span<const Word> Words(CooldownDroplet::ForceMode);
