// Popups of survival's and extermination's boards: what earns points, what the best win, and what waits to be claimed.
#include "game/audiovisual/SoundManager.h"
#include "game/backend/PlayfabPrizeLeaderboard.h"
#include "game/content/GameDataHolder.h"
#include "game/content/RewardedItem.h"
#include "game/content/StringManager.h"
#include "game/content/SurvivalMission.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/RewardLook.h"
#include "game/foundation/Constants.h"
#include "game/menu/MenuControl.h"
#include "game/modes/PrizeLook.h"
#include "game/modes/RankedScores.h"
#include "game/pages/map/StagePane.h"
#include "game/pages/shop/LootboxWindow.h"
#include "game/player/ExterminationLeaderboard.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PrefsContainer.h"
#include "game/player/SurvivalLeaderboard.h"
#include "game/player/TierProgress.h"
#include "game/ui/PopupManager.h"
#include "game/ui/QualityLook.h"
#include "game/ui/RowLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include "engine/canvas/Focus.h"
#include "engine/canvas/Graphics.h"
#include "engine/core/NamedValues.h"

namespace game {

namespace {

void SetText(const Ref<Object>& top, const char* part, const StringData& text) {
    top->FindChild(part)->Get<StringLabelTMP>()->RefreshText(text);
}

// Turns the prize's amounts into one entry for each single crate, so an amount of 2 gives the same
// crate number twice. Keys for which GetLootboxOfItem returns 0 are left out.
std::vector<int> CratesOf(const PlayerPrize& prize) {
    std::vector<int> crates;
    // The amount is held at zero or above before the cast, since a negative number would become a
    // huge count as size_t.
    for (const auto& [key, amount] : prize.prizes)
        if (const int crate = Constants::GetLootboxOfItem(PlayfabPrizeLeaderboard::ParseReward(key)))
            crates.insert(crates.end(), std::size_t(std::max(amount, 0)), crate);
    return crates;
}

}

// Writes the points of the chosen map's survival mission into six rows that already stand in the
// popup. Started only calls Refresh, so a later refresh writes the same rows again and adds none.
class SurvivalInfoPopup : public Popup {
    void Started() override { Refresh(); }
    void Refresh() override {
        const SurvivalMission* mission =
            global<GameDataHolder>().survivalMissions.Find(StagePane::GetCurrentTier().GetSurvivalID());
        // Without a mission for this map the labels keep the texts they came with.
        if (!mission) return;
        // Each entry holds the path of a label below the body, the id of its text, and the points
        // put into that text.
        const std::tuple<const char*, const char*, int> rows[] = {
            {"EachKill/Text", "survival_info_4", mission->pointForKill},
            {"HeadShot/Text", "survival_info_5", mission->pointForHeadshot},
            {"BrainShot/Text", "survival_info_6", mission->pointForBrainshot},
            {"HeartShot/Text", "survival_info_7", mission->pointForHeartshot},
            {"LungShot/Text", "survival_info_8", mission->pointForLungshot},
            {"Streak/Text", "survival_info_9", mission->comboPoints}};
        const Colour accent = NamedColour("accentText");
        for (const auto& [part, text, points] : rows)
            SetText(popupBodyParent, part,
                    StringManager::GetData(text, {StringManager::ColoredText(std::to_string(points), accent)}));
    }
    DESCRIBED(SurvivalInfoPopup)
};
DESCRIBE(SurvivalInfoPopup, Popup) {}

class RankRewardsPopup : public Popup {  // each band of places with its prizes
    void Started() override {
        // One class serves two popup types: SurvivalRewards reads the board of the current map,
        // and any other type reads the extermination board.
        const std::string board = type == PopupType::SurvivalRewards
                                      ? SurvivalLeaderboard::GetLeaderBoardName(StagePane::GetCurrentTierNo())
                                      : ExterminationLeaderboard::EXTERMINATION_LEADERBOARD;
        const auto* bands = PlayfabPrizeLeaderboard::GetPrizes(board);
        popupBodyParent->FindChild("Missing")->SetActive(!bands);  // the service hasn't told them yet
        if (!bands) return;
        const Ref<Object> rows = popupBodyParent->FindChild("Rows");
        int order = 0;
        for (const PrizeData& band : *bands) {
            // The first three bands, orders 0 to 2, get the large row, and from the fourth on the
            // small one is copied.
            const bool isLarge = order < 3;
            const Ref<Object> row =
                Copy(global<Scenes>().FindTemplate(isLarge ? "kit/BandRow" : "kit/SmallBandRow"), rows);
            const bool isOwn = IsOwnBand(board, band);
            row->FindChild("Edge")->SetActive(isOwn);
            row->Get<Image>()->SetColour(RowColour(order, isOwn));
            // The order is raised only here, in the last use of the round. Raised earlier, the
            // row's colour and the band's look would belong to the next place.
            ShowBand(*row, band, order++);
        }
    }
    DESCRIBED(RankRewardsPopup)
};
DESCRIBE(RankRewardsPopup, Popup) {}

class SurvivalRewardsPopup : public Popup {  // yesterday's prizes, a row for each map
    // Null when no prize waits on the board of that map, which is how the rest of the popup tells
    // claimable rows from the others.
    static const PlayerPrize* FindPrize(int tier) {
        return PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(SurvivalLeaderboard::GetLeaderBoardName(tier));
    }
    Ref<Object> FindRow(int tier) const { return Owner().FindChild("Window/Body/Map" + std::to_string(tier)); }

