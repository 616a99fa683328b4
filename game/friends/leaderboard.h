// The best ten players of a place or a cup, by any of the columns.
#pragma once
#include "game/story/tag_database.h"

class Text;

class Screen_MultiplayerLeaderboard : public Component {
public:
    static constexpr int Shown = 10;

    bool champMode = false; // of a cup; else of races that players put together themselves
    Ref<Object> table, rowTemplate, noDataText;
    List<Ref<Object>> recordHints; // for what can be done with records
    Ref<Object> question; // whether all that is shown shall be forgotten
    Ref<Text> locationName;
    Colour loggedInPlayerTabColour; // of those who are here now
    std::vector<const TLADatabase::Row*> currentLocationRecords;

    void ChangeColumn(int by);
    void SortBy(int column);
    void Ask(bool show) { question->Switch(show && !currentLocationRecords.empty()); }
    void ResetStats(); // forgets what is shown
    void Refresh();

    void OnEnabled() override;
    static void Describe(Type<Screen_MultiplayerLeaderboard>& type);

private:
    void AddRow(int place, const TLADatabase::Row& record);
};
