// The map's windows: hunts of the story, bosses and wanted animals, and the daily hunt.
#include "game/armory/GunStage.h"
#include "game/content/Enemy.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/enemies/BossLook.h"
#include "game/level/DailyHunt.h"
#include "game/level/GameMissionData.h"
#include "game/pages/map/GameModeStatsWindow.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/EnemyTypeIcon.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/TimerUpdater.h"

#include "engine/canvas/Layout.h"

namespace game {

// The window for hunts whose mission may be missing. It lets the base refresh first and then hides
// or shows the parts to suit, so a mission that is there again brings them back.
class MissionStatsWindow : public GameModeStatsWindow {
    void Refresh() override {
        GameModeStatsWindow::Refresh();
        const bool isThere = currentMission != nullptr;  // else the map is closed: only the greyed button is left
        for (const char* part : {"Header", "Body", "Weapon"}) SetShown(part, isThere);
        const auto column = Owner().Get<Line>();
        // Without the header the button is alone, and gets as much room above as below. With it
        // the column starts at the very top.
        column->top = isThere ? 0 : column->bottom;
        // Only hidden here, never shown: with a mission the cost stays as the base's refresh left
        // it.
        if (!isThere) SetShown("Hunt/Content/Cost", false);
    }
    // Uses currentMission without a check, so there has to be one when it is called.
    void ShowFacts() override {
        SetReward(ToStringCurrency(currentMission->RewardAmountSuccess()), currentMission->rewardID);
        SetExp();
        SetEnergy();
        SetEnemyIcon();
        SetRequirements();
        ShowPortrait();
    }

    void ShowPortrait() {  // of a boss
        const Enemy* target = global<GameDataHolder>().enemies.Find(currentMission->GetMainTargetEnemyID());
        // Stays null when the target isn't in the table or the mission is no boss's. The one test
        // below covers these cases and a head without a picture, and it also makes sure that
        // target can be used after it.
        const Resource<Sprite> head = target && currentMission->IsBoss() ? BossLook::TakeHead(target->id) : nullptr;
        SetShown("Body/Portrait", bool(head));
        if (!head) return;
        Part<Image>("Body/Portrait/Head")->SetSprite(head);
        SetText("Body/Portrait/Name", target->GetName());
        SetText("Body/Portrait/Size", target->GetInformations());
        Part<StringLabelTMP>("Body/Portrait/Name")->SetColor(EnemyTypeIcon::ColourOf(target->type));
    }
    DESCRIBED(MissionStatsWindow)
};
DESCRIBE(MissionStatsWindow, GameModeStatsWindow) {}

// Shows one of two faces: the hunt with its lent rifle, or, once it is done, the time until the
// next. Both hang on the flag in the prefs, which is read anew each time.
class DailyHuntStatsWindow : public GameModeStatsWindow {
    static bool IsDone() { return PlayerData::Prefs().dailyHuntCompleted; }
    // Only whether it is done counts here, not the player's own rifle.
    bool CanPlay() const override { return !IsDone(); }  // with the rifle that is lent for it

    void ShowFacts() override {
        SetReward(ToStringCurrency(currentMission->RewardAmountSuccess()), currentMission->rewardID);
        SetExp();
        SetEnergy(true);
        SetEnemyIcon();
        // The pictures and texts are touched only when the table has the lent rifle.
        if (const Gun* gun = GameDataHolder::GetGun(WeaponType::SniperRifle, currentMission->dailyGunID)) {
            SetText("Body/Loan/Name", gun->GetGunName());
            SetText("Body/Loan/Tier", gun->GetWeaponTierName());
            Part<Image>("Body/Loan/Picture")->SetSprite(GunStage::TakePicture(gun->gunID));
        }
        SetShown("Body", !IsDone());
        SetShown("Done", IsDone());
        const Ref<TimerUpdater> timer = Part<TimerUpdater>("Done/Time");
        // Stopped while the hunt is open, so that no countdown from an earlier showing runs on
        // behind the hidden part.
        IsDone() ? timer->Run(GetDailyHuntUnlockSecondsLeft()) : timer->Stop();  // the new day shows all anew
    }
    DESCRIBED(DailyHuntStatsWindow)
};
DESCRIBE(DailyHuntStatsWindow, GameModeStatsWindow) {}

}
