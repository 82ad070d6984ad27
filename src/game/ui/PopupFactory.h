// Popups that many screens share, each shown at once. onClose runs whichever way the popup closes; in place of it, who
// presses the button to try again starts retryAction.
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

    // They ask first; only who confirms starts the action.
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

    // By the item that is missing: gold, diamonds, arena tags or energy, each with rows of the shop that bring it.
    // `cost` is how much of it is asked for. Without a header it is called by what is missing.
    static void ShowNotEnoughResourcePopup(int itemID, int cost, Callback<> onClose = {},
                                           const StringData& header = {});
};

}
