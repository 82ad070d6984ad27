/*
 * Shows one row of the shop as a card, chooses which of four buttons it gets and carries out the
 * press. Init stores the row that nearly everything else reads; Refresh then redraws from the
 * current state, driven by events, a timer and finished purchases. GetButton decides both what is
 * drawn and what a press does, so the two agree. A press goes first to the lesson, then to the
 * panels of crates, and only then to the store, a video, a crate opening or a question about the
 * price. Purchases for real money come back through an event, which raises onPaid.
 */
#include "game/pages/shop/ShopItem.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/core/Describe.h"
#include "engine/core/NamedValues.h"
#include "engine/text/Paragraph.h"
#include "game/ads/AdManager.h"
#include "game/audiovisual/SoundManager.h"
#include "game/content/ItemNames.h"
#include "game/content/LootboxData.h"
#include "game/content/ShopItemData.h"
#include "game/content/TimesAndAmounts.h"
#include "game/economy/AskToPay.h"
#include "game/economy/ClaimReward.h"
#include "game/economy/FreeboxController.h"
#include "game/economy/RewardLook.h"
#include "game/economy/ShopController.h"
#include "game/economy/ShopItems.h"
#include "game/foundation/Constants.h"
#include "game/pages/shop/LootboxPanels.h"
#include "game/pages/shop/LootboxWindow.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PrefsContainer.h"
#include "game/player/ShopTimers.h"
#include "game/services/AnalyticsHelper.h"
#include "game/ui/QualityLook.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"

