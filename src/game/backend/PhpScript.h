// A web page beside the service: it keeps the boards of times past. It gets a form, and its answer is a small document:
//
//     const PhpResult answer = co_await PhpScript::Run(PhpActionType::LeaderboardData, "survival_tier1_1d", "7");
//     if (answer.resultType == PhpResultType::Success) Show(PhpScript::ReadBoard(answer.data));
//
// The setting `BackendWebScript` holds its address.
#pragma once

#include "engine/core/Date.h"
#include "engine/core/Sequence.h"
#include "engine/core/Type.h"

namespace game {

using namespace engine;

enum class PhpActionType { ArchiveLeaderboards, ArchiveLeaderboardsWebGl, LeaderboardData };
enum class PhpResultType { Success, SecretKeyNotFound, GetContentFail, InternalError, Playfab, ConnectionFailed };

struct PhpResult {
    PhpResultType resultType = PhpResultType::ConnectionFailed;
    std::string data = "";
};

struct UserLeaderboardData {
    std::string playFabId, displayName;
    double value = 0;
    int position = 0;
    std::string region;
    DESCRIBED(UserLeaderboardData)
};

struct PlayerStatisticVersion {  // when a board began anew
    std::string StatisticName;
    int Version = 0;
    Date ActivationTime, ScheduledActivationTime, ScheduledDeactivationTime, DeactivationTime;
    DESCRIBED(PlayerStatisticVersion)
};

struct PhpScript {
    static Answer<PhpResult> Run(PhpActionType type, const std::string& arg1, const std::string& arg2);

    // What such a document lists; nothing for a faulty one.
    static std::vector<UserLeaderboardData> ReadBoard(const std::string& json);  // the highest value first
    static std::vector<PlayerStatisticVersion> ReadVersions(const std::string& json);
};

}
