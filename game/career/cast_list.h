// Everybody of a career, and who holds the three posts of the player's team.
#pragma once
#include "engine/base/signal.h"
#include "game/career/racing_driver.h"
#include "game/career/staff_roles.h"

class CastList : public BaseMonoContext {
public:
    static inline Ref<CastList> inst;
    using CharType = ::CharType;
    enum ExpressionMask { // flags
        Angry = 1,
        Happy = 2,
        Neutral = 4,
        Surprised = 8,
        Thinking = 16,
        RandomCommentary = Happy | Neutral | Thinking
    };
    static constexpr int PlayerId = 49;

    // ---- the cast; the first of each kind of staff is nobody ----
    List<Ref<Sponsor>> sponsors;
    List<Ref<EngineerCharacter>> engineers;
    List<Ref<CommercialManagerCharacter>> commercialManagers;
    List<Ref<PitCrewCharacter>> pitCrew;
    List<Ref<RacingDriver>> drivers; // ten a league from the lowest on, the player's seat last in each
    Ref<ShadyCharacter> shady;
    Ref<IncidentalCharacter> commentator;
    Ref<RacingDriver> thePlayer;
    Ref<RacingDriver> invisibleDriver; // where there must be one, and none shall be seen
    List<Ref<RacingDriver>> stuntDoubles;
    std::string driverSuitMaterialTemplate;

    // ---- the career ----
    Ref<EngineerCharacter> hiredEngineer;
    Ref<CommercialManagerCharacter> hiredCommercial;
    Ref<PitCrewCharacter> hiredPitCrew;
    List<int> driversMap; // who drives in whose place: by driver id

    // In a phone call this one stands in front of whoever speaks, and can change his face and mood.
    Provider maskedContext = ContextFree::Inst();
    std::string maskedExpression, maskedEmotion; // empty: his own

    // ---- staff ----
    Ref<StaffCharacter> GetHiredStaff(CharType type) const; // none for other kinds
    int StaffInPost() const;
    int FunctionalStaff() const;
    Ref<StaffCharacter> GetRandomStaff();
    Ref<StaffCharacter> StaffHire(const Ref<StaffCharacter>& member); // answers who has to go
    void StaffQuit(const Ref<StaffCharacter>& member);
    Ref<StaffCharacter> FindStaff(std::string_view hiddenName) const;
    float ApplySocialMods(float change, const StaffCharacter& member) const; // what colleagues make of it
    static float KilljoyOrBrightSide(float change, const StaffCharacter& colleague);
    void RefreshContexts(); // the boxes "Engineer", "Commercial" and "PitCrew"

    // ---- drivers ----
    static Ref<RacingDriver> GetMappedDriver(int driverId);
    static void RemapDrivers(int one, int other);
    static Ref<TeamData> GetRandomNemesisFromTier(); // of a rival who hates the player; mostly there is none
    void PrepDriverSuits();
    void LoadCustomDriverData(); // names and logos of the player's choice, from "CustomData.txt"

    static std::string RandomExpressionString(int mask);
    static std::string Letters(std::string_view text, int most); // the first ones

    std::string UID() const override { return "CastList"; }
    Value Contextualise(std::string_view key) override;
    void ContextSet(std::string_view query, const Value& value) override;
    std::string ListProperties() override;
    void SaveCareerData() override;
    void LoadCareerData() override;
    void OnCreated() override;
    void OnDisabled() override;
    static void Describe(Type<CastList>& type);

private:
    static void Complete(RacingDriver& driver);
    static void RenameDriver(RacingDriver& driver, std::string_view name);
    void NameNobody();
    void ChangeLogo(TeamData& team, std::string_view file);
    void PutInPost(const Ref<StaffCharacter>& member);
    Listener languageChanges;
};
