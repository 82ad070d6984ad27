/*
 * Sells the content's products through the store and hands the goods to the player. Init creates
 * the Purchaser and opens the store with the catalogue; Purchase then asks the player and starts
 * the buying. What was bought comes back by the store's purchased event, not as a result of Buy,
 * and for a player who is logged in passes through the backend check, ItemPurchased and Confirm in
 * this order. The list of credited transactions in the settings decides whether a purchase is new
 * or a repeated one.
 */
#include "game/economy/ShopController.h"

#include "engine/core/Describe.h"
#include "engine/core/Settings.h"
#include "game/backend/ConnectionChecker.h"
#include "game/backend/PlayFabPurchase.h"
#include "game/content/GameDataHolder.h"
#include "game/content/Gun.h"
#include "game/content/IAPData.h"
#include "game/content/ShopItemData.h"
#include "game/content/SpecialOffer.h"
#include "game/content/StringManager.h"
#include "game/economy/ClaimReward.h"
#include "game/economy/ShopItems.h"
#include "game/economy/SpecialOffers.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/MenuHold.h"
#include "game/foundation/SessionInfo.h"
#include "game/foundation/SingleInstances.h"
#include "game/player/Lesson.h"
#include "game/player/PlayerData.h"
#include "game/player/PlayerItems.h"
#include "game/player/PlayerPrefsController.h"
#include "game/player/PlayerProgress.h"
#include "game/player/PrefsContainer.h"
#include "game/services/AnalyticsHelper.h"
#include "game/services/PlayFabConnection.h"
#include "game/ui/PopupFactory.h"
#include "game/ui/PopupManager.h"
#include "online/store/Store.h"

#include <cmath>

