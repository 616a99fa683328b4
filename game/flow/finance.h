// What a race has brought is counted up: prize, sponsors, a personal best, trophies, one after the other.
#pragma once
#include "game/flow/segue.h"
#include "game/flow/settlement.h"
#include "game/screens/finance.h"

class F_FinanceInRaceScene : public F_CountUp {
public:
    F_FinanceInRaceScene();
    FlowStep Pump() override; // who holds the button counts twice as fast, who presses it sees the sum
    FlowStep Message(const Packet& pack) override; // "MoveOn"

private:
    void ClearFigures();
    void ShowEvent();
    void ShowSponsorGoals();
    void ShowComplete(const char* how);
    void Texts(std::string_view child, const std::string& text);
    std::string TrophyCount(int won) const;

    Routine Pay();
    Routine PayPrize();
    Routine Explain(const char* hint, const int& unread);
    Routine PayPersonalBest();
    Routine GiveTrophies();

    Ref<Screen_Finance> screen; // none: nobody sees it
    const Settlement& settled;
    bool offerLevelUp; // there is a perk to choose
    bool explaining = false, pressed = false;
};

class F_Finance_WaitInRaceScene : public Flow {
public:
    // `seconds` until it goes on by itself; 0: it waits for a press.
    F_Finance_WaitInRaceScene(Ref<Screen_Finance> screen, bool offerLevelUp, double seconds = 0);
    FlowStep Pump() override;
    FlowStep Message(const Packet& pack) override; // "ViewTrophyTable", "MenuPop"
    FlowStep Resume(const Packet& pack) override;

private:
    FlowStep GoOn();
    Ref<Screen_Finance> screen;
    bool offerLevelUp;
    double leavesAt; // real seconds; 0: when he says so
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
