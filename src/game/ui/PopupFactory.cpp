#include "game/ui/PopupFactory.h"

#include "engine/core/NamedValues.h"
#include "engine/program/Device.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"
#include "game/pages/account/SyncAccountsPopup.h"
#include "game/services/AnalyticsHelper.h"
#include "game/ui/PopupManager.h"
#include "game/ui/TapToContinuePopup.h"

namespace game {

namespace {

Popup& NewBox(const StringData& header, const StringData& text, int holder = 2, int body = 19) {
    if (body == 19 && header.text.empty()) body = 24;  // keeps its text from the upper edge
    Popup& box = PopupManager::Instance()->NewPopup(PopupType::Normal, holder)->SetHeader(header).SetBodyTemplate(body);
    return text.text.empty() ? box.HideBodyLabel(0) : box.SetBodyLabel(0, text);
}

StringData Text(const std::string& id) { return id.empty() ? StringData() : StringManager::GetData(id); }
StringData DescribeError(int code) {
    if (code == int(ErrorType::NotSaved)) return StringManager::GetData("not_saved_text", {global<Device>().folder});
    return StringManager::GetData("generic_error_description1", {code});
}

// One button; onClose runs whichever way it closes.
Popup& NewMessage(const StringData& header, const StringData& text, Callback<> onClose, int holder = 2, int body = 19,
                  const std::string& buttonId = "button_continue") {
    return NewBox(header, text, holder, body).SetButtons({{.labelId = buttonId}}).SetOnClose(std::move(onClose));
}

// Who does not try again leaves, whichever way it closes.
Popup& AskToRetry(Popup& box, const std::string& leaveId, Callback<> onLeave, Callback<> onRetry) {
    const auto retries = std::make_shared<bool>(false);
    return box
        .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton, .labelId = leaveId},
                     {.action = {nullptr, [retries] { *retries = true; }}, .labelId = "button_retry"}})
        .SetOnClose({nullptr, [retries, onLeave = std::move(onLeave), onRetry = std::move(onRetry)] {
                         const Callback<>& wanted = *retries ? onRetry : onLeave;
                         if (wanted.CanBeRaised()) wanted();
                     }});
}

Popup& NewQuestion(const StringData& consequence, int holder, Callback<> onConfirm, bool isYellow) {
    using enum PopupButtonParams::Variant;
    return NewBox({}, Text("mod_sure"), holder, 15)
        .SetBodyLabel(1, consequence)
        .SetButtons({{.variant = isYellow ? BlueButton : YellowButton, .labelId = "button_cancel"},
                     {.variant = isYellow ? YellowButton : BlueButton,
                      .action = std::move(onConfirm),
                      .labelId = "button_confirm"}})
        .FlipBG();
}

void ReportError(int code) {
    AnalyticsHelper::Event("error_popup",
                           {{"error_code", code}, {"playfab_id", global<PlayFabAuthentication>().playFabId}});
}

}

void PopupFactory::InfoPopup(const StringData& header, const StringData& textData, const std::string& buttonId,
                             Callback<> onClose, int templateID) {
    NewMessage(header, textData, std::move(onClose), 2, templateID, buttonId).Finish();
}

void PopupFactory::InfoPopup(const std::string& headerId, const std::string& textId, const std::string& buttonId,
                             Callback<> onClose, int templateID) {
    InfoPopup(Text(headerId), Text(textId), buttonId, std::move(onClose), templateID);
}

void PopupFactory::ShowBoostTutorialInfoPopup(const std::string& headerId, const std::string& textId,
                                              const std::string& buttonId, Callback<> onClose) {
    NewMessage(Text(headerId), Text(textId), std::move(onClose), 2, 19, buttonId).SetCloseableViaEscape(false).Finish();
}

void PopupFactory::ShowPowerRechargerInfoPopup(const std::string& text1, const std::string& text2,
                                               const std::string& buttonId, Callback<> onClose) {
    NewMessage({}, StringManager::Get(text1) + "\n" + StringManager::Get(text2), std::move(onClose), 3, 19, buttonId)
        .SetCloseableViaEscape(false)
        .Finish();
}

void PopupFactory::ErrorPopup(int errorCode, const std::string& headerId, const std::string& errorID,
                              Callback<> onClose) {
    ReportError(errorCode);
    NewMessage(Text(headerId), Text(errorID), std::move(onClose)).Finish();
}

