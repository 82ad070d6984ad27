// The gate through which every script on the server is called. It signs the calls, keeps them apart, and makes one of
// the server's many answers an Outcome:
//
//     const ScriptOutcome check = co_await PlayFabHelper::ExecuteCloudScript("CheckSessionTicket");
#pragma once

#include "game/backend/ErrorType.h"

namespace game {

using namespace engine;

enum class ScriptType {
    PlayFabAuthentication = 0,
    PlayFabLeaderboards = 1,
    RegionHelper = 2,
    Helper = 3,
    ArchiveFileManager = 4,
    PlayerPrefsData = 5,
    PlayerPrefsManager = 6,
    PlayFabFriends = 7,
    PlayFabTournament = 8,
    PlayFabGuild_1 = 10,
    PlayFabGuild_2 = 11,
    PlayFabGuild_3 = 12,
    PlayFabMultiplayer_v1 = 13,
    PlayFabChat = 14,
    PlayfabPrizeLeaderboard = 15,
    PlayFabLeagueLeaderboard = 16,
    None = 17
};
ENUM_NAMES(ScriptType, PlayFabAuthentication, PlayFabLeaderboards, RegionHelper, Helper, ArchiveFileManager,
           PlayerPrefsData, PlayerPrefsManager, PlayFabFriends, PlayFabTournament, PlayFabGuild_1, PlayFabGuild_2,
           PlayFabGuild_3, PlayFabMultiplayer_v1, PlayFabChat, PlayfabPrizeLeaderboard, PlayFabLeagueLeaderboard, None)

struct ScriptOutcome : Outcome {
    Value value = {};  // what the script gave back
};

std::string Reason(const Outcome& failed);  // its number and message

struct PlayFabHelper {
    static constexpr const char* prefixPlayerPref = "PF_";
    static constexpr const char* versionsKey = "cloudScriptVersions4";  // in the title's data
    static constexpr double minInterval = 20;                           // seconds between two calls of one script
    static constexpr int maxExceededCount = 3;
    static constexpr double MaxRequestTime = 180;  // the longest wait between two attempts

    static Answer<ScriptOutcome> ExecuteCloudScript(const std::string& name,
                                                    Value parameters = Value::OfKind(Value::Named),
                                                    ScriptType type = ScriptType::PlayFabAuthentication);
    static Answer<ScriptOutcome> CheckSessionTicket() { return ExecuteCloudScript("CheckSessionTicket"); }
    static ErrorType CheckService();                    // None when the service can be asked
    static ErrorType CheckAccess();                     // the same, by who is logged in
    static void ReadVersions(const std::string& json);  // of the scripts, from the title's data
    static Answer<Outcome> GetCloudScriptVersions();    // anew, without a login
    static Outcome Explain(const online::ScriptResult& reply);
    static void Note(const std::string& text, ScriptType type = ScriptType::Helper);  // in the log, if it is wanted
    static void NoteEnd(const std::string& step, const Outcome& outcome, ScriptType type, const std::string& more = "");

    struct CloudScriptCallData {
        int exceededCount = 0;
        double lastCall = 0;
        bool eventSent = false;
    };
    Dictionary<std::string, CloudScriptCallData> cloudScriptCallData;  // by the script's name, and the board or match
    Dictionary<ScriptType, int> cloudScriptVersions;
    Dictionary<ScriptType, bool> servisAvailable;  // one without an entry is available
    bool sendEnable = true;
    // The log tells how each call ended, and what the script itself has logged; no secret either way.
    bool logEnable = false, serverLogEnable = false;
    Event<> WrongSessionTicket, InvalidToken;
};

}
