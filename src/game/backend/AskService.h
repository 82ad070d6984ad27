// How operations of the service begin: at once refused, with the reason, when it can't be asked.
//
//     Answer<TimeOutcome> PlayFabAuthentication::GetTime() { return AskService(&AskTime); }
#pragma once

#include "game/backend/PlayFabHelper.h"
#include "game/foundation/CoroutineManager.h"

namespace game {

template<class Result> Answer<Result> Refuse(ErrorType error) {
    Answer<Result> answer;
    Result refusal;
    refusal.error = error;
    answer.Give(std::move(refusal));
    return answer;
}

// As CoroutineManager::Begin, for who is logged in.
template<class Result, class... Arguments>
Answer<Result> AskService(Sequence (*work)(Answer<Result>, Arguments...), const Arguments&... arguments) {
    const ErrorType problem = PlayFabHelper::CheckAccess();
    return problem == ErrorType::None ? CoroutineManager::Begin(work, arguments...) : Refuse<Result>(problem);
}

}