void PopupFactory::ErrorRetryPopup(int errorCode, const std::string& headerId, const std::string& errorID,
                                   Callback<> onClose, Callback<> retryAction) {
    ReportError(errorCode);
    AskToRetry(NewBox(Text(headerId), Text(errorID)), "button_continue", std::move(onClose), std::move(retryAction))
        .Finish();
}

void PopupFactory::GenericErrorPopup(int code, Callback<> onClose) {
    ReportError(code);
    NewMessage(Text("error"), DescribeError(code), std::move(onClose)).Finish();
}

void PopupFactory::GenericErrorRetryPopup(int code, Callback<> onClose, Callback<> retryAction,
                                          const std::string& headerId) {
    ReportError(code);
    AskToRetry(NewBox(Text(headerId), DescribeError(code)), "button_continue", std::move(onClose),
               std::move(retryAction))
        .Finish();
}

void PopupFactory::SessionTicketPopup(Callback<> onClose) {
    constexpr int wrongSessionTicket = 25;
    ReportError(wrongSessionTicket);
    NewMessage(Text("another_device_error_title"), Text("another_device_error_description"), std::move(onClose), 3)
        .Finish();
}

void PopupFactory::ServiceErrorPopup(const Outcome& outcome) {
    outcome.IsPlayedElsewhere() ? SessionTicketPopup(&SyncAccountsPopup::GoToStageMenu)
                                : GenericErrorPopup(outcome.Code());
}

Ref<Popup> PopupFactory::NoInternet(Callback<> closeAction, Callback<> retryAction) {
    return AskToRetry(NewBox(Text("no_internet_connection_title"), Text("no_internet_connection_description"), 0, 23),
                      "button_cancel", std::move(closeAction), std::move(retryAction))
        .Finish();
}

void PopupFactory::AdInteruptedErrorPopup() {
    ErrorPopup(Constants::AD_INTERUPTED_ERROR_CODE, "ad_error", "ad_error_description2");
}

Ref<Popup> PopupFactory::ChangeNickPopup(Callback<> changeAction, bool isFree) {
    constexpr int price = 10;
    const StringData consequence =
        isFree ? StringManager::ColoredText(StringManager::Get("nick_free"), NamedColour("wantedOrgan"))
               : StringManager::GetData("nick_warning_paid", {price});
    return NewQuestion(consequence, 0, std::move(changeAction), false).Finish();
}

Ref<Popup> PopupFactory::RefillEnergyPopup(int price, Callback<> refillAction) {
    return NewQuestion(StringManager::GetData("refill_for", {price}), 1, std::move(refillAction), true).Finish();
}

Ref<Popup> PopupFactory::FreeItemPopup(Callback<> confirmAction, const StringData& title, const StringData& text,
                                       const Resource<Sprite>& picture) {
    return NewBox({}, title, 0, 18)
        .SetBodyLabel(1, text)
        .SetBodyImage(0, picture)
        .SetButtons({{.action = std::move(confirmAction), .labelId = "button_confirm"}})
        .FlipBG()
        .Finish();
}

void PopupFactory::UnlockedTierNotHighEnoughFogGunPopup(const std::string& text, int tier, Callback<> onClose) {
    NewMessage({}, StringManager::GetData(text, {tier}), std::move(onClose), 4, 24).Finish();
}

void PopupFactory::InGamePause(Callback<> onClose) {
    PopupManager::Instance()
        ->NewPopup(PopupType::IngameOptions)
        ->SetCloseableViaButtons(false)
        .SetOnClose(std::move(onClose))
        .Finish();
}

void PopupFactory::ShowLoadingPopup() {
    const Ref<PopupManager> manager = PopupManager::Instance();
    manager->KeepLoadingPopup(manager->NewPopup(PopupType::LoadingPopup)->Finish());
}

Ref<Popup> PopupFactory::ShowPvPLoadingPopup(const std::string& textId, Callback<> onClose) {
    return PopupManager::Instance()
        ->NewPopup(PopupType::PvPLoadingPopup)
        ->SetHeader(textId)
        .SetOnClose(std::move(onClose))
        .Finish();
}

Ref<Popup> PopupFactory::TapToContinuePopup(float delay, Callback<> onCloseAction) {
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::TapToContinuePopup);
    return popup->As<game::TapToContinuePopup>()
        ->SetTapDelay(delay)
        .SetBlendState(false)
        .SetOnClose(std::move(onCloseAction))
        .Finish();
}

}
