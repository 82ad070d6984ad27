// The red mark on a button behind which something waits for the player: how much of it.
#include "engine/core/Describe.h"
#include "game/armory/WeaponDeals.h"
#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/content/AchievementData.h"
#include "game/content/DailyMissionData.h"
#include "game/content/GameDataHolder.h"
#include "game/economy/DailyManager.h"
#include "game/economy/FreeboxController.h"
#include "game/foundation/Constants.h"
#include "game/menu/MenuControl.h"
#include "game/pages/map/StagePane.h"
#include "game/pages/shop/LootboxWindow.h"
#include "game/player/EquippedGun.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/Lesson.h"
#include "game/player/Period.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerGoals.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerWeapons.h"
#include "game/player/PrefsContainer.h"
#include "game/player/ShopTimers.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/player/WeaponStats.h"
#include "game/pvp/PvPLeague.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

// Each value needs its case in Count and its place in the names below; one without a case falls
// through to the zero at the end of Count, and its mark stays hidden.
enum class Waiting {
    Bounties,
    DailyMissions,
    DailyRewards,
    Crates,
    MapUnlocked,
    EarlierHunts,
    RifleLevel,
    Camp,
    Map,
    Items
};
ENUM_NAMES(Waiting, Bounties, DailyMissions, DailyRewards, Crates, MapUnlocked, EarlierHunts, RifleLevel, Camp, Map,
           Items)

class Notifier : public Component {
protected:
    // The mark does not count every frame: it counts anew when one of these events is raised,
    // whichever kind it stands for. A new kind whose number depends on something else needs its
    // event added here, or the mark stays as it was until it is next enabled.
    void Created() override {
        global<PlayerGoals::Events>().onGoalsChanged.Add(this, &Notifier::Refresh);
        global<PeriodEvents>().onNewDay.Add(this, &Notifier::Refresh);
        global<PlayerPrefsController::Events>().prefsChanged.Add(this, &Notifier::Refresh);
        global<PopupManager::Events>().OnPopupChanged.Add(this, &Notifier::Refresh);
        global<ShopTimerEvents>().freeBoxEnded.Add(this, &Notifier::Refresh);
        PlayerItems::Changed(BlueprintsOf(WeaponType::SniperRifle)).Add(this, &Notifier::Refresh);
        // Refresh takes no arguments, so the events that carry some go through a small function
        // that drops them.
        global<PlayerWeapons::Events>().onWeaponLevelImported.Add(this, [this](WeaponType, int) { Refresh(); });
        global<LootboxWindow::Events>().onClosed.Add(this, &Notifier::Refresh);
        // The count for Camp depends on the pane that is shown, so a change of pane alone can turn
        // its mark on or off.
        global<MenuControl::Events>().PaneShownEvent.Add(this, [this](PaneType) { Refresh(); });
        global<PvPLeague>().onLeaderboardUpdated.Add(this, [this](bool) { Refresh(); });
        global<StagePane::Events>().onMapShown.Add(this, &Notifier::Refresh);
        global<Lesson::Events>().changed.Add(this, &Notifier::Refresh);
    }
    void Enabled() override { Refresh(); }

private:
    // Zero hides the mark and leaves the old text in the hidden number; the text is written again
    // as soon as something waits.
    void Refresh() {
        const int count = Count(waiting);
        notificationHolder->SetActive(count > 0);
        if (number && count > 0) number->RefreshText(std::to_string(count));
    }

    // Gives how many things wait, where a yes counts as 1. It keeps nothing between calls, so it
    // can be asked at any time, and the kinds that sum up others simply call it again.
    static int Count(Waiting what) {
        const GameDataHolder& content = global<GameDataHolder>();
        int count = 0;
        switch (what) {
        case Waiting::Bounties:
            for (const auto& [key, bounty] : content.achievements) count += PlayerGoals::IsReadyToClaim(key);
            return count;
        case Waiting::DailyMissions:
            for (const auto& [id, mission] : content.dailyMissions) count += PlayerGoals::IsDailyMissionReady(id);
            return count;
        case Waiting::DailyRewards: return DailyManager::CanCollectDaily();
        case Waiting::Crates:
            // Adds up the crates and not their kinds: stacks of 3 and 1 give 4, and the free box
            // comes on top.
            for (const auto& crate : PlayerData::Prefs().itemsBackPack.lootboxes) count += crate.amount;
            return count + FreeboxController::IsAvailable();
        // Joined by "or" and not added, so a new map that the lesson points at as well still
        // counts as 1.
        case Waiting::MapUnlocked: return StagePane::IsNewMapOpen() || global<Lesson>().pointsAtMap;
        case Waiting::EarlierHunts: return StagePane::CountEarlierHunts();
        case Waiting::RifleLevel: return CanLevelUp();
        case Waiting::Camp:  // of the map's way back: hunts lead from map to map, past these
            // The instance is asked for first because there may be no menu yet. On any pane but
            // the stage this mark stays away.
            if (!MenuControl::Instance() || MenuControl::Instance()->GetCurrentPaneType() != PaneType::Stage) return 0;
            return Count(Waiting::Bounties) + Count(Waiting::DailyRewards) + Count(Waiting::Crates);
        case Waiting::Map: return Count(Waiting::DailyMissions) + CountPrizes();
        case Waiting::Items:  // for hunts, of which he has none left
            // Counts the kinds that have run out and not the pieces: with 0, 3 and 0 of them in
            // store the mark says 2, and it can never say more than 3.
            for (const int item :
                 {Constants::RECHARGER_ITEM_ID, Constants::CRYSTAL_BULLET_ITEM_ID, Constants::TIME_WARP_ITEM_ID})
                count += PlayerItems::Get(item) < 1;
            return count;
        }
        // Reached only by a value that has no case above.
        return 0;
    }

    // Of the boards, as far as they have been heard of.
    static int CountPrizes() {
        // Null means that there is no prize from this board, and adds nothing.
        const auto* const ofWeek =
            PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(ExterminationLeaderboard::EXTERMINATION_LEADERBOARD);
        // The brackets are needed: a plus binds tighter than a comparison, so without them the sum
        // would be compared with null.
        return SurvivalLeaderboard::IsRewardToClaim() + (ofWeek != nullptr) + PvPLeague::IsRewardToClaim();
    }

    // The rifle in his hands, with the blueprints that he has.
    static bool CanLevelUp() {
        // The gun is tested before its type and number are read, so empty hands count as nothing
        // to level up.
        const auto gun = EquippedGun::Get();
        return gun && WeaponDeals::NextLevel(gun->type, gun->gunID).CanBePaid();
    }

    // Left unset, this is Bounties, the first of the values.
    Waiting waiting = {};
    Ref<Object> notificationHolder;
    Ref<StringLabelTMP> number;  // a mark may go without
    DESCRIBED(Notifier)
};
DESCRIBE(Notifier, Component) { FIELDS(waiting, notificationHolder, number); }

}