    // Maps count from 1, so 0 leaves none out. With prizes on maps 2 and 4, FindClaim(0) gives the
    // button of 2, FindClaim(2) that of 4, and FindClaim(4) that of 2 again. With no other prize
    // it is null.
    Ref<UIButton> FindClaim(int claimedTier) const {  // of the first prize besides that one
        for (int tier = 1; tier <= Constants::TIERS_COUNT; ++tier)
            if (tier != claimedTier && FindPrize(tier)) return FindRow(tier)->FindChild("Claim")->Get<UIButton>();
        return nullptr;
    }

    void Created() override { firstFocus = FindClaim(0); }

    void Started() override {
        for (int tier = 1; tier <= Constants::TIERS_COUNT; ++tier) {
            const Ref<Object> row = FindRow(tier);
            const PlayerPrize* prize = FindPrize(tier);
            const bool isOpen = PlayerProgress::GetTierProgress(tier).unlocked;
            row->FindChild("Claim")->SetActive(prize);
            row->FindChild("Note")->SetActive(!prize);
            row->FindChild("Lock")->SetActive(!isOpen);
            // Places count from zero, so pos 0 is written as first. An open map without a prize
            // shows a dash, and a locked one shows nothing beside its lock.
            SetText(row, "Place", prize ? ToOrdinal(prize->pos + 1) : isOpen ? "-" : "");
            // Written for rows with a prize too, where the note was hidden just above.
            SetText(row, "Note",
                    isOpen ? StringManager::GetData("survival_not_participated")
                           : StringManager::GetData("survival_unlock_to_play", {tier}));
            // Rows without a prize turn quiet and end here, so their hidden Claim button never
            // gets a listener.
            if (!prize) {
                for (const char* part : {"Place", "Name"})
                    row->FindChild(part)->Get<StringLabelTMP>()->SetColor(NamedColour("quietText"));
                continue;
            }
            SetText(row, "Prizes", WritePrizes(prize->prizes));
            // The listener keeps copies of the map's number and row, because both loop variables
            // are gone by the time the button is pressed.
            row->FindChild("Claim")->Get<UIButton>()->AddListener(
                {this, [this, tier, row] { Start(Claim(tier, row)); }});
        }
    }

