// A league's table and its past races: a row for each team, which leads to its driver.
#pragma once
#include "engine/routine/routine.h"
#include "engine/scene/object.h"

class TeamData;
struct WEProgress;

class LeagueRow : public Component {
public:
    Ref<TeamData> team;
    void
    ShowDriverDetails(); // for its button: the boxes "DetailsTeam", "DetailsDriver" and "Rival", and the step
    static void Describe(Type<LeagueRow>& type);
};

class Screen_LeagueView : public Component {
public:
    Ref<Object> panel, championshipPlaceTemplate;
    float gap = 4; // between two rows

    void PopulateChampionshipPanel(); // as the table was before the last grand prix
    void ReorderChampionshipPanel();  // all rows move to where they are now
    static void Describe(Type<Screen_LeagueView>& type);

private:
    Vec2 PlaceOf(int place) const; // from 1
    void AddRow(const Ref<TeamData>& team, int place);
    Routine Move(Ref<LeagueRow> row, int place);
};

class Screen_ResultsView : public Component {
public:
    Ref<Object> panel, raceResultTemplate;
    Ref<Object> heading; // gets the name of the track

    void PopulateResultsPanel(const std::string& eventKey);
    static void ClearHistoricalResults(); // of the league that is played
    void Forget();                        // the same, for a button
    static void Describe(Type<Screen_ResultsView>& type);
};
