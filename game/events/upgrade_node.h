// Parts of the car that workers develop: a tree each for engine, suspension, gearbox and brakes. A node is
// bought notch by notch, researched over some races, built in along a path, and worn.
#pragma once
#include "engine/scene/object.h"
#include <map>
#include <span>

struct StatModifier {
    std::string stat; // "EngineTopSpeed"
    int amount = 0;
    static void Describe(Type<StatModifier>& type);
};

struct UpgradeNotch {
    List<StatModifier> modifiers;
    int realCost = 0;                // Bux
    int staff = 1, researchTime = 1; // workers, and races that they need
    static void Describe(Type<UpgradeNotch>& type);
};

class UpgradeNode : public Component {
public:
    enum class Part { Engine = 1, Suspension = 2, Brakes = 4, Gearbox = 8, Bodywork = 16 };
    static inline std::map<std::string, int> appliedMods; // what all that is built in adds up to

    List<Ref<UpgradeNode>> children; // left empty: those on the objects right below
    List<Ref<UpgradeNode>> parents;
    List<UpgradeNotch> notches;
    Part componentType = Part::Engine;
    int notchesOwned = 0;
    bool installed = false;
    bool isBaseComponent = false; // can be built in by itself; a tree may have several
    int level = 1;                // of the component
    int defaultInstallPath = 0;   // which child is built in with it
    float repairCostScale = 1, wear = 0, cachedReliability = 100;
    int researchTimer = 0, staffUsed = 0; // races to go, 0: nobody works on it; and who does

    void AddParent(const Ref<UpgradeNode>& parent); // the way to make a tree: on its root, with none
    void SetComponentType(Part type);
    bool UpgradeAvailable() const; // here or below
    Ref<UpgradeNode> GetInstalledBaseComponent();

    // ---- buying, and what comes of it ----
    bool Accessible() const;
    bool Affordable() const;
    bool AllOwned() const { return notchesOwned >= static_cast<int>(notches.size()); }
    const UpgradeNotch& Next() const { return notches.at(static_cast<std::size_t>(notchesOwned)); }
    int StaffNeeded() const; // for the next step
    void PurchaseNotch();
    bool ResearchTick(); // after a race; whether something is ready
    void CompleteResearch();
    int RepairCost() const;
    bool RepairAffordable() const;
    void Repair();

    // ---- building in ----
    void UninstallTree();
    void Install();
    void Apply(bool excludeBaseComponents, bool previewBaseComponents); // into `appliedMods`
    bool ApplyInstalled();
    int GetStatModifierAmount(std::string_view stat, std::size_t notch) const;
    int GetMaxStatValue(std::string_view stat, bool excludeBaseComponents) const;
    void PresentLevelTweaks() const; // "InstalledEngineLevel" and its sisters
    int CountUpgrades(int& owned, int& inProgress) const;

    // ---- the career: with all below ----
    void SaveCareer() const;
    void LoadCareer(); // what was never saved is as authors wrote it

    void OnCreated() override;
    static void Describe(Type<UpgradeNode>& type);

private:
    void IncrementOwned();
    int firstOwned = 0;
    bool firstInstalled = false;
};
std::span<const Word> Words(UpgradeNode::Part);
