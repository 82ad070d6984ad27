/*
 * Submits a kept match to the league and plays out what it pays. Show resets the view and starts
 * RewardAnimation, which waits for the league behind a loader, builds the rows from lastMatch and
 * counts them while MoveRankBar runs beside it. Rows, rank and final total are read from
 * lastMatch, so they have to wait for the submission. The animation and SkipAnimation both finish
 * in End, which brings the continue button. The callback given to Show is the way out, from there
 * and from a failed submission.
 */
#include "game/result/PostGamePvPRewards.h"

#include "game/audiovisual/SoundManager.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/foundation/MenuHold.h"
#include "game/menu/TopBar.h"
#include "game/player/PlayerItems.h"
#include "game/pvp/LeagueLook.h"
#include "game/result/NormalReward.h"
#include "game/result/TellResult.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/RowLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"

namespace game {

void PostGamePvPRewards::Show(const MatchResult& kept, Callback<> onLeave) {
    match = kept;
    leave = std::move(onLeave);
    totalTMP->RefreshText("0");
    totalRankTMP->RefreshText("");
    ShowLoader(true);
    // Until the league has answered there is no result to skip to.
    skipButton->Hide();
    continueButton->Deactivate();
    Start(RewardAnimation());
}

void PostGamePvPRewards::ShowLoader(bool isShown) {
    loaderGroup->SetActive(isShown);
    rewardsGroup->SetActive(!isShown);
}

void PostGamePvPRewards::AddRow(const std::string& icon, const std::string& textID, int amount) {
    const Ref<NormalReward> row = Copy(global<Scenes>().FindTemplate("level/NormalReward"), rows)->Get<NormalReward>();
    row->Set(Resource<Sprite>(icon), textID, amount, Constants::PVP_CURRENCY);
    // The new row is already among the children, so minus 1 gives its index from zero.
    row->SetBackground(RowColour(int(rows->Children().size()) - 1));
    row->SetAlpha(0);
}

Sequence PostGamePvPRewards::RewardAnimation() {
    constexpr float slideTime = 1, pause = 1, fadeTime = 0.4f, countTime = fadeTime + 0.2f;
    // Balance and rank are read before the submission, because afterwards they may already contain
    // this match. The counting and the rank bar start from these old values.
    const int tagsBefore = PlayerItems::Get(Constants::PVP_CURRENCY);
    RankData rank = PvPLeague::GetPlayerRank();
    // True means that the error has been told here, with leave passed on to the popup; the other
    // errors are left to TellResult.
    const auto explain = [this](const Outcome& outcome) {  // paid when the season's prize is claimed
        if (outcome.error != ErrorType::RewardToCollect) return false;
        PopupFactory::ErrorPopup(outcome.Code(), "RewardToCollect", "RewardToCollect", leave);
        return true;
    };
    co_await Seconds(slideTime);
    co_await TellResult([this] { return PvPLeague::SubmitPosition(match); }, leave, explain);
    const SubmitResult result = global<PvPLeague>().lastMatch;
    AddRow("icons/ranking", match.isWon ? "pvp_summary_base_reward_win" : "pvp_summary_base_reward_lose",
           result.rankScore.position);
    AddRow("icons/star", "pvp_summary_score", result.rankScore.score);
    AddRow("leagues/" + std::to_string(PvPLeague::GetPlayerLeagueNo()), "pvp_summary_league_bonus",
           result.rankScore.league);
    if (result.rankScore.perk > 0) AddRow("icons/perk", "pvp_summary_perk bonus", result.rankScore.perk);
    const int trophies = result.leaderboardScore;
    // A minus sign comes with the number itself, a plus has to be added: "+12", "-8", "0".
    totalRankTMP->RefreshText(WithIcon((trophies > 0 ? "+" : "") + std::to_string(trophies), Constants::PVP_THROPHIES));
    totalRankTMP->SetColor(NamedColour(trophies > 0 ? "good" : trophies < 0 ? "danger" : "text"));
    ShowCounted(0);
    // A negative maxRankScore marks a rank that isn't known. The new one then serves as the start
    // too, and the bar stands still.
    if (rank.maxRankScore < 0) rank = result.rankData;  // he hadn't heard of it yet
    ShowRank(rank);
    Start(MoveRankBar(rank));
    ShowLoader(false);
    skipButton->Show();
    skipButton->Select();
    co_await Seconds(pause);

    // from and to are sums over the rows, without what he had. With 500 tags before, a row that
    // leads from 40 to 60 moves the top bar from 540 to 560.
    const auto onRow = [tagsBefore](int from, int to) {
        if (const Ref<TopBar> bar = TopBar::Instance())
            bar->ChangeFirstCurrencyBalance(tagsBefore + from, tagsBefore + to, countTime);
    };
    co_await NormalReward::CountAll(rows->GetAllBelow<NormalReward>(), EmptyRows::Go, fadeTime, countTime,
                                    {this, onRow}, {this, &PostGamePvPRewards::ShowCounted});
    co_await Seconds(fadeTime);
    End();
}

void PostGamePvPRewards::SkipAnimation() {
    // Ends RewardAnimation and MoveRankBar, which would otherwise go on writing over the final
    // values and reach End a second time. IgnoreSecondPress is started after it for the same
    // reason: it would be stopped as well.
    StopAll();
    for (const Ref<NormalReward>& row : rows->GetAllBelow<NormalReward>()) row->SkipAnimation();
    ShowRank(global<PvPLeague>().lastMatch.rankData);
    if (const auto bar = TopBar::Instance()) bar->HardChanged();
    End();
    Start(IgnoreSecondPress());  // on the way on, before anything is read
}

void PostGamePvPRewards::End() {
    // Sets the full total whatever the counting has reached, so End fits both a finished and a
    // skipped animation.
    ShowCounted(global<PvPLeague>().lastMatch.rankScore.total);
    if (const auto bar = TopBar::Instance()) bar->FirstCurrencyChanged();
    skipButton->Hide();
    continueButton->ActivateWithAnim();
    continueButton->Select();
}

void PostGamePvPRewards::Continue() {
    if (leave) leave();
}

void PostGamePvPRewards::ShowCounted(int tags) { totalTMP->RefreshText(ToStringCurrency(tags)); }

// Through each rank that he has reached, a second for each. Who has dropped sees the bar of his old one run out.
Sequence PostGamePvPRewards::MoveRankBar(RankData rank) {
    constexpr float delay = 1, time = 1;  // seconds
    const RankData end = global<PvPLeague>().lastMatch.rankData;
    const auto& league = global<PvPLeague>().leagueData;
    co_await Seconds(delay);
    for (;;) {
        const auto from = float(rank.rankScore);
        // Held within the limits of the rank on show. From 180 in a rank of 100 to 200, with an
        // end score of 230, this pass stops at 200 and the next rank shows the rest. With an end
        // score of 80 it runs down to 100.
        const auto to = float(std::clamp(end.rankScore, rank.minRankScore, rank.maxRankScore));
        for (float part = 0; part < 1; part += FrameTime() / time) {
            rank.rankScore = int(Blend(from, to, part));
            ShowRank(rank);
            co_await NextFrame();
        }
        rank.rankScore = int(to);
        ShowRank(rank);
        // A lower end rank stops here too, after one pass. Without league data the next rank can't
        // be looked up, so the bar stays in this one.
        if (!league || rank.rankPosition >= end.rankPosition) co_return;
        rank = league->GetRank(rank.rankPosition + 1);
        SoundManager::Play("LevelRise");
    }
}

// Score and width are counted from the rank's lower limit: 130 in a rank of 100 to 200 shows
// "30/100" and a fill of 0.3. A width of 0 means the highest rank; it gets a full bar and a text
// instead of a division by zero.
void PostGamePvPRewards::ShowRank(const RankData& rank) {
    const int width = rank.maxRankScore - rank.minRankScore, done = rank.rankScore - rank.minRankScore;
    // The prefix is needed, since the method of the same name hides the free function.
    game::ShowRank(*rankBar->FindChild("Now")->Get<Image>(), rank);
    const int next = width > 0 ? rank.rankPosition + 1 : rank.rankPosition;  // there is none above the highest
    game::ShowRank(*rankBar->FindChild("Next")->Get<Image>(), {.rankPosition = next});
    rankBar->FindChild("Bar/Value")->Get<Image>()->SetFill(width > 0 ? float(done) / float(width) : 1);
    rankBar->FindChild("Count")->Get<StringLabelTMP>()->RefreshText(
        width > 0 ? std::to_string(done) + "/" + std::to_string(width) : StringManager::GetData("maxed_id"));
}

DESCRIBE(PostGamePvPRewards, Component) {
    FIELDS(rewardsGroup, loaderGroup, rows, rankBar, totalTMP, totalRankTMP, skipButton, continueButton);
    OPERATIONS(SkipAnimation, Continue);
}

}
