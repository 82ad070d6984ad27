/*
 * Keeps a note in the settings for each prize that is asked of a server, so that a request can be
 * repeated with the same id. Note must come before the request, and Settle takes the answer.
 * Settle alone removes the note, and as long as it stays, a later Note gives back the same id.
 */
#include "game/economy/AskedPrize.h"

#include "engine/core/Saved.h"
#include "engine/core/Settings.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/economy/ClaimReward.h"
#include "game/player/PlayerPrefsController.h"
#include "online/backend/TOTPSigner.h"

namespace game {

namespace {

struct PrizeNote {
    std::string id;
    RewardTexts prize;
    DESCRIBED(PrizeNote)
};
DESCRIBE(PrizeNote) { FIELDS(id, prize); }

// The account's id is part of the key, so a second account on the same device has notes of its
// own.
std::string Key(const std::string& name) {  // of this account
    return "PrizeAsked_" + name + "_" + global<PlayFabAuthentication>().playFabId;
}

PrizeNote Read(const std::string& name) { return RestoredOrNew<PrizeNote>(global<Settings>().GetText(Key(name))); }

}

std::string AskedPrize::NewId() { return online::SecureText(16, "0123456789ABCDEF"); }

std::string AskedPrize::Note(const std::string& name, const RewardTexts& prize) {
    PrizeNote note = Read(name);
    if (note.id.empty()) {
        note = {NewId(), prize};
        global<Settings>().SetText(Key(name), Save(note));
    }
    global<Settings>().Finish();  // before the server marks it as given out
    return global<Settings>().CanBeKept() ? note.id : "";
}

bool AskedPrize::IsNoted(const std::string& name) { return global<Settings>().Has(Key(name)); }

// The prize, and the note of it, change in one save.
Outcome AskedPrize::Settle(const std::string& name, Outcome answer, const RewardTexts& given) {
    // After any other error the note stays, because the prize may still be due. NoRewardToCollect
    // ends the matter: the note goes, and nothing is given.
    if (!answer.IsGood() && answer.error != ErrorType::NoRewardToCollect) return answer;
    // Has to be read before the key is removed, or the noted prize would be lost when the server
    // names none.
    const RewardTexts prize = Read(name).prize;
    global<Settings>().Remove(Key(name));
    if (answer.IsGood())
        for (const RewardedItem& reward : GetRewardsFromDict(given.IsEmpty() ? prize : given)) ClaimReward(reward);
    PlayerPrefsController::QuickSavePrefs();
    return answer;
}

}
