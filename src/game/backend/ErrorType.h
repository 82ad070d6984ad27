// Why a call to the backend failed. The numbers are shown to players and told to the analytics.
#pragma once

#include "engine/core/Type.h"
#include "online/backend/Backend.h"

namespace game {

enum class ErrorType {
    PlayFab = 0,  // the service's own reason
    InternetNotReachable = 1,
    PluginNotInitialized = 2,
    UserNotLoggedIn = 3,
    WrongLeaderboardID = 4,
    ValueNotHigher = 5,
    AmountExceededMaximum = 6,
    InvalidParams = 7,
    NameNotAvailable = 8,
    EmailAddressNotAvailable = 9,
    InvalidEmailAddress = 10,
    InvalidPassword = 11,
    InvalidEmailOrPassword = 12,
    AccountNotFound = 13,
    PreviousIterationDoesntExist = 14,
    ServerScript = 15,
    CantBeDefined = 16,
    IterationNotFound = 17,
    PhpScript = 18,
    LeaderboardNotResettable = 19,
    TimeDifferenceNotSet = 20,
    UserNotInLeaderboard = 21,
    InvalidSharedGroupId = 22,
    AccountAlreadyLinked = 23,
    NoAccountSaved = 24,
    WrongSessionTicket = 25,  // the account was logged in elsewhere since
    RequestRateLimitExceeded = 26,
    LogOut = 27,
    TournamentConfiguration = 28,
    PlayerAlreadyInTournament = 29,
    TournamentNotOpened = 30,
    PlayerFinishTournament = 31,
    PlayerNotInTournament = 32,
    TournamentNotExist = 33,
    TournamentJoinClosed = 34,
    GuildNameOwned = 35,
    PlayerAlreadyInGuild = 36,
    InvalidGuildConfiguration = 37,
    GuildNotExist = 38,
    GuildMaxMemberCount = 39,
    PlayerNotInGuild = 40,
    PlayerNotLeader = 41,
    PlayerNotRequested = 42,
    LeaderCantLeave = 43,
    GuildDisabled = 44,
    InvalidMultiplayerConfiguration = 45,
    WrongUserId = 46,
    UserDoesntFinishTournament = 47,
    PlayersAlreadySaved = 48,
    PlayerBanned = 49,
    CreateChatDisabled = 50,
    ChatNameOwned = 51,
    ToLongMessage = 52,
    ChatNotExist = 53,
    ReceiptAlreadyUsed = 54,
    InvalidToken = 55,
    UpdateLimitExceeded = 56,
    RewardToCollect = 57,
    NoRewardToCollect = 58,
    ScoreExceededMaximum = 59,
    Other = 60,
    None = 61,  // no failure
    ServiceNotAvailable = 62,
    NotSaved = 63  // the disk refuses what must stand there before the service is asked
};

// How a call ended. What else it brought stands in records that derive from this one.
struct Outcome {
    ErrorType error = ErrorType::None;
    std::string message = "";
    online::PlayFabErrorCode serviceError = online::PlayFabErrorCode::None;

    bool IsGood() const { return error == ErrorType::None; }
    bool IsPlayedElsewhere() const {
        return error == ErrorType::WrongSessionTicket || serviceError == online::PlayFabErrorCode::InvalidSessionTicket;
    }
    int Code() const { return error == ErrorType::PlayFab ? int(serviceError) : int(error); }  // to be shown
    template<class T> static Outcome Of(const online::Reply<T>& reply) {
        return reply.IsGood() ? Outcome() : Outcome{ErrorType::PlayFab, reply.message, reply.error};
    }
};

}
