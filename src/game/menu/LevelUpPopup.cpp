// The player has reached a new level: energy is full again, and the level's reward is credited as soon as it shows.
#include "engine/core/Describe.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/GameDataHolder.h"
#include "game/economy/LevelUpPrize.h"
#include "game/level/TemporaryData.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/Popup.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

class LevelUpPopup : public Popup {
protected:
    void Created() override {
        const int level = PlayerData::Prefs().rank;
        ExperienceHelper::LevelUp();
        PlayerData::RefreshEnergy();
        global<TemporaryData>().levelUp = true;
        SoundManager::Play("LevelUp");
        SetHeader("level_up", {level + 1});
        const LevelUpPrize* prize = global<GameDataHolder>().levelUpPrizes.Find(level);
        if (!prize) return;
        prize->normalReward.ClaimReward();
        reward->RefreshText(prize->normalReward.GetText());
    }

private:
    Ref<StringLabelTMP> reward;
    DESCRIBED(LevelUpPopup)
};
DESCRIBE(LevelUpPopup, Popup) { FIELDS(reward); }

}