namespace game {

DESCRIBE(ShopItem, BaseItem) {
    FIELDS(name, picture, ground, amount, description, note, details, pips, best, noAds, marketing, buttons);
    OPERATIONS(ClickAction, ShowDescription);
}

namespace {

// A picture of the row's own wins; without one, the picture of its reward is used through the
// overload for rewards.
Resource<Sprite> PictureOf(const ShopItemData& row) {
    const Resource<Sprite> own = ShopItems::GetPicture(row);
    return own ? own : Resource<Sprite>(PictureOf(ShopItems::GetReward(row)));
}

}

// These handlers may run before Init has given the card a row, so Refresh and the purchase handler
// both check for null.
void ShopItem::Created() {
    global<AdManager>().AdStateChangedEvent.Add(this, [this](bool isReady) {
        hasVideo = isReady;
        Refresh();
    });
    global<ShopTimerEvents>().freeBoxEnded.Add(this, &ShopItem::Refresh);
    PlayerItems::Changed(Constants::ENERGY_ID).Add(this, &ShopItem::Refresh);
    // The event names a product and reaches every card, so each compares it with its own.
    // Purchases with game currency and videos don't raise onPaid.
    global<ShopController::Events>().PurchaseCompleted.Add(this, [this](const std::string& product) {
        if (row && row->IsForMoney() && row->iapID == product) onPaid.Raise();
    });
    CallLater(&ShopItem::Refresh, 1, 1);  // a crate that waits shows its seconds
}

// Only the address is kept, so the row must outlive its use by the card. It may be called again
// with another row.
void ShopItem::Init(const ShopItemData& shown) {
    row = &shown;
    // The event tells only of changes, so the present state is asked for here.
    hasVideo = AdManager::IsRewardedVideoReady();
    Refresh();
    const Ref<ClipPlayer> motion = Owner().Get<ClipPlayer>();
    const bool isBoost = row->type == ShopItemTypes::Boosts, isTag = row->type == ShopItemTypes::PvPCurrency;
    const bool liesStill = isTag || (isBoost && row->shopItemPurchaseItemID == Constants::TIME_WARP_ITEM_ID);
    const std::string clip = liesStill ? "GoodsStill" : "Goods" + NameOf(row->type);
    // The shop calls Init again at each reload; without this the motion would jump back to its
    // start.
    if (motion->IsPlaying(clip)) return;
    motion->Play(clip);
    // Order 0 starts at 0, order 1 at 0.45 and order 2 at 0.9, so neighbours don't move in step.
    motion->SetTime(0.45f * float(row->order));  // each card in its turn
}

bool ShopItem::IsOnSale(const ShopItemData& row) {
    // Refresh reads the crate's data without checking it, so a crate that has none must be kept
    // out here.
    if (row.type == ShopItemTypes::Crates && !ShopItems::GetLootbox(row)) return false;
    return !row.IsForMoney() || ShopController::IsOpen();
}

// The free crate counts as 0 here, as does anything that isn't a crate.
int ShopItem::OwnedCrates() const {
    const bool isCrate = row->type == ShopItemTypes::Crates && !row->IsFreebox();
    return isCrate ? PlayerData::Prefs().itemsBackPack.GetBackpackLootbox(row->shopItemPurchaseItemID) : 0;
}

bool ShopItem::IsWaiting() const { return row->IsFreebox() && !FreeboxController::IsAvailable(); }

// The order matters: a crate with a price shows Open as long as one is in the backpack, and its
// price again at zero. The value is also the index into buttons.
ShopItem::ButtonKind ShopItem::GetButton() const {
    if (row->IsFreebox() || OwnedCrates() > 0) return Open;
    return row->IsForMoney() ? Buy : row->IsForVideo() ? Watch : Pay;
}

void ShopItem::Refresh() {
    if (!row || !Owner().IsActive()) return;
    const bool isCrate = row->type == ShopItemTypes::Crates, isBoost = row->type == ShopItemTypes::Boosts;
    // Quality::All stands for having no quality here, and hides the pips below.
    const Quality quality = isCrate ? ShopItems::GetLootbox(*row)->GetQuality() : Quality::All;
    name->RefreshWithId(row->nameTextID);
    picture->SetSprite(PictureOf(*row));
    const float greyness = IsWaiting() ? 1 : 0;
    // Refresh runs every second, so the picture is told of a change only when the greyness really
    // differs.
    if (std::exchange(picture->effect.x, greyness) != greyness) picture->Changed();
    const RewardedItem reward = ShopItems::GetReward(*row);
    amount->Owner().SetActive(!isCrate);
    amount->RefreshText(reward.GetGain());
    description->Owner().SetActive(isBoost);
    if (isBoost) description->RefreshWithId(row->GetDescriptionID());
    ShowNote(reward.rewardId);
    details->SetActive(isCrate);
    pips->SetActive(quality != Quality::All);
    ShowPips(*pips, quality);
    ground->SetColour(isCrate ? QualityColour(quality, 0.44f) : NamedColour("cardGround"));
    noAds->SetActive(row->noAds);
    marketing->SetActive(row->marketingLabelID != 0);
    marketing->Get<Image>()->SetColour(NamedColour(row->IsMostPopular() ? "popular" : "bargain"));
    // Zero means no label; an ID of 2 reads the text "shopMarketingText_2".
    if (row->marketingLabelID != 0)
        marketing->GetBelow<StringLabelTMP>()->RefreshWithId("shopMarketingText_" +
                                                             std::to_string(row->marketingLabelID));
    ShowButton();
}

// How much of it the player has already: energy that is full can't be bought.
void ShopItem::ShowNote(int itemID) {
    const bool isBoost = row->type == ShopItemTypes::Boosts, isEnergy = row->type == ShopItemTypes::Energy;
    note->Owner().SetActive(isBoost || isEnergy);
    const int owned = PlayerItems::Get(itemID);
    if (isBoost) note->RefreshWithParams("other_item_have_x", {owned});
    if (isEnergy)
        note->RefreshText(GetItemNameData(itemID).text + " " + ToProgress(owned, PlayerItems::GetMost(itemID)));
}

void ShopItem::ShowButton() {
    const ButtonKind kind = GetButton();
    // Exactly one button stays active, the one whose index equals the kind.
    for (std::size_t i = 0; i < buttons.size(); ++i) buttons[i]->Owner().SetActive(int(i) == kind);
    UIButton& shown = *buttons.at(std::size_t(kind));
    switch (kind) {
    case Buy: shown.SetButtonText(ShopController::GetItemPrice(row->iapID, row->shopItemCost)); break;
    case Pay:
        shown.SetButtonText(
            row->GetCostItemID() < 0 ? "" : Price{row->GetCostItemID(), int(ShopItems::GetCost(*row))}.ShortText());
        // A crate is sold by its panel.
        shown.SetState(row->type == ShopItemTypes::Crates || ShopItems::GetDeal(*row).Ask());
        break;
    case Watch:
        shown.SetButtonText(StringManager::Get("button_watch") + StringManager::GetSpriteFormat(0));
        // The button works only if a video is ready and its reward wouldn't be lost.
        shown.SetStateWaking(hasVideo && !ShopItems::WouldBeLost(*row));
        break;
    case Open:
        IsWaiting() ? shown.DeactivateWithAnim() : shown.Activate();
        shown.SetButtonTextData(IsWaiting() ? AsWritten(FormatTime(FreeboxController::GetSecondsToFreeBox()))
                                            : StringManager::GetData("freebox_open_button"));
        break;
    }
    // Must come last, since for a taught card it replaces the text set above.
    LockWhileTaught();
}

bool ShopItem::IsTaught() const {
    const Lesson& lesson = global<Lesson>();
    return row->IsInLesson() && (row->type == ShopItemTypes::Energy ? lesson.givesEnergy : lesson.givesCrate);
}

// Call it after Init, because Refresh decides whether the details are active. With details, the
// way up leads from them to the tab; without, straight from the button.
void ShopItem::LeadUpTo(const Ref<UIButton>& tab) const {
    const bool hasDetails = details->IsActive();  // between them
    for (const Ref<UIButton>& button : buttons) button->above = hasDetails ? nullptr : tab;
    details->Get<UIButton>()->above = tab;
}

void ShopItem::LockWhileTaught() {
    // Goes by the kind of goods alone: while the lesson gives energy, the other energy cards are
    // locked but crates are not.
    const bool isLesson = row->type == ShopItemTypes::Energy
                              ? global<Lesson>().givesEnergy
                              : row->type == ShopItemTypes::Crates && global<Lesson>().givesCrate;
    UIButton& shown = *GetShownButton();
    // The enabling branch is needed too, as it lifts an earlier lock when the lesson has moved on
    // or the card shows another row.
    isLesson && !IsTaught() ? shown.TutorialDisable() : shown.TutorialEnable();
    shown.SetButtonName(!IsTaught()                          ? ""
                        : row->type == ShopItemTypes::Energy ? "EnergyRefillButton"
                                                             : "TutorialLootBox");
    const Ref<UIButton> info = details->Get<UIButton>();
    isLesson ? info->TutorialDisable() : info->TutorialEnable();
    // Shows a price of 0, because TakeTaught gives the reward without payment.
    if (row->type == ShopItemTypes::Energy && IsTaught())
        shown.SetButtonText(Price{row->GetCostItemID(), 0}.ShortText());
}

// The first refill is a gift, and the first crate holds what the lesson goes on with.
bool ShopItem::TakeTaught() {
    if (!IsTaught()) return false;
    if (row->type == ShopItemTypes::Energy) {
        ClaimReward(ShopItems::GetReward(*row));
        Lesson::Tell(Happened::EnergyGiven);
    } else {
        Lesson::Tell(Happened::CrateOpened);
        // OpenLootbox takes nothing itself, so the crate leaves the backpack here. What opens is
        // the tutorial box, not the row's own crate.
        PlayerData::Prefs().itemsBackPack.AddLootbox(row->shopItemPurchaseItemID, -1);
        LootboxWindow::OpenLootbox(Constants::TUTORIAL_BOX);
    }
    Refresh();
    return true;
}

// The lesson comes first because it overrides the price. Waiting is tested before the kinds, as a
// free crate that waits also counts as Open. A crate with none owned goes to its panel; with two
// owned it is Open and one of them is opened.
void ShopItem::ClickAction() {
    if (TakeTaught()) return;
    if (IsWaiting()) return ShowDescription();
    if (row->type == ShopItemTypes::Crates && GetButton() != Open) return ShowDescription();  // it is sold there
    switch (GetButton()) {
    case Buy: return ShopController::Purchase(row->iapID);
    case Watch:
        return AdManager::TryPlayVideoAd({nullptr,
                                          [watched = row](bool wasWatched) {
                                              if (wasWatched) PayForVideo(*watched);
                                          }},
                                         ShopItems::GetReward(*row).GetGain());
    case Open:
        return row->IsFreebox() ? LootboxWindow::OpenFreebox() : LootboxWindow::OpenOwned(row->shopItemPurchaseItemID);
    // The only kind that goes on below; the others have returned.
    case Pay: break;
    }
    const Ref<Popup> question =
        AskToPay(ShopItems::GetDeal(*row),
                 {.header = "buy_confirmation",
                  .what = StringManager::Get(row->nameTextID),
                  .picture = PictureOf(*row),
                  .priceColour = NamedColour("text"),
                  .note = ShopItems::GetReward(*row).GetGain(),
                  .onBought = {this,
                               [this] {
                                   ReportPurchase();
                                   SoundManager::Play("AddItem");
                                   Refresh();
                               }},
                  .notEnough = StringManager::GetData("buy_not_enough", {GetItemNameData(row->GetCostItemID()).text,
                                                                         StringManager::Get(row->nameTextID)})});
    // Whatever he answers, he is done with the popup that told him of missing energy.
    const Ref<Popup> offer = Owner().GetAbove<Popup>();
    // Either may be empty: there may be no question to hook on to, and a card in the shop itself
    // has no popup around it.
    if (question && offer && row->type == ShopItemTypes::Energy)
        question->SetOnClose({offer, [offer] { offer->Close(); }});
}

void ShopItem::ShowDescription() {
    if (row->IsFreebox()) OpenFreeboxPanel();
    else OpenLootboxPanel(row->shopItemPurchaseItemID);
}

void ShopItem::ReportPurchase() const {
    // Runs after the payment, so the diamonds spent are added back to report the balance before
    // it: 70 left after paying 30 gives 100. Other currencies add 0.
    const int paid = row->GetCostItemID() == Constants::DIAMOND_ID ? int(ShopItems::GetCost(*row)) : 0;
    if (const std::string event = row->GetEvent(); !event.empty())
        AnalyticsHelper::Event(event, {{"hard_amount", PlayerItems::Get(Constants::DIAMOND_ID) + paid}});
    if (row->shopItemPurchaseItemID == Constants::EXTERMINATION_ENERGY_ID) ++PlayerData::Prefs().exterminationRefills;
    // Only the row marked for the lesson moves it on; other energy purchases don't.
    if (row->type == ShopItemTypes::Energy && row->IsInLesson()) Lesson::Tell(Happened::EnergyBought);
}

// The card may show another row by then: the store can open while the video runs.
void ShopItem::PayForVideo(const ShopItemData& row) {
    // Static, so it depends on the row handed in and not on the card's own. The switch only
    // chooses the report: the reward is claimed for any type, even one without an event.
    const RewardedItem reward = ShopItems::GetReward(row);
    ClaimForVideo(reward);
    SoundManager::Play("AddItem");
    switch (row.type) {
    case ShopItemTypes::Gold: AnalyticsHelper::Event("ad_watch_soft", {{"reward_amount", reward.amount}}); break;
    case ShopItemTypes::Diamonds: AnalyticsHelper::Event("ad_watch_hard", {{"reward_amount", reward.amount}}); break;
    case ShopItemTypes::Energy: AnalyticsHelper::Event("ad_watch_energy"); break;
    default: break;
    }
}

}
