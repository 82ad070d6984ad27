// The way into a match: it finds a room for the player's league and leads all who are in it through the start, step by
// step; then it keeps what the match knows of each fighter. The room's master says when the next step begins.
#pragma once

#include "game/foundation/SingleInstances.h"
#include "game/pvp/PlayerState.h"
#include "online/realtime/Realtime.h"

#include <map>
#include <set>

namespace game {

class Popup;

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
    using Players = Dictionary<int, std::shared_ptr<PlayerState>>;  // by their numbers in the match

    static void Init();                       // connects
    static void MeetAt(std::string address);  // from now on; empty: inside this program
    MultiplayerStatus GetStatus() const { return multiplayerStatus; }

    void SearchForGame(int customPlayerCount = 4);
    void InstantLoad();   // waits for nobody
    void LeaveRoom();     // also ends the search
    void LeaveLoading();  // without a word: he wants it

    // What the level tells of this player at each step of the start.
    void LevelStands();
    void SendWeaponSpawned(int object);  // his fighter's, in the room
    void SendReadySignal();
    void SendBotDataEvent(int actorId, int botDifficulty, const CharacterStats& characterStats);

    // The match.
    const Players& GetPlayers() const { return players; }
    std::shared_ptr<PlayerState> GetPlayer(int actorNo) const;  // none when there is no such
    std::shared_ptr<PlayerState> GetLocalPlayer() const;
    std::vector<RankedPlayer> GetRanking() const;  // the best first
    RankedPlayer GetOwnRank() const;
    static void TellOfLoss();                              // of the connection
    float GetAvgThrophies() const { return avgTrophies; }  // of the people with whom the match began to load
    int GetBotAmount() const;                              // seats that nobody has taken
    int GetBotDifficulty() const;                          // drawn for the player's league
    double GetStartTime() const { return startsAt; }       // of the match, on the service's clock
    // Whether what this player sends may speak of that fighter: himself; the master also of bots and of who has left.
    bool SpeaksFor(int actor, int multiId) const;
    static constexpr int firstBot = 1'000'000;  // the numbers from here on are the bots': no player comes so late
    void RespawnPlayer(int multiId, float respawnTime);  // asks the master for a place
    void SendScore(int multId, PvPLeague::PvPEventPoints type, int score);
    void SendMatchEnded();
    bool HasReached(int actor, PlayerState::GameState end) const;
    bool HaveAllReached(PlayerState::GameState end) const;  // who is still there and has played

protected:
    void Created() override;
    void Frame() override;
    void LateFrame() override;

private:
    // What players tell each other, by the numbers on the way.
    enum Signal {
        StartLoading,
        LevelLoaded,
        SpawnPlayers,
        SpawnedGun,
        PrepareGame,
        ReadySignal,
        StartGame,
        SyncPlayerData,
        SendPlayerData,
        ReInitialize = 10,
        Respawn = 20,
        UpdateScore,
        MatchEnded,
        ScoreSettled
    };
    static constexpr std::array steps = {SyncPlayerData, StartLoading, SpawnPlayers, PrepareGame, StartGame};

    bool IsSearching() const;
    void ShowLoadingPopup();
    void TellOfWaiting();
    void LoadMap();
    Sequence Search(float pause);
    std::string FindRoom() const;
    void EntryFailed(online::Failure failure);
    Sequence WaitForPlayers();
    void AvoidRoom();
    void LoadGame();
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
    MultiplayerStatus multiplayerStatus = MultiplayerStatus::Idle;
    int maxPlayers = 4;
    int failures = 0;                                        // of this search
    float roomWaitTime = 0;                                  // seconds for others to come, as the master
    bool loadsAtOnce = false;                                // as the master
    std::set<std::string> badRooms;                          // whose masters don't begin, or don't wait
    std::optional<std::vector<online::RoomState>> roomList;  // as asked for last
    Players players;
    std::set<int> sendScorePlayers;             // whose points have changed in this frame
    std::vector<std::string> playerNamesCache;  // of bots that have not been met yet
    int ownNumber = 0;                          // this player's number; kept when the connection is lost after the end
    int step = -1;                              // of the start, by its place in steps
    bool isNextAsked = false;                   // by this player, as the master
    double movedAt = 0;                         // when somebody got further, on the service's clock
    double readyAt = 0, startsAt = 0;           // this player, and the match
    std::map<int, float> waitedFor;             // seconds that this player, as the master, has waited for each
    float avgTrophies = 0;
    bool hasSomebodyLeft = false;  // since the start began: the one reason to begin it anew
    bool isMapUnderWay = false;
    bool isScoreSettled = false;  // and the others have been told
    Run search;
    Ref<Popup> loadingPopup;  // while he waits for others
    DESCRIBED(PvPMultiplayerClient)
};
ENUM_NAMES(PvPMultiplayerClient::MultiplayerStatus, Idle, Searching, WaitingForPlayersToConnect, LoadingMap,
           SpawnPlayers, WaitForStart)

}
