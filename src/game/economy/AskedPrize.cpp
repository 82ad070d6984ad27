#include "game/economy/AskedPrize.h"

#include "engine/core/Saved.h"
#include "engine/core/Settings.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/player/PlayerPrefsController.h"

namespace game {

namespace {

struct PrizeNote {
    RewardTexts prize;
    DESCRIBED(PrizeNote)
};
DESCRIBE(PrizeNote) { FIELDS(prize); }

std::string Key(const std::string& name) {  // of this account
    return "PrizeAsked_" + name + "_" + global<PlayFabAuthentication>().playFabId;
}

}

void AskedPrize::Note(const std::string& name, const RewardTexts& prize) {
    global<Settings>().SetText(Key(name), Save(PrizeNote{prize}));
    global<Settings>().Finish();  // before the server marks it as given out
}

Outcome AskedPrize::Settle(const std::string& name, Outcome answer) {
    const bool isGivenOut = answer.error == ErrorType::NoRewardToCollect;
    if (isGivenOut && global<Settings>().Has(Key(name))) answer = {};
    if (answer.IsGood()) Credit(name);
    return answer;
}

// The prize, and the note of it, change in one save.
void AskedPrize::Credit(const std::string& name) {
    auto& settings = global<Settings>();
    const std::string key = Key(name);
    if (!settings.Has(key)) return;
    PrizeNote note;
    Restore(note, settings.GetText(key));
    settings.Remove(key);
    for (const RewardedItem& reward : GetRewardsFromDict(note.prize)) reward.ClaimReward();
    PlayerPrefsController::QuickSavePrefs();
}

}
