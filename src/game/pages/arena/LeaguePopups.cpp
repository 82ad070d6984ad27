// The popups of the arena's leagues: all of them with what they bring, and the share of the past season.
#include "game/audiovisual/SoundManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/RewardLook.h"
#include "game/menu/MenuControl.h"
#include "game/pvp/LeagueLook.h"
#include "game/pvp/PvPLeague.h"
#include "game/ui/GenericItemList.h"
#include "game/ui/PopupManager.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

#include "engine/core/NamedValues.h"

namespace game {

// Draws one card for each league from the league data, and below them the points that events
// bring. Without data it leaves everything as it is.
class LeagueInfoPopup : public Popup {
    void Started() override { Refresh(); }
    void Refresh() override {
        if (!PvPLeague::IsReady()) return;
        const auto& leagues = global<PvPLeague>().leagueData->leagues;
        // Leagues count from 1 but cards from 0, hence i + 1 below. With own at 3, card 2 carries
        // the mark, cards 0 to 2 are opaque, and those from 3 on are at half strength.
        const int own = PvPLeague::GetPlayerLeagueNo();
        const Ref<GenericItemList> cards = popupBodyParent->FindChild("Cards")->Get<GenericItemList>();
        cards->RefreshList(int(leagues.size()));
        for (int i = 0; i < cards->Count(); ++i) {
            // The order is that of the labels in the card, so a change there has to be made here
            // too.
            enum { Name, Trophies, Bonus, Prizes };
            GenericListItem& card = cards->Item(i);
            const LeagueData& league = leagues[std::size_t(i)];
            ShowLeagueSign(*card.images.at(0), i + 1);
            card.SetLabel(Name, NameLeague(league.name));
            // A passing MyLeagueData with nothing but the bonus set, so that the text is written
            // by the same method as for the player's own league.
            card.SetLabel(Bonus, MyLeagueData{.bonus = league.bonus}.GetLeagueBonus());
            card.SetLabel(Trophies, WriteTrophies(league.MinScore()));
            // back() needs at least one division; without any, the label keeps what it had. The
            // prizes shown are those of the last division.
            if (!league.divisions.empty())
                card.SetLabel(Prizes, WriteRewards(GetRewardsFromDict(league.divisions.back().resetRewards), "\n"));
            card.Owner().FindChild("Mine")->SetActive(i + 1 == own);
            card.Owner().Get<Group>()->SetAlpha(i + 1 > own ? 0.5f : 1);
        }
        const std::string points = WriteEvents(global<PvPLeague>().leagueData->events, "     ");
        popupBodyParent->FindChild("Points/Text")->Get<StringLabelTMP>()->RefreshText(points);
    }
    DESCRIBED(LeagueInfoPopup)
};
DESCRIBE(LeagueInfoPopup, Popup) {}

// Fills itself once at the start from the player's league data, then waits for the claim. Claim
// stays in the popup until the service has answered, and closes everything only when that went
// well.
class PvPRewardsPopup : public Popup {
    void Started() override {
        const Ref<Object> window = background->Owner();
        const UILeagueLeaderboardPlayer* const player = PvPLeague::GetLocalPlayer();
        // Every label below needs the player's entry, so without one the popup closes before
        // anything is drawn.
        if (!player) return Close();
        const MyLeagueData& own = global<PvPLeague>().leagueData->myLeagueData;
        const auto show = [&](const char* part, const std::string& text) {
            window->FindChild(part)->Get<StringLabelTMP>()->RefreshText(text);
        };
        // A score not reached yet has no value and is written as 0.
        const auto score = [](const std::optional<PlayerScore>& reached) {
            return ToStringCurrency(reached ? reached->score : 0);
        };
        ShowLeagueSign(*window->FindChild("Sign")->Get<Image>(), player->leagueNo);
        show("League", NameLeague(player->leagueName));
        show("Scores/Division", player->divisionName);
        show("Scores/Now/Number", score(own.currentScore));
        show("Scores/Best/Number", score(own.bestScore));
        ColourRays(*Owner().FindChild("Rays"), NamedColour("accent"));
        Start(DealTiles(window->FindChild("Rewards"), PvPLeague::GetSeasonLeagueRewards()));
        window->FindChild("Claim")->Get<UIButton>()->AddListener({this, [this] { Start(Claim()); }});
    }

    Sequence Claim() {
        const Ref<Object> button = background->Owner().FindChild("Claim"),
                          loading = background->Owner().FindChild("Loading");
        // Hidden while the claim is under way, so that a second press can't send another.
        button->SetActive(false);
        loading->SetActive(true);
        const Outcome outcome = co_await PvPLeague::ClaimRewards();
        // Put back before the outcome is looked at, so a failed claim leaves the popup as it was.
        button->SetActive(true);
        loading->SetActive(false);
        if (!outcome.IsGood()) co_return MenuControl::ServiceErrorPopup(outcome, &MenuControl::GoToStageMenu);
        SoundManager::Play("AchievementClaim");
        PopupManager::Instance()->CloseAllPopups();  // those below still tell of the past season
    }
    DESCRIBED(PvPRewardsPopup)
};
DESCRIBE(PvPRewardsPopup, Popup) {}

}
