// Who plays, and how well.
#include "engine/core/Describe.h"
#include "engine/core/Random.h"
#include "game/foundation/GlobalHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/Popup.h"
#include "game/ui/StringLabelTMP.h"

#include <cstdio>

namespace game {

// Reads the preferences anew whenever it is enabled. The labels are used unchecked in Refresh, so
// all of them must be set before the popup is enabled.
class PlayerProfilePopup : public Popup {
public:
    void Refresh() {
        const PrefsContainer& prefs = PlayerData::Prefs();
        const std::string& nick = prefs.leaderboardNick;
        // A player without a nick gets a number from 1 to 10000. It isn't stored, so it may differ
        // at the next opening.
        playerNameTMP->RefreshText(nick.empty() ? "Hunter " + std::to_string(RandomWhole(1, 10000)) : nick);
        playerLevelTMP->RefreshWithParams("other_level", {prefs.rank});
        char accuracy[16];
        // The accuracy is a part of 1: 0.4567 shows as 45.67%. The size given keeps a longer text
        // from running over the buffer.
        std::snprintf(accuracy, sizeof accuracy, "%.2f%%", PlayerData::GetAccuracy() * 100.0f);
        shootAccuracyTMP->RefreshText(accuracy);
        timePlayedTMP->RefreshText(GlobalHelper::ShortFormatTime(prefs.timeSpentInGame));
        // Pairs each label with its count, so that one loop gives them the same format.
        const std::pair<Ref<StringLabelTMP>, int> counts[] = {
            {totalDinoKilledTMP, prefs.totalDinoKilled}, {totalZombieKilledTMP, prefs.totalZombieKilled},
            {brainshotsTMP, prefs.brainShotsCount},      {headshotsTMP, prefs.headShotsCount},
            {heartshotsTMP, prefs.heartShotsCount},      {lungshotsTMP, prefs.lungShotsCount}};
        for (const auto& [label, count] : counts) label->RefreshText(GlobalHelper::ToStringCurrency(count));
    }

protected:
    void Enabled() override {
        // The base class registers the popup for the Escape key.
        Popup::Enabled();
        Refresh();
    }

private:
    Ref<StringLabelTMP> playerNameTMP, playerLevelTMP, totalDinoKilledTMP, totalZombieKilledTMP, shootAccuracyTMP,
        brainshotsTMP, headshotsTMP, heartshotsTMP, lungshotsTMP, timePlayedTMP;
    DESCRIBED(PlayerProfilePopup)
};
DESCRIBE(PlayerProfilePopup, Popup) {
    FIELDS(playerNameTMP, playerLevelTMP, totalDinoKilledTMP, totalZombieKilledTMP, shootAccuracyTMP, brainshotsTMP,
           headshotsTMP, heartshotsTMP, lungshotsTMP, timePlayedTMP);
}

}
