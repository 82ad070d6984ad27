/*
 * Shows name, level and progress, and moves the bar through however many levels the experience is
 * worth. Refresh sets everything at once, on changes of language, popups or account;
 * UpdateExperience runs the bar in a sequence. Both meet in actualValue, the share last set, from
 * which the next stretch starts.
 */
#include "game/menu/PlayerLevel.h"

#include "engine/core/Describe.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/foundation/CoroutineManager.h"
#include "game/player/ExperienceHelper.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/BaseSlider.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

DESCRIBE(PlayerLevel, Component) {
    FIELDS(slider, nick, rank, expStatus);
    OPERATIONS(Refresh);
}

void PlayerLevel::Created() {
    global<LangChangeHandler>().onRefresh.Add(this, &PlayerLevel::Refresh);
    global<PopupManager::Events>().OnPopupChanged.Add(this, &PlayerLevel::Refresh);  // one may change the name
    global<PlayFabConnection::Events>().arrived.Add(this, &PlayerLevel::Refresh);
    global<PlayFabConnection::Events>().renamed.Add(this, &PlayerLevel::Refresh);
    Refresh();
}

void PlayerLevel::Refresh() {
    if (nick) nick->RefreshText(PlayFabConnection::GetPlayerName());
    UpdateRankText();
    UpdateExperienceLabel();
    // While a run is going the bar belongs to it; setting it here, for instance when the level
    // popup opens, would make it jump.
    if (!IsRunning()) SetXPBar(ExperienceHelper::PercentToLevelUp());
}

void PlayerLevel::UpdateRankText() {
    if (rank) rank->RefreshWithParams("other_level", {PlayerData::Prefs().rank});
}

void PlayerLevel::UpdateExperienceLabel() {
    if (!expStatus) return;
    if (ExperienceHelper::IsTopLevel()) return expStatus->RefreshWithId("maxed_id");
    const int needed = ExperienceHelper::LevelUpExpNeeded();
    // Experience beyond the need is cut off while a level is still due: 130 of 100 reads as 100 of
    // 100.
    expStatus->RefreshWithParams(
        "xp_bar",
        {ToStringCurrency(std::min(ExperienceHelper::GetExperienceOfLevel(), needed)), ToStringCurrency(needed)});
}

void PlayerLevel::SetXPBar(float fill) {
    // Kept even without a slider, so that the sequence can go on measuring its way.
    actualValue = Clamp(fill, 0, 1);
    if (slider) slider->SetBarProgress(0, actualValue);
}

void PlayerLevel::UpdateExperience(Callback<> onAnimEnd, Callback<> onRecursionEnded) {
    CoroutineManager::StopC(running);
    running = CoroutineManager::LaunchCoroutine(FollowExperience(std::move(onAnimEnd), std::move(onRecursionEnded)));
}

// If the component goes while a level is being told, neither callback is called.
Sequence PlayerLevel::FollowExperience(Callback<> onAnimEnd, Callback<> onRecursionEnded) {
    constexpr float minTime = 0.3f;
    float speed = 1;
    UpdateExperienceLabel();
    while (ExperienceHelper::IsLevelUpDue()) {
        // The way left plus 0.3 gives the seconds: from 0.4 it takes 0.9. Later levels run at
        // double speed, so a whole bar takes 1.3 / 2 = 0.65.
        co_await Fill(1, (1 - actualValue + minTime) / speed);
        co_await Until([this] { return !IsAlive() || mayTellLevels; });
        if (!IsAlive()) co_return;
        if (!ExperienceHelper::IsLevelUpDue()) break;  // another progress has taken this one's place
        const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::LevelUp);
        popup->SetCloseableViaEscape(false).Finish();
        UpdateRankText();
        UpdateExperienceLabel();
        SetXPBar(ExperienceHelper::PercentToLevelUp());
        co_await Until([popup] { return !popup; });
        if (!IsAlive()) co_return;
        // The popup is gone: the next stretch starts from empty, or the bar stays full at the top
        // level.
        SetXPBar(ExperienceHelper::IsTopLevel() ? 1 : 0);
        speed = 2;
    }
    if (onRecursionEnded) onRecursionEnded();
    const float desired = ExperienceHelper::PercentToLevelUp();
    co_await Fill(desired, (std::abs(desired - actualValue) + minTime) / speed);
    if (onAnimEnd) onAnimEnd();
}

Sequence PlayerLevel::Fill(float desired, float time) {
    const float from = actualValue;
    if (desired > from) SoundManager::Play("LevelRise");
    for (float t = 0; t < 1 && IsAlive(); t += FrameTime() / time) {
        SetXPBar(Blend(from, desired, t));
        co_await NextFrame();
    }
    // The loop ends short of the goal, as t steps past 1; this puts the bar exactly on it.
    if (IsAlive()) SetXPBar(desired);
}

}
