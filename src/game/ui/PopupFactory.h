// Popups that many screens share, each shown at once. onClose runs whichever way the popup closes, unless the player
// presses the button to try again: then retryAction does.
#pragma once

#include "game/content/ShopItemTypes.h"
#include "game/ui/Popup.h"

namespace game {

struct PopupFactory {
    static void InfoPopup(const StringData& header, const StringData& textData, const std::string& buttonId,
                          Callback<> onClose = {});
    static void InfoPopup(const std::string& headerId, const std::string& textId, const std::string& buttonId,
                          Callback<> onClose = {});
    static void ShowBoostTutorialInfoPopup(const std::string& headerId, const std::string& textId,
                                           const std::string& buttonId, Callback<> onClose);
    static void ShowPowerRechargerInfoPopup(const std::string& text1, const std::string& text2,
                                            const std::string& buttonId, Callback<> onClose);

    static void ErrorPopup(int errorCode, const std::string& headerId, const std::string& errorID,
                           Callback<> onClose = {});
    static void ErrorRetryPopup(int errorCode, const std::string& headerId, const std::string& errorID,
                                Callback<> onClose, Callback<> retryAction);
    static void GenericErrorPopup(int code, Callback<> onClose = {});
    static void GenericErrorRetryPopup(int code, Callback<> onClose, Callback<> retryAction,
                                       const std::string& headerId = "error");
    static void SessionTicketPopup(Callback<> onClose);
    static Ref<Popup> NoInternet(Callback<> closeAction, Callback<> retryAction);
    static void AdInteruptedErrorPopup();

    // These popups ask first: the action runs only when the player confirms.
    static Ref<Popup> ChangeNickPopup(Callback<> changeAction, bool isFree);
    static Ref<Popup> RefillEnergyPopup(int price, Callback<> refillAction);
    static Ref<Popup> FreeItemPopup(Callback<> confirmAction, const StringData& title, const StringData& text,
                                    const Resource<Sprite>& picture);

    static void UnlockedTierNotHighEnoughFogGunPopup(const std::string& text, int tier, Callback<> onClose = {});
    static void InGamePause(Callback<> onClose);
    static Ref<Popup> TapToContinuePopup(float delay, Callback<> onCloseAction);
    static void ShowLoadingPopup();  // until PopupManager::CloseLoadingPopup
    // The search for a match, until the searcher closes it. Its header tells how far it has come.
    static Ref<Popup> ShowPvPLoadingPopup(const std::string& textId, Callback<> onClose);

    // Offers the rows of the shop that bring a missing item: gold, diamonds, arena tags or energy. `cost` is how much
    // of it is asked for. Without a header the popup is named by the item.
    static void ShowNotEnoughResourcePopup(int itemID, int cost, Callback<> onClose = {},
                                           const StringData& header = {});
};

}
