// A race pays: prize, sponsors, a personal best, trophies, one after the other.
#pragma once
#include "game/flow/segue.h"
#include "game/screens/finance.h"

struct EventGoal;

class F_FinanceInRaceScene : public F_CountUp {
public:
    F_FinanceInRaceScene();
    FlowStep Pump() override;                      // who holds the button counts twice as fast
    FlowStep Message(const Packet& pack) override; // "MoveOn"

private:
    void ClearFigures();
    void FindGoal();
    void ShowEvent();
    void ShowSponsorGoals();
    void ShowComplete(const char* how);
    void Texts(std::string_view child, const std::string& text);

    Routine Pay();
    Routine PayPrize();
    Routine Explain(const char* hint, const int& unread);
    Routine PayPersonalBest();
    Routine GiveTrophies();
    void SettleShadyDeal() const;

    Ref<Screen_Finance> screen; // none: all is paid at once
    const EventGoal* goal = nullptr;
    int placement = 0;
    int startTrophies = 0, targetTrophies = 0, maxTrophies = 0; // of the event: before, after, all there are
    bool offerLevelUp = false;                                  // there is a perk to choose
};

class F_Finance_WaitInRaceScene : public Flow {
public:
    F_Finance_WaitInRaceScene(Ref<Screen_Finance> screen, bool offerLevelUp);
    FlowStep Pump() override;
    FlowStep Message(const Packet& pack) override; // "ViewTrophyTable", "MenuPop"
    FlowStep Resume(const Packet& pack) override;

private:
    FlowStep GoOn();
    Ref<Screen_Finance> screen;
    bool offerLevelUp;
};

// All that can be won at this place.
class F_ViewTrophyTable : public Flow {
public:
    explicit F_ViewTrophyTable(FlowStep returnTo);
    FlowStep Pump() override;
    FlowStep Message(const Packet& pack) override; // "Continue"

private:
    FlowStep GoBack();
    FlowStep returnTo;
    Ref<SceneScreen> menu;
};
