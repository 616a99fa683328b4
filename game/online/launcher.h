// The screen in which players meet: the way into a room, who is there, and what the race will be like.
#pragma once
#include "engine/base/signal.h"
#include "engine/canvas/field.h"
#include "game/online/room_rules.h"

class ChatBox;

class Launcher : public Component {
public:
    std::string gameVersion = "1"; // those of others play elsewhere
    int maxPlayersPerRoom = 10;
    Ref<Object> controlPanel, progressLabel,
        lobby;                 // one of them is there: not connected, on the way, in a room
    Ref<Object> lobbyNameList; // its children have a line each: a name, and below it "Time"
    Ref<Text> trackName;
    List<Ref<Object>> masterClientOnly; // controls
    Ref<Text> finiteInfiniteButton;
    Ref<TextField> leaderBoostRefill, catchupBoostRefill, rubberBandRange, rubberBandStrength;
    Ref<TextField> nameField, addressField;
    Ref<Text> wait;         // for the master, who alone can start
    Ref<Text> notice;       // why the player is back
    Ref<Text> help;         // how to meet somebody
    Ref<Text> elsewhere;    // where the others are whom he has missed
    Ref<Object> joinOthers; // a button
    Ref<ChatBox> chat;

    void Connect();
    void Disconnect(); // back to the beginning
    void JoinOthers(); // who are in another room
    void GoBack();     // ends what is being typed; else one step back
    void StartRace();
    void SetTrackName(const std::string& name);
    void NudgeTrack(int way); // to the next circuit, round and round
    void ToggleInfiniteCatchup();
    void SetLeaderBoostRefill(const std::string& typed) { Tune(RoomRules::LeaderBoost, typed); }
    void SetCatchupBoostRefill(const std::string& typed) { Tune(RoomRules::CatchupBoost, typed); }
    void SetRubberBandRange(const std::string& typed) { Tune(RoomRules::RubberRange, typed); }
    void SetRubberBandStrength(const std::string& typed) { Tune(RoomRules::RubberStrength, typed); }
    void SetPlayerName(const std::string& typed);
    void SetAddress(const std::string& typed); // of the machine that has the rooms
    void RefreshLobby();

    void OnStarted() override;
    static void Describe(Type<Launcher>& type);

private:
    void Show(const Ref<Object>& panel);
    void FillForm();
    void Refresh();
    void Tune(RoomRules::Rule rule, std::string typed);
    Ref<TextField> FieldOf(RoomRules::Rule rule) const;
    void OnLeftRoom();
    List<Listener> listeners;
};
