/*
 * Fills a reward row, fades it in and runs its amount up from 0. CountAll leads a list of rows: it
 * waits for each fade, but starts CountUp on the row itself and goes on before that count ends.
 * SkipAnimation jumps to the same end state, so Set must have stored the reward first.
 */
#include "game/result/NormalReward.h"

#include "game/audiovisual/SoundManager.h"
#include "game/content/TimesAndAmounts.h"
#include "game/ui/ItemLook.h"
#include "game/ui/StringLabelTMP.h"

#include "engine/canvas/Graphics.h"
#include "engine/core/Describe.h"

#include <cmath>
#include <optional>

namespace game {

void NormalReward::Set(const Resource<Sprite>& icon, const std::string& textID, int amount, int itemID) {
    reward = amount;
    if (iconImage) iconImage->SetSprite(icon);
    if (currencyImage) currencyImage->SetSprite(ItemIcon(itemID));
    if (nameTMP) nameTMP->RefreshWithId(textID);
    ShowAmount(0);
}

void NormalReward::SetBackground(const Colour& colour) {
    // Kept because ShowCounting(false) has to find its way back to this colour.
    resting = colour;
    if (bg) bg->SetColour(colour);
}

void NormalReward::SetAlpha(float alpha) {
    if (canvasGroup) canvasGroup->SetAlpha(alpha);
}

Sequence NormalReward::FadeIn(float seconds) {
    for (float time = 0; canvasGroup->alpha < 1 && time < seconds; time += FrameTime()) {
        SetAlpha(time / seconds);
        co_await NextFrame();
    }
    SetAlpha(1);
}

Sequence NormalReward::CountAll(std::vector<Ref<NormalReward>> rows, EmptyRows empty, float fadeTime, float countTime,
                                Callback<int, int> onRow, Callback<int> onCounted) {
    int total = 0;
    for (const Ref<NormalReward>& row : rows) {
        const EmptyRows fate = row->reward == 0 ? empty : EmptyRows::Count;
        if (fate != EmptyRows::Go) co_await row->FadeIn(fadeTime);
        if (fate != EmptyRows::Count) {
            row->Owner().SetActive(false);
            continue;
        }
        // `total` still excludes this row. The callback copies it, so a row of 50 after rows worth
        // 200 reports 200 to 250.
        onRow(total, total + row->reward);
        row->Start(row->CountUp(countTime, {row, [onCounted, total](int amount) { onCounted(total + amount); }}));
        // With a count of 1 s and a fade of 0.3 s the next row starts fading at 0.7 s and counting
        // at 1 s. After the last row this sequence therefore ends before that row's count does.
        co_await Seconds(std::max(countTime - fadeTime, 0.f));
        total += row->reward;
    }
}

Sequence NormalReward::CountUp(float seconds, Callback<int> onCounted) {
    ShowCounting(true);
    std::optional<CountingSound> sound(std::in_place);
    for (float time = 0; time < seconds; time += FrameTime()) {
        const int amount = int(std::lround(float(reward) * time / seconds));
        ShowAmount(amount);
        onCounted(amount);
        co_await NextFrame();
    }
    sound.reset();
    // The loop stops short of the full time, so the exact amount is set here.
    ShowAmount(reward);
    ShowCounting(false);
    onCounted(reward);
    SoundManager::Play("RowCounted");
}

void NormalReward::SkipAnimation() {
    // Comes first, or a running count would overwrite the final amount.
    StopAll();
    SetAlpha(1);
    ShowCounting(false);
    ShowAmount(reward);
}

void NormalReward::ShowAmount(int amount) {
    if (rewardTMP) rewardTMP->SetText(ToStringCurrency(amount));
}

void NormalReward::ShowCounting(bool isCounting) {
    if (bg) bg->SetColour(isCounting ? counting : resting);
}

DESCRIBE(NormalReward, Component) {
    FIELDS(bg, iconImage, currencyImage, nameTMP, rewardTMP, canvasGroup, counting);
    UNSAVED(reward);
}

}
