// The screen in which players meet: the way into a room, who is there, and what the race will be like.
#pragma once
#include "engine/base/signal.h"
#include "engine/canvas/field.h"

class ChatBox;
class TrackData;

class Launcher : public Component {
public:
    std::string gameVersion = "1"; // those of others play elsewhere
    int maxPlayersPerRoom = 10;
    Ref<Object> controlPanel, progressLabel,
        lobby;                 // one of them is there: not connected, on the way, in a room
    Ref<Object> lobbyNameList; // its children have a line each
    Ref<Text> trackName;
    List<Ref<Object>> masterClientOnly; // controls
    Ref<Text> finiteInfiniteButton;
    Ref<TextField> leaderBoostRefill, catchupBoostRefill, nameField, addressField;
    Ref<Text> notice; // why the player is back, or how he did
    Ref<ChatBox> chat;

    void Connect();
    void Disconnect(); // back to the beginning
    void Close();      // the player goes away: other races are as they were
    void StartRace();
    void SetTrackName(const std::string& name);
    void NudgeTrack(int way); // to the next circuit, round and round
    void ToggleInfiniteCatchup();
    void SetLeaderBoostRefill(const std::string& typed);
    void SetCatchupBoostRefill(const std::string& typed);
    void SetRubberBandRange(const std::string& typed);
    void SetRubberBandStrength(const std::string& typed);
    void SetPlayerName(const std::string& typed);
    void SetAddress(const std::string& typed); // of the machine that has the rooms
    void RefreshLobby();

    void OnStarted() override;
    static void Describe(Type<Launcher>& type);

private:
    void Show(const Ref<Object>& panel);
    static std::string TrackTitle(); // short and long forms of a circuit have the same name
    void ShowTrack();
    void ShowCatchup();
    void ShowMasterControls();
    void TellAll();
    void Tune(const char* call, const char* notice, const std::string& typed);
    void Hear(const std::string& call, const std::string& value);
    void OnJoinedRoom();
    void OnLeftRoom();
    List<Listener> listeners;
};
