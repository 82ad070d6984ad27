// The way into a match: once a room is found (RoomSearch), it leads all who are in it through the start, step by step,
// and fills the Roster. The room's master says when the next step begins.
#pragma once

#include "game/foundation/SingleInstances.h"
#include "game/pvp/Roster.h"
#include "online/realtime/Realtime.h"

#include <map>
#include <set>

namespace game {

class Popup;
class RoomSearch;

class PvPMultiplayerClient : public PersistentComponent<PvPMultiplayerClient> {
public:
    enum class MultiplayerStatus {
        Idle,
        Searching,
        WaitingForPlayersToConnect,
        LoadingMap,
        SpawnPlayers,
        WaitForStart
    };

    static void Init();                       // connects
    static void MeetAt(std::string address);  // from now on; empty: inside this program
    MultiplayerStatus GetStatus() const { return multiplayerStatus; }

    void SearchForGame(std::optional<int> customPlayerCount = {});  // none: as many as last time
    bool IsSearching() const;
    void InstantLoad();   // a search waits for nobody else
    void LeaveRoom();     // also ends the search
    void LeaveLoading();  // without a word: he wants it

    // What the level tells of this player at each step of the start.
    void LevelStands();
    void SendWeaponSpawned(int object);  // his fighter's, in the room
    void SendReadySignal();
    void SendBotDataEvent(int actorId, int botDifficulty, const CharacterStats& characterStats);

    // The match.
    static void TellOfLoss();                            // of the connection
    void RespawnPlayer(int multiId, float respawnTime);  // asks the master for a place
    void SendScore(int multId, PvPLeague::PvPEventPoints type, int score);
    void SendMatchEnded();

protected:
    void Created() override;
    void Frame() override;
    void LateFrame() override;

private:
    void ShowLoadingPopup();
    void TellOfWaiting();
    void TellLeague();
    void LoadMap();
    void SearchFailed(online::Failure failure);
    void Hear(const online::RoomEvent& event);
    void HearOfStep(const online::RoomEvent& event);
    void HearOfPlayer(const online::RoomEvent& event);
    void TakePlayerData(const online::RoomEvent& event);
    void SendOwnData();
    void Reach(PlayerState& player, PlayerState::GameState state);
    bool IsReady(int actor) const;  // for the next step
    bool IsWaitingForStep() const;  // with nothing left to do himself
    void GoOnWhenAllAreThere();
    void RaiseStart();
    void PlayerLeft(int actor);
    void MasterChanged();
    void AskForReload();
    void DropOut();
    Sequence GoBackToMenu(bool isTold);
    void Clear();  // the match

    online::Realtime& service = global<online::Realtime>();
    Roster& roster = global<Roster>();
    Ref<RoomSearch> search;
    MultiplayerStatus multiplayerStatus = MultiplayerStatus::Idle;
    std::set<int> sendScorePlayers;             // whose points have changed in this frame
    std::vector<std::string> playerNamesCache;  // of bots that have not been met yet
    int step = -1;                              // of the start
    bool isNextAsked = false;                   // by this player, as the master
    float quietFor = 0;                         // seconds in which he has waited and nobody got further
    double readyAt = 0;                         // himself
    std::map<int, float> waitedFor;             // seconds that this player, as the master, has waited for each
    bool hasSomebodyLeft = false;               // since the start began: the one reason to begin it anew
    bool isMapUnderWay = false;
    bool isScoreSettled = false;  // and the others have been told
    Run goingBack;                // to the menu
    Ref<Popup> loadingPopup;      // while he waits for others
    DESCRIBED(PvPMultiplayerClient)
};
ENUM_NAMES(PvPMultiplayerClient::MultiplayerStatus, Idle, Searching, WaitingForPlayersToConnect, LoadingMap,
           SpawnPlayers, WaitForStart)

}
