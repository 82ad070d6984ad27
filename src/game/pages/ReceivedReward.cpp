/*
 * Makes a copy of a menu template, fills it with one reward and lets it play itself out. Show sets
 * the texts, picture and light and starts Appear, which grows the picture, counts the amount up,
 * waits and then closes. A press or the escape button may close it earlier; all ways meet in
 * Close, which destroys the object and calls back whoever asked for it.
 */
#include "game/pages/ReceivedReward.h"

#include "engine/canvas/Graphics.h"
#include "engine/canvas/Widgets.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/LootboxData.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/RewardLook.h"
#include "game/foundation/Constants.h"
#include "game/ui/EscapeButtonHandler.h"
#include "game/ui/ItemLook.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"

#include <cmath>

namespace game {

class ReceivedReward : public Component, public IEscapeBackable {
public:
    void Show(const StringData& titleText, const RewardedItem& reward, Callback<> atEnd) {
        onClose = std::move(atEnd);
        title->RefreshText(titleText);
        picture->SetSprite(Resource<Sprite>(PictureOf(reward)));
        name->RefreshText(reward.GetName());
        crateNote->SetActive(reward.IsCrate());
        ColourRays(*light, ColourOf(reward));
        toContinue->Select();
        Start(Appear(reward.amount));
    }
    // The callback is taken out before it is called, so a second Close, such as a press just as
    // the time runs out, does not run it again.
    void Close() {
        Owner().Destroy();
        if (onClose.CanBeRaised()) std::exchange(onClose, {})();
    }
    void EscapeButtonAction() override { Close(); }

protected:
    void Created() override { EscapeButtonHandler::Register(*this); }
    // Undoes what Created did, so that the handler is not left with a component that is gone.
    void Destroyed() override { EscapeButtonHandler::Deregister(*this); }

private:
    // A crate shines in the colour of its quality and any other item in its own. Rewards that are
    // no items have no item number to go by and take the colour of item 0.
    static Colour ColourOf(const RewardedItem& reward) {
        if (reward.type != RewardType::Item) return ItemColour(0);
        const LootboxData* crate = LootboxData::Get(Constants::GetLootboxOfItem(reward.rewardId));
        return crate ? QualityColour(crate->GetQuality()) : ItemColour(reward.rewardId);
    }

    Sequence Appear(int wholeAmount) {
        constexpr float growTime = 0.3f, countTime = 0.6f, stayTime = 2.2f;
        SoundManager::Play("AddItem");
        const Ref<Group> all = Owner().Get<Group>();
        amount->RefreshText("");
        for (float t = 0; t < 1; t += FrameTime() / growTime) {
            // At t = 0 this is 0 and the picture's scale 0.6; near t = 0.58 it peaks at about 1.1,
            // a scale of 1.04, and it comes back to 1 at the end.
            const float size = 1 + 2.7f * std::pow(t - 1, 3.0f) + 1.7f * (t - 1) * (t - 1);  // beyond, and back
            picture->Owner().scale = {0.6f + 0.4f * size, 0.6f + 0.4f * size, 1};
            all->SetAlpha(std::min(t * 2, 1.0f));
            co_await NextFrame();
        }
        // The loop ends without drawing t = 1, so the final size is set by hand.
        picture->Owner().scale = {1, 1, 1};
        for (float t = FrameTime() / countTime; t < 1; t += FrameTime() / countTime) {
            // Fast at first and slower towards the end: halfway through the time, 100 already
            // stands at 75. Rounding up lets even an amount of 1 show as 1 from the first step.
            amount->RefreshText(ToStringCurrency(int(std::ceil(float(wholeAmount) * t * (2 - t)))));
            co_await NextFrame();
        }
        // The exact amount, which the steps above need not have reached.
        amount->RefreshText(ToStringCurrency(wholeAmount));
        co_await Seconds(stayTime);
        Close();
    }

    Callback<> onClose;
    Ref<StringLabelTMP> title, amount, name;
    Ref<Image> picture;
    Ref<Selectable> toContinue;
    Ref<Object> light, crateNote;
    DESCRIBED(ReceivedReward)
};
DESCRIBE(ReceivedReward, Component) {
    FIELDS(title, amount, name, picture, toContinue, light, crateNote);
    OPERATIONS(Close);
}

void ShowReceived(const StringData& title, const RewardedItem& reward, Callback<> onClose) {
    Copy(global<Scenes>().FindTemplate("menu/Reward"))->Get<ReceivedReward>()->Show(title, reward, std::move(onClose));
}

}
