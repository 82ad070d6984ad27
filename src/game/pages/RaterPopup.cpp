// How is the hunting? Who likes it is led to where the game can be rated, who misses something writes a mail; both are
// thanked when they come back.
#include "engine/canvas/Focus.h"
#include "engine/canvas/InputField.h"
#include "engine/core/Describe.h"
#include "engine/program/Device.h"
#include "engine/web/Web.h"
#include "game/content/RewardedItem.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/ClaimReward.h"
#include "game/foundation/Constants.h"
#include "game/player/PlayerItems.h"
#include "game/services/AppStateEventDispatcher.h"
#include "game/services/VantorRater.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

// The stage "ask" leads to Rate, or by way of "write" to SubmitFeedBack. Both end in
// WaitForReturn, after which TryClaim pays the reward and shows "thanks", where Claim closes the
// popup.
class RaterPopup : public Popup {
public:
    void Write() { ShowStage(write); }
    void Rate() {
        VantorRater::HighAction();
        WaitForReturn();
    }
    void SubmitFeedBack() {
        // Without words nothing is sent and no reward falls due; the popup stays where it is.
        if (words->text.empty()) return;
        // The words are encoded so that a sign such as & in them does not end the body of the
        // mail.
        global<Device>().OpenAddress("mailto:" + VantorRater::GetMail() +
                                     "?subject=User%20Feedback&body=" + EncodeForWeb(words->text));
        VantorRater::LowAction();
        WaitForReturn();
    }
    void TryClaim() {
        if (TakeReward()) ShowStage(thanks);
    }
    void Claim() {
        wasClaimed = true;
        Close();
    }

    Ref<Object> ask, write, thanks;
    Ref<InputField> words;
    DESCRIBED(RaterPopup)

protected:
    void Started() override {
        for (const Ref<Object>& stage : {ask, write, thanks}) ShowRewards(stage);
        // With no address to write to, the way to the feedback is not offered.
        ask->FindChild("Buttons/Feedback")->SetActive(!VantorRater::GetMail().empty());
        SetOnClose({this, &RaterPopup::CloseAction});
        global<AppStateEventDispatcher>().WillResume.Add(this, &RaterPopup::TryClaim);
        global<AppStateEventDispatcher>().WillRegainFocus.Add(this, &RaterPopup::TryClaim);
    }

private:
    // The page may open beside the game, which then is never left.
    void WaitForReturn() {
        // Two flags, since they live differently: isClaimAction says that a reward is due and is
        // used up by TakeReward, while isRateAction stays set so that CloseAction still knows what
        // the player chose.
        isClaimAction = isRateAction = true;
        CallLater(&RaterPopup::TryClaim, 5);
    }
    bool TakeReward() {  // once
        // Resuming, regaining focus and the delayed call may all come after one press. The first
        // of them clears the flag and is paid, the others find nothing due.
        if (!std::exchange(isClaimAction, false)) return false;
        ClaimWithoutAnim({RewardType::Item, Constants::GOLD_ID, VantorRater::GetSoft()});
        ClaimWithoutAnim({RewardType::Item, Constants::DIAMOND_ID, VantorRater::GetHard()});
        return true;
    }
    // The focus moves along with the stage, or it would stay on a button that has just been
    // hidden.
    void ShowStage(const Ref<Object>& shown) {
        for (const Ref<Object>& stage : {ask, write, thanks}) stage->SetActive(stage == shown);
        global<Focus>().Select(shown->GetBelow<Selectable>());
    }
    // Shows only rewards above zero: with 50 gold and no diamonds the gold stands alone. With
    // neither, the stage is rearranged to promise nothing. Stars may be absent from a stage, but a
    // child "Text" is needed in each, even in "write", whose words stay as they are.
    void ShowRewards(const Ref<Object>& stage) const {
        const std::pair<const char*, int> rewards[] = {{"Rewards/Gold", VantorRater::GetSoft()},
                                                       {"Rewards/Diamonds", VantorRater::GetHard()}};
        for (const auto& [name, amount] : rewards) {
            const Ref<Object> reward = stage->FindChild(name);
            reward->SetActive(amount > 0);
            reward->FindChild("Number")->Get<StringLabelTMP>()->RefreshText(ToStringCurrency(amount));
        }
        if (VantorRater::GetSoft() > 0 || VantorRater::GetHard() > 0) return;
        if (const Ref<Object> stars = stage->FindChild("Stars")) {  // the header takes their place
            stars->SetActive(false);
            const Ref<Rectangle> header = stage->FindChild("Header")->Get<Rectangle>();
            header->at = stars->Get<Rectangle>()->at;
            // The position is written directly, so the rectangle has to be told of it.
            header->Changed();
        }
        const Ref<StringLabelTMP> text = stage->FindChild("Text")->Get<StringLabelTMP>();
        if (stage == ask) text->RefreshWithId("rater_7");
        if (stage == thanks) text->RefreshWithId("rater_8");
    }
    void CloseAction() {
        TakeReward();  // who closes it while the page opens has earned it too
        // Only a popup closed without rating, writing or claiming is reported as no action.
        if (!wasClaimed && !isRateAction) VantorRater::NoAction();
        if (!isRateAction) return;
        // The change of both amounts is announced here, when the popup goes, and not at the claim.
        for (const int item : {Constants::GOLD_ID, Constants::DIAMOND_ID}) PlayerItems::Changed(item).Raise();
    }

    bool wasClaimed = false, isClaimAction = false, isRateAction = false;
};
DESCRIBE(RaterPopup, Popup) {
    FIELDS(ask, write, thanks, words);
    OPERATIONS(Write, Rate, SubmitFeedBack, TryClaim, Claim);
}

}
