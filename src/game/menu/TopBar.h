// The strip at the top of the menu and of the result screen: level, energy, gold, diamonds. Its counters run to new
// amounts by themselves.
#pragma once

#include "engine/canvas/Graphics.h"
#include "game/menu/PaneType.h"
#include "game/ui/Window.h"

namespace game {

class EnergyStatus;
class PlayerLevel;
class StringLabelTMP;
class UIButton;
enum class EnergyType;
enum class ShopItemTypes;

class TopBar : public Window {
public:
    static Ref<TopBar> Instance();  // none in scenes without one

    void Refresh() override;  // shows the true amounts at once
    void ShowWithAnim(float time);
    void DisableButtons();

    // Whole numbers run from one amount to the other; small changes take 0.3 of the time.
    void ChangeFirstCurrencyBalance(int from, int to, float time = 1);
    void ChangeHardBalance(int from, int to, float time = 1);
    void FirstCurrencyChangedBy(int amount);  // from what is shown
    void HardChangedBy(int amount);
    void FirstCurrencyChanged();  // from what is shown to what the player has
    void HardChanged();
    void CountToOwned(float time);             // both, while their icons rest
    void ForcePvPCurrency(bool force = true);  // in place of gold, until it is told otherwise

    void SetCurrentEnergyType(EnergyType energyType);

    // The bar runs to the player's experience; each new level opens its popup, and goes on when that has closed.
    void UpdateExperience(Callback<> onAnimEnd = {}, Callback<> onRecursionEnded = {});
    void LetLevelsBeTold(bool mayBeTold);  // false: popups of new levels wait, while rewards are counted
    void UpdateExperienceLabel();

    // Of its buttons.
    void BackButtonAction();
    void ShowShopPane();  // with its tab for gold
    void OpenDiamondShopPane();
    void OpenEnergyShopPane();
    void PlayerProfilePopup();
    void WatchVideoAd();

    std::vector<Ref<UIButton>> buttons;  // that wait while a popup is open
    Ref<UIButton> rewardVideoButton;
    Ref<EnergyStatus> energyStatus;
    Ref<StringLabelTMP> firstCurrencyTMP, hardTMP;
    Ref<Image> softImage, hardImage, backIcon;
    Ref<PlayerLevel> playerLevel;
    DESCRIBED(TopBar)

protected:
    void Created() override;

private:
    struct Counter {
        int shown = 0;
        Run running, beating;
    };
    void OnPaneShown(PaneType pane);
    void RefreshAdsButton(bool isReady);
    void OnVideoWatched(bool watched);
    bool ShowPvPCurrency() const;
    static bool IsSuppressed();
    void LetButtonsAnswer();  // or not: then nothing is heard or seen of a press
    void OpenShop(ShopItemTypes tab) const;
    int FirstCurrency() const;
    void RunCounter(Counter& counter, const Ref<StringLabelTMP>& label, int from, int to, float time);
    Sequence Glitter();  // of the diamond, now and then
    void Beat(Counter& counter, const Ref<Image>& icon);
    static Sequence Pulse(Ref<Image> icon);
    Sequence Count(Counter* counter, Ref<StringLabelTMP> label, int from, int to, float time);

    Counter firstCurrency, hard;
    PaneType currentPane = PaneType::None;
    bool forcePvPCurrency = false;
};

}