namespace game {

using online::Store;

namespace {

constexpr const char* creditedKey = "CreditedPurchases";  // transactions, each with a blank behind it

// The blanks on both sides let only whole ids match: with "112 13 " stored, 12 isn't found, though
// 112 contains it. This needs transactions without blanks in them.
bool IsCredited(const std::string& transaction) {
    return (" " + global<Settings>().GetText(creditedKey)).find(" " + transaction + " ") != std::string::npos;
}

const ShopItemData* FindRow(const std::string& productId) {
    for (const auto& [id, row] : global<GameDataHolder>().shopItems)
        if (row.IsForMoney() && row.iapID == productId) return &row;
    return nullptr;
}

// A shop row's price comes before that of a special offer; a product with neither counts as 0.
float GetDollars(const std::string& productId) {
    if (const ShopItemData* row = FindRow(productId)) return row->shopItemCost;
    const SpecialOffer* offer = SpecialOffer::FindByIAPId(productId);
    return offer ? offer->expectedPrice : 0;
}

// Each variant becomes a store product of its own, with the price found under the id of the
// product that it belongs to.
std::vector<Store::Product> MakeCatalogue() {
    std::vector<Store::Product> products;
    for (const auto& [id, product] : global<GameDataHolder>().iaps)
        for (const IAPData::SKUVariant& variant : product.skuVariants)
            products.push_back({variant.varId, variant.sku, GetDollars(id), product.consumable});
    return products;
}

// An unknown id gives an empty text, at which Buy stops.
std::string GetVariantID(const std::string& id) {
    const IAPData* product = global<GameDataHolder>().iaps.Find(id);
    return product ? product->GetCurrentVariant().varId : "";
}

// Called before anything is credited: the report tells what the player had.
void Report(const IAPData& product, const std::string& sku) {
    // Until the lesson is over no offer is looked up, so no weapon event is sent.
    const SpecialOffer* offer = global<Lesson>().isOver ? SpecialOffer::FindByIAPId(product.id) : nullptr;
    if (const Gun* gun = offer ? GameDataHolder::GetGun(WeaponType::SniperRifle, offer->gunID) : nullptr)
        AnalyticsHelper::Event("buy_weapon" + std::to_string(gun->gunOrder + 1), {{"currency_type", "special_pack"}});

    PrefsContainer& prefs = PlayerData::Prefs();
    const bool isPack = product.id.find("_pack") != std::string::npos;
    const AnalyticsHelper::Parameters parameters = {
        {"iap_bundle", sku},
        {"last_boss_killed", PlayerProgress::GetTierProgress(prefs.latestTier).GetBossID() - 1},
        {"session_amount", global<SessionInfo>().number},
        {"soft_amount", PlayerItems::Get(Constants::GOLD_ID)},
        {"hard_amount", PlayerItems::Get(Constants::DIAMOND_ID)},
        {"time", std::to_string(Date::Now().ToLocal().ToCalendar().hour)},
        {"view_amount", isPack ? prefs.specialOfferOpenCount : -1}};
    // The flag is tested and set in one step, so the first purchase sends both events and later
    // ones only iap_purchase.
    if (!std::exchange(prefs.firstPurchaseDone, true)) AnalyticsHelper::Event("first_purchase", parameters);
    AnalyticsHelper::Event("iap_purchase", parameters);
}

// When the store repeats a purchase (isNew is false), only lasting goods are given again.
void Credit(const std::string& productId, bool isNew) {
    if (const ShopItemData* row = FindRow(productId)) {
        if (row->noAds) PlayerData::Prefs().noAds = true;
        if (isNew) ClaimReward(ShopItems::GetReward(*row));
    }
    // Not an alternative to the row above: a product that has both a row and an offer is handled
    // by both.
    if (const SpecialOffer* offer = SpecialOffer::FindByIAPId(productId)) SpecialOffers::OfferBought(*offer, isNew);
}

// Credits each transaction once, however often the store repeats it. False: the purchase can't be saved, or this
// version doesn't know the product; a later one may.
bool ItemPurchased(const Store::Purchase& purchase) {
    // The store knows variants, the content knows products: purchase.productId is a variant's id,
    // and the goods are found by product->id.
    const IAPData* product = IAPData::FindIAPByVariant(purchase.productId);
    if (!product || (!FindRow(product->id) && !SpecialOffer::FindByIAPId(product->id))) return false;
    // Must be settled before the transaction is added below; afterwards this purchase would look
    // like a repeated one.
    const bool isNew = !IsCredited(purchase.transaction);
    if (isNew) Report(*product, product->GetVariant(purchase.productId)->sku);
    Credit(product->id, isNew);
    if (isNew) {
        auto& settings = global<Settings>();
        // Added only after Credit, and saved before the caller can confirm, so the store still has
        // the purchase if the game stops in between.
        settings.SetText(creditedKey, settings.GetText(creditedKey) + purchase.transaction + " ");
        PlayerPrefsController::QuickSavePrefs();
        settings.Finish();  // the store forgets the purchase as soon as it is told that the player has it
        PlayFabConnection::KeepCopy();
        global<ShopController::Events>().PurchaseCompleted.Raise(product->id);
    }
    // A repeated transaction gets here too, so that the caller can confirm it at last.
    return global<Settings>().CanBeKept();
}

}

class Purchaser : public PersistentComponent<Purchaser> {
public:
    void AskAndBuy(const std::string& id) { Start(Buy(GetVariantID(id))); }

protected:
    void Created() override {
        global<Store>().purchased.Add(this,
                                      [this](const Store::Purchase& purchase) { Start(ProcessPurchase(purchase)); });
        global<Store>().failed.Add(this, [](int reason) { PopupFactory::GenericErrorPopup(reason); });
    }
    void Frame() override {
        global<Store>().Tell();
        // Compares with the last frame, so the event is raised once for each change, to ready or
        // back.
        if (ShopController::IsReady() != std::exchange(wasReady, ShopController::IsReady()))
            global<ShopController::Events>().onChanged.Raise();
    }

private:
    Sequence Buy(std::string variant) {
        if (variant.empty() || !ShopController::IsOpen()) co_return;
        {
            // The hold ends with this block, before the question is shown.
            const MenuHold hold;  // a second press buys nothing
            co_await Seconds(0.5f);
        }
        // The coroutine is over while the popup is still open, so the two functions share the
        // answer by pointer; a local variable would be gone by then.
        const auto agrees = std::make_shared<bool>(false);
        PopupManager::Instance()
            ->NewPopup(PopupType::Normal)
            ->SetHeader("test_store")
            .SetBodyTemplate("Text")
            .SetBodyLabel("Text", StringManager::GetData("test_store_text", {global<Store>().GetPrice(variant)}))
            .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton, .labelId = "button_cancel"},
                         {.action = {nullptr, [agrees] { *agrees = true; }}, .labelId = "button_ok"}})
            .SetOnClose({nullptr,
                         [agrees, variant] {
                             // Runs when the popup closes, however that happens. Only the OK
                             // button sets agrees, so other ways out count as cancelled.
                             if (*agrees) global<Store>().Buy(variant);
                             else AnalyticsHelper::Event("iap_cancelled", {{"iap_bundle", variant}});
                         }})
            .Finish();
    }

    // The store repeats a purchase until it is confirmed. A player who isn't logged in gets the goods at once; the
    // backend checks the receipt when the store repeats the purchase after a login.
    Sequence ProcessPurchase(Store::Purchase purchase) {
        if (!PlayFabConnection::IsLogged()) {
            // Without a Confirm the store brings the purchase again; the stored transaction then
            // keeps its amounts from being given twice.
            ItemPurchased(purchase);
            co_return;
        }
        // Also decides what the player sees: a repeated purchase is handled here without a loading
        // or error popup.
        const bool isNew = !IsCredited(purchase.transaction);
        if (isNew) PopupFactory::ShowLoadingPopup();
        const Outcome answer = co_await PlayFabPurchase::ProcessPurchase(purchase.productId, purchase.receipt);
        if (isNew) PopupManager::Instance()->CloseLoadingPopup();
        // A used receipt doesn't stop the purchase: the backend may have accepted it in an earlier
        // run that ended before Confirm. The stored transactions then decide whether amounts are
        // given.
        if (!answer.IsGood() && answer.error != ErrorType::ReceiptAlreadyUsed) {
            if (isNew) PopupFactory::GenericErrorPopup(answer.Code());
            co_return;
        }
        if (ItemPurchased(purchase)) global<Store>().Confirm(purchase.transaction);
    }

    bool wasReady = false;
    DESCRIBED(Purchaser)
};
DESCRIBE(Purchaser, Component) {}

namespace {

Sequence StartOnceOnline() {
    co_await Until(&ConnectionChecker::IsInternet);
    ShopController::Init();
}

}

void ShopController::Init() {
    if (IsReady()) return;
    // Creates the listener before the store opens, so that it doesn't miss a purchase which the
    // store brings up again.
    Purchaser::Instance();
    global<Store>().Open(MakeCatalogue());
}
void ShopController::LateInit() { CoroutineManager::LaunchCoroutine(StartOnceOnline()); }
bool ShopController::IsReady() { return global<Store>().open.HasSucceeded(); }
bool ShopController::IsOpen() { return global<Store>().IsSelling(); }

void ShopController::Purchase(const std::string& id) { Purchaser::Instance()->AskAndBuy(id); }

std::string ShopController::GetItemPrice(const std::string& id, float expected) {
    const std::string price = global<Store>().GetPrice(GetVariantID(id));
    // The store's own text goes first. Without it the expected price is rounded to cents: 4.9899
    // becomes 499 / 100, shown as "$4.99".
    if (!price.empty()) return price;
    std::string dollars = TextArgument(std::round(expected * 100) / 100).text;
    if (dollars.starts_with('0')) dollars.erase(0, 1);  // "$.99"
    return "$" + dollars;
}

}
