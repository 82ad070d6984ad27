// The badges of an extermination, and the badge levels that they complete, each with its rewards.
#include "game/audiovisual/SoundManager.h"
#include "game/character/CharacterStats.h"
#include "game/content/ExterminationLocalRewards.h"
#include "game/content/GameDataHolder.h"
#include "game/content/RewardedItem.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/ClaimReward.h"
#include "game/economy/RewardLook.h"
#include "game/enemies/MissionProgressController.h"
#include "game/foundation/Constants.h"
#include "game/level/GameMissionData.h"
#include "game/level/Level.h"
#include "game/menu/TopBar.h"
#include "game/modes/RankedScores.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/result/PostGameWindow.h"
#include "game/result/RankedRewards.h"
#include "game/services/ModeAnalytics.h"
#include "game/ui/PopupManager.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"

namespace game {

// Counts an extermination's badges into the leaderboard twice: Credit does it for real, at once,
// and ShowCounted replays it for the eye from the copy in `before`. PrepareItems has to run first,
// as it takes that copy and the total. ClaimCounted then opens a popup for each level the replay
// has completed, though its rewards have long been credited.
class PostGameExterminationRewards : public RankedRewards {
public:
    void PrepareItems(PostGameWindow& window) override {
        const MissionProgressController& progress = *Level::Current()->progress;
        window.AddItem(Resource<Sprite>("icons/shoot"), "mode_extermination_kills",
                       progress.GetShotBonus(HitBoxType::BodyShot));
        AddOrgans(window);
        const CharacterStats* character = CharacterStats::InPlay();
        if (character && character->perkStats.exterminationBadgesBonus > 0)
            window.AddItem(Resource<Sprite>("icons/perk"), "bonus_badges", progress.GetExterminationBadgesBonus());
        // The total comes from the mission's progress and not from the rows, so a row added above
        // does not change what is credited.
        totalCollected = progress.GetExterminationTotal();
        // A copy taken before Credit adds the badges; the replay would otherwise start from its
        // own result.
        before = PlayerData::Prefs().exterminationLeaderboard;
        ShowCounted(0);
    }

    // Without animation, as the result is saved before it is shown. The real leaderboard names the
    // levels that the badges complete, and each level found in the table pays its rewards here. A
    // total of 0 still sends its points but reports no change of the board.
    void Credit() override {
        const GameMissionData& mission = *Level::Mission();
        ModeAnalytics::SendPoints(mission.type, totalCollected, 0);
        ClaimWithoutAnim({RewardType::Item, mission.rewardID, totalCollected});
        if (totalCollected > 0) RankedScores::Changed(GetBoard());
        for (const int level : PlayerData::Prefs().exterminationLeaderboard.AddBadges(totalCollected))
            if (const auto* rewards = FindLevel(level))
                for (const RewardedItem& reward : RewardsOf(*rewards)) ClaimWithoutAnim(reward);
    }

    EmptyRows GetEmptyRows() const override { return EmptyRows::Go; }

    // The bar runs through every level that these badges complete, a second for each.
    bool CountsBesideRows() const override { return true; }
    float GetCountTime(float) const override {
        // Adds the badges to a throwaway copy to learn how many levels they complete. Two levels
        // take 3 seconds: one each, and one for the badges left over.
        return float(ExterminationLeaderboardData(before).AddBadges(totalCollected).size() + 1);
    }
    // Builds the state for a share from 0 to 1 afresh from `before`, so it may be called
    // repeatedly with the same share. Say 4 of 10 badges are there, 16 are added and the next
    // level needs 20. The count takes 2 s, and a share of 0.75 means 1.5 s: the first second uses
    // 6 badges and completes the level, the other half shows 5 of the 10 left.
    void ShowCounted(float share) override {
        ExterminationLeaderboardData shown = before;
        completed.clear();
        float seconds = share * GetCountTime(0);
        int left = totalCollected, missing = shown.GetNextLevelBadges() - shown.levelBadges;
        // Nothing missing means that there is no further level to fill, which also ends the loop.
        const auto isFilled = [&] { return missing > 0 && missing <= left; };
        for (; seconds >= 1 && isFilled(); --seconds) {
            // Adding exactly what is missing completes the level, and its number comes back in the
            // list.
            completed.push_back(shown.AddBadges(missing).front());
            left -= missing;
            missing = shown.GetNextLevelBadges();
        }
        // A level that fills is heading for its badges since the week's start: it stands full for a moment.
        const int end = isFilled() ? shown.totalBadgesForNextLevel : shown.levelBadges + left;
        const float badges = std::lerp(float(shown.levelBadges), float(end), std::min(seconds, 1.f));
        // Cut at the level's need, because the target may lie far above it. From 4 towards 30 with
        // a need of 10, the bar is full after about 0.23 s and waits out the second.
        ShowLevel(shown.currentLevel, std::min(badges, float(shown.badgesForNextLevel)));
        lastShare = share;
    }