    // Both parameters are taken by value, so that they live on in the coroutine while it waits for
    // the service.
    Sequence Claim(int tier, Ref<Object> row) {
        // The row's own button is hidden in the next step, so this map is left out when the next
        // target is looked for.
        global<Focus>().Remember(FindClaim(tier));  // keys go on there
        row->FindChild("Claim")->SetActive(false);
        row->FindChild("Loading")->SetActive(true);
        const Outcome outcome = co_await RankedScores::ClaimPrize(SurvivalLeaderboard::GetLeaderBoardName(tier));
        row->FindChild("Loading")->SetActive(false);
        // After a failure the Claim button comes back, so the same row can be tried again.
        row->FindChild(outcome.IsGood() ? "Claimed" : "Claim")->SetActive(true);
        // A failure ends here, before the row is faded and the sound is played.
        if (!outcome.IsGood()) co_return MenuControl::ServiceErrorPopup(outcome, &MenuControl::GoToStageMenu);
        row->Get<Group>()->SetAlpha(0.55f);
        SoundManager::Play("AchievementClaim");
        RankedScores::SendWaiting();
    }
    DESCRIBED(SurvivalRewardsPopup)
};
DESCRIBE(SurvivalRewardsPopup, Popup) {}

class ExterminationRewardsPopup : public Popup {  // the share of last week
    void Started() override {
        const PlayerPrize* waiting = PlayfabPrizeLeaderboard::GetLeaderboardPlayerPrize(board);
        if (!waiting) return Close();
        // A copy, because Claim counts the crates only after its wait, and the pointer leads into
        // the leaderboard's own data.
        prize = *waiting;
        SetText(background->Owner(), "Title", ToOrdinal(prize.pos + 1));
        ColourRays(*Owner().FindChild("Rays"), NamedColour("accent"));
        std::vector<RewardedItem> rewards;
        // Amounts of zero or less are dropped here, so they take no tile and don't count towards
        // the width below.
        for (const auto& [key, amount] : prize.prizes)
            if (amount > 0) rewards.push_back({RewardType::Item, PlayfabPrizeLeaderboard::ParseReward(key), amount});
        const Ref<Object> row = background->Owner().FindChild("Rewards");
        if (rewards.size() > 3) {  // the window grows a little, and they become smaller
            constexpr float width = 680, edges = 48, place = 192;
            // The row is laid out at full size and then scaled to the window's width less its
            // edges. Four rewards need 4 * 192 = 768, and (680 - 48) / 768 gives about 0.82, so
            // they are drawn 632 wide. Five need 960 and shrink to about 0.66.
            const float needed = place * float(rewards.size()), size = (width - edges) / needed;
            background->Owner().Get<Rectangle>()->SetSize(Axis::Across, width);
            row->Get<Rectangle>()->SetSize(Axis::Across, needed);
            row->scale = {size, size, 1};
        }
        Start(DealTiles(row, rewards));
        background->Owner().FindChild("Claim")->Get<UIButton>()->AddListener({this, [this] { Start(Claim()); }});
    }

    // Button and loading sign change places before the wait, so a second press can't start another
    // claim meanwhile.
    Sequence Claim() {
        background->Owner().FindChild("Claim")->SetActive(false);
        background->Owner().FindChild("Loading")->SetActive(true);
        const Outcome outcome = co_await RankedScores::ClaimPrize(board);
        if (outcome.IsGood()) {
            SoundManager::Play("AchievementClaim");
            // The crates come from the copied prize, one window for each entry that CratesOf made.
            LootboxWindow::OpenInTurn(CratesOf(prize));
            PlayfabPrizeLeaderboard::GetPrizeLeaderboardData();
            RankedScores::SendWaiting();
        } else MenuControl::ServiceErrorPopup(outcome);
        // Reached after success and failure alike. Unlike a survival row, this popup offers no
        // second try, which is why the loading sign is never taken away again.
        Close();
    }

    static constexpr const char* board = ExterminationLeaderboard::EXTERMINATION_LEADERBOARD;
    PlayerPrize prize;
    DESCRIBED(ExterminationRewardsPopup)
};
DESCRIBE(ExterminationRewardsPopup, Popup) {}

}
