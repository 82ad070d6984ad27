// The badge levels of the week, side by side: a way to go, from where the player stands.
#include "game/content/GameDataHolder.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/modes/ExterminationLocalRewards.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/ItemLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/StringManager.h"
#include "game/ui/Window.h"

#include "engine/canvas/Graphics.h"
#include "engine/canvas/ScrollView.h"
#include "engine/core/NamedValues.h"

namespace game {

// Refresh writes the summary at the top from the player's badge record, then builds one card for
// each level of the game data and scrolls the row to the present one. The cards are made anew on
// each Refresh, so nothing about them has to be remembered between calls.
class ExterminationRewardsWindow : public Window {  // on a copy of menu/BadgeLevels
public:
    void Refresh() override {
        ExterminationLeaderboardData& record = PlayerData::Prefs().exterminationLeaderboard;
        const int needed = record.GetNextLevelBadges();
        // No badges needed is taken to mean that every level is done. The flag also guards the
        // division for the bar below.
        const bool isDone = needed == 0;
        SetText("Now/Total", GlobalHelper::ToStringCurrency(record.totalBadges));
        SetText("Now/Next",
                isDone ? StringManager::Get("dailyMissionCompleted") : StringManager::Get("extermination_new_reward"));
        SetText("Now/Count", isDone ? "" : GlobalHelper::ToProgress(record.levelBadges, needed));
        const Ref<Image> bar = Owner().FindChild("Now/Bar/Value")->Get<Image>();
        bar->SetFill(isDone ? 1 : float(record.levelBadges) / float(needed));
        bar->SetColour(NamedColour(isDone ? "done" : "accent"));

        const auto& levels = global<GameDataHolder>().exterminationModeRewards;
        const Ref<Object> row = Owner().FindChild("Levels/Row");
        for (const Ref<Object>& old : row->Children()) old->Destroy();
        for (const auto& [id, level] : levels)
            ShowLevel(Copy(global<Scenes>().FindTemplate("kit/LevelCard"), row), level);
        // The count becomes a float before 5 is taken off, so a short list goes below zero instead
        // of wrapping, and the lower bound of 1 keeps the division valid.
        const float last = std::max(1.f, float(levels.Count()) - 5);
        // With 20 levels the divisor is 15: level 5 gives 3 / 15 = 0.2, level 1 would give less
        // than 0 and is held at 0, and level 17 or later stands at the end.
        Owner().FindChild("Levels")->Get<ScrollView>()->SetPosition(
            {std::clamp((float(record.currentLevel) - 2) / last, 0.f, 1.f), 0});
    }

private:
    void SetText(const char* part, const std::string& text) {
        Owner().FindChild(part)->Get<StringLabelTMP>()->RefreshText(text);
    }

    static void ShowLevel(const Ref<Object>& card, const ExterminationLocalRewards& level) {
        const ExterminationLeaderboardData& record = PlayerData::Prefs().exterminationLeaderboard;
        // Once all levels are done the present level is one past the last, so each card is reached
        // and none is the present one.
        const bool isReached = level.id < record.currentLevel, isNow = level.id == record.currentLevel;
        const auto text = [&](const char* part, const std::string& shown) {
            card->FindChild(part)->Get<StringLabelTMP>()->RefreshText(shown);
        };
        const auto reward = [](int item, int amount) {
            const std::string number =
                StringManager::ColoredText(GlobalHelper::ToStringCurrency(amount), ItemColour(item));
            // An amount of 0 leaves the label empty, so a level can give fewer than three rewards.
            return amount > 0 ? StringManager::GetSpriteFormat(item) + " " + number : "";
        };
        card->FindChild("Rim")->SetActive(isNow);
        card->FindChild("Level/Tick")->SetActive(isReached);
        card->FindChild("Level/Number")->SetActive(!isReached);
        // Cards of levels still to come keep the colour of the template.
        if (isReached || isNow)
            card->FindChild("Level")->Get<Image>()->SetColour(NamedColour(isNow ? "accent" : "done"));
        if (isNow) card->Get<Image>()->SetColour(NamedColour("chosenRow"));
        if (isNow) card->FindChild("Level/Number")->Get<StringLabelTMP>()->SetColor(NamedColour("textOnAccent"));
        // The group's alpha fades the whole card, so levels already done step back behind those
        // that still count.
        card->Get<Group>()->SetAlpha(isReached ? 0.55f : 1);
        text("Level/Number", std::to_string(level.id));
        text("Rewards/Reward1", reward(level.reward1Id, level.reward1Amount));
        text("Rewards/Reward2", reward(level.reward2Id, level.reward2Amount));
        text("Rewards/Reward3", reward(level.reward3Id, level.reward3Amount));
        text("Needed/Number", GlobalHelper::ToStringCurrency(level.totalBadgeRequirement) + " " +
                                  StringManager::GetSpriteFormat(Constants::EXTERMINATION_TOKEN_ID));
    }
    DESCRIBED(ExterminationRewardsWindow)
};
DESCRIBE(ExterminationRewardsWindow, Window) {}

}