    // Each level stands full until it has handed over what it has brought; then the bar goes on.
    Sequence ClaimCounted() override {
        // `claimed` outlives the call, so a later one goes on with the levels added since. An
        // index is used because ShowCounted, at the end of each round, clears and refills the
        // list.
        while (claimed < completed.size()) {
            const int level = completed[claimed++];
            ShowLevel(level, float(FindLevel(level)->badgeRequirement));
            const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::RewardPopup);
            popup->Owner().FindChild("Window/Sign/Level/Number")->Get<StringLabelTMP>()->RefreshText(level);
            ColourRays(*popup->Owner().FindChild("Rays"), NamedColour("accent"));
            const std::vector<RewardedItem> rewards = RewardsOf(*FindLevel(level));
            popup->SetButtonDatas({{.labelId = "button_claim"}}).Finish();
            SoundManager::Play("LevelRise");
            popup->Start(DealTiles(popup->Owner().FindChild("Window/Rewards"), rewards, ColoursOf(*FindLevel(level))));
            // Ends also when the popup is already gone, or the sequence would wait forever.
            co_await Until([popup] { return !popup || popup->WillClose(); });
            const auto bar = TopBar::Instance();
            for (const RewardedItem& reward : rewards) {
                // Only the bar's figures move here. Claiming the reward again would pay it twice,
                // as Credit has done so already.
                if (bar && reward.rewardId == Constants::GOLD_ID) bar->FirstCurrencyChangedBy(reward.amount);
                if (bar && reward.rewardId == Constants::DIAMOND_ID) bar->HardChangedBy(reward.amount);
            }
            // Puts the bar back where the count had stopped, since ShowLevel has drawn the
            // completed level over it.
            ShowCounted(lastShare);
        }
    }

private:
    std::string GetBoard() const override { return ExterminationLeaderboard::EXTERMINATION_LEADERBOARD; }
    std::string GetName() const override { return "extermination"; }

    void ShowLevel(int id, float badges) {
        const ExterminationLocalRewards* level = FindLevel(id);
        // Beyond the last level there is no entry: the bar is full, the progress text empty and a
        // closing text replaces the rewards.
        levelBar->SetFill(level ? badges / float(level->badgeRequirement) : 1);
        progressTMP->SetText(level ? ToProgress(RoundToInt(badges), level->badgeRequirement) : "");
        StringData text = level ? StringData() : StringManager::GetData("dailyMissionCompleted");
        for (const RewardedItem& reward : level ? RewardsOf(*level) : std::vector<RewardedItem>())
            text.text += WithIcon(ToStringCurrency(reward.amount), reward.rewardId) + "  ";
        rewardTMP->RefreshText(text);
    }

    static const ExterminationLocalRewards* FindLevel(int level) {
        return global<GameDataHolder>().exterminationModeRewards.Find(level);
    }
    static std::vector<RewardedItem> RewardsOf(const ExterminationLocalRewards& level) {
        std::vector<RewardedItem> rewards{{RewardType::Item, level.reward1Id, level.reward1Amount},
                                          {RewardType::Item, level.reward2Id, level.reward2Amount},
                                          {RewardType::Item, level.reward3Id, level.reward3Amount}};
        // Unused reward slots have an amount of 0 and get no tile, no text and no claim.
        std::erase_if(rewards, [](const RewardedItem& reward) { return reward.amount <= 0; });
        return rewards;
    }
    // Must drop the same slots in the same order as RewardsOf, as tiles and colours are handed
    // over as two parallel lists. Amounts of 50, 0 and 10 give two rewards and two colours, both
    // gold.
    static std::vector<Colour> ColoursOf(const ExterminationLocalRewards& level) {  // the second one's differs
        std::vector<Colour> colours;
        if (level.reward1Amount > 0) colours.push_back(NamedColour("gold"));
        if (level.reward2Amount > 0) colours.push_back(NamedColour("diamond"));
        if (level.reward3Amount > 0) colours.push_back(NamedColour("gold"));
        return colours;
    }

    Ref<Image> levelBar;
    Ref<Label> progressTMP;
    Ref<StringLabelTMP> rewardTMP;
    ExterminationLeaderboardData before;
    // Where the replay stands, for ClaimCounted to return to.
    float lastShare = 0;
    std::vector<int> completed;  // levels that the bar has run through
    std::size_t claimed = 0;     // of them
    DESCRIBED(PostGameExterminationRewards)
};
DESCRIBE(PostGameExterminationRewards, RankedRewards) { FIELDS(levelBar, progressTMP, rewardTMP); }

}
