// The badge levels of the week, one below the other, from where the player stands.
#include "game/content/ExterminationLocalRewards.h"
#include "game/content/GameDataHolder.h"
#include "game/content/StringManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/Constants.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/Window.h"

#include "engine/canvas/Graphics.h"
#include "engine/canvas/ScrollView.h"
#include "engine/core/NamedValues.h"

namespace game {

class ExterminationRewardsWindow : public Window {  // on a copy of menu/BadgeLevels
public:
    void Refresh() override {
        ExterminationLeaderboardData& record = PlayerData::Prefs().exterminationLeaderboard;
        // Zero means that no further level is left. It is also the divisor for the bar, so isDone
        // has to be asked before dividing.
        const int needed = record.GetNextLevelBadges();
        const bool isDone = needed == 0;
        SetText("Now/Total", WithIcon(ToStringCurrency(record.totalBadges), Constants::EXTERMINATION_TOKEN_ID));
        SetText("Now/Next", StringManager::GetData(isDone ? "dailyMissionCompleted" : "extermination_new_reward"));
        SetText("Now/Count", isDone ? "" : ToProgress(record.levelBadges, needed));
        const Ref<Image> bar = Owner().FindChild("Now/Bar/Value")->Get<Image>();
        // With 30 badges of the 120 needed the bar stands at 0.25, and after the last level it
        // stays full.
        bar->SetFill(isDone ? 1 : float(record.levelBadges) / float(needed));
        bar->SetColour(NamedColour(isDone ? "done" : "accent"));

        const auto& levels = global<GameDataHolder>().exterminationModeRewards;
        const Ref<Object> rows = Owner().FindChild("Levels/Rows");
        // The rows are thrown away and built anew with each refresh, since otherwise every call
        // would add another full set below the old one.
        for (const Ref<Object>& old : rows->Children()) old->Destroy();
        for (const auto& [id, level] : levels)
            ShowLevel(*Copy(global<Scenes>().FindTemplate("kit/LevelRow"), rows), level);
    }

    void Show() override {
        Window::Show();
        // The rows are filled before the list is scrolled, so the position applies to the present
        // levels.
        Refresh();
        const float present = float(PlayerData::Prefs().exterminationLeaderboard.currentLevel);
        // Five levels are taken off the count, and the result is kept at 1 or more so that a short
        // list never divides by zero or a negative number. With 20 levels this is 15: at level 8
        // the position is 1 - 6 / 15 = 0.6, and up to level 2 it stays at 1.
        const float last = std::max(1.f, float(global<GameDataHolder>().exterminationModeRewards.Count()) - 5);
        Owner().FindChild("Levels")->Get<ScrollView>()->SetPosition(
            {0, 1 - std::clamp((present - 2) / last, 0.f, 1.f)});
    }

private:
    void SetText(const char* part, const StringData& text) {
        Owner().FindChild(part)->Get<StringLabelTMP>()->RefreshText(text);
    }

    static void ShowLevel(const Object& row, const ExterminationLocalRewards& level) {
        const auto write = [&](const char* part, const std::string& text) {
            row.FindChild(part)->Get<StringLabelTMP>()->RefreshText(text);
        };
        // A reward with no amount leaves its label empty, without even the icon.
        const auto amount = [](int item, int number) {
            return number > 0 ? WithIcon(ToStringCurrency(number), item) : "";
        };
        // Compared with all badges of the record, not with those of the present level, so levels
        // already passed keep their tick.
        const bool isReached = PlayerData::Prefs().exterminationLeaderboard.totalBadges >= level.totalBadgeRequirement;
        row.FindChild("Tick")->SetActive(isReached);
        row.FindChild("Number")->SetActive(!isReached);
        // Odd levels get the stronger tint and even ones the fainter, which stripes the list.
        row.Get<Image>()->SetColour({0.7f, 0.7f, 0.7f, level.id % 2 == 1 ? 0.12f : 0.05f});
        write("Number", std::to_string(level.id) + ".");
        write("Needed", amount(Constants::EXTERMINATION_TOKEN_ID, level.totalBadgeRequirement));
        write("Reward1", amount(level.reward1Id, level.reward1Amount));
        write("Reward2", amount(level.reward2Id, level.reward2Amount));
        write("Reward3", amount(level.reward3Id, level.reward3Amount));
    }
    DESCRIBED(ExterminationRewardsWindow)
};
DESCRIBE(ExterminationRewardsWindow, Window) {}

}
