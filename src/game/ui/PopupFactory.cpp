#include "game/ui/PopupFactory.h"

#include "game/economy/EnergyManager.h"
#include "game/foundation/Constants.h"
#include "game/foundation/GlobalHelper.h"
#include "game/modes/ExterminationEnergyManager.h"
#include "game/services/AnalyticsHelper.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringManager.h"
#include "game/ui/TapToContinuePopup.h"

namespace game {

namespace {

using Variant = PopupButtonParams::Variant;

Popup& NewBox(const StringData& header, const StringData& text, std::vector<PopupButtonParams> buttons, int holder = 2,
              int body = 19) {
    return PopupManager::Instance()
        ->NewPopup(PopupType::Normal, holder)
        ->SetHeader(header)
        .SetBodyTemplate(body)
        .SetBodyLabel(0, text)
        .SetButtons(std::move(buttons));
}

StringData Text(const std::string& id) { return id.empty() ? StringData() : StringManager::GetData(id); }
StringData DescribeError(int code) { return StringManager::GetData("generic_error_description1", {code}); }

PopupButtonParams Continue(Callback<> action) { return {.action = std::move(action), .labelId = "button_continue"}; }

std::vector<PopupButtonParams> LeaveOrRetry(const std::string& leaveId, Callback<> onLeave, Callback<> onRetry) {
    return {{.variant = Variant::BlueButton, .action = std::move(onLeave), .labelId = leaveId},
            {.action = std::move(onRetry), .labelId = "button_retry"}};
}

void ReportError(int code) { AnalyticsHelper::Event("error_popup", {{"error_code", code}}); }

}

void PopupFactory::InfoPopup(const StringData& header, const StringData& textData, const std::string& buttonId,
                             Callback<> onClose, int templateID) {
    NewBox(header, textData, {{.labelId = buttonId}}, 2, templateID).SetOnClose(std::move(onClose)).Finish();
}

void PopupFactory::InfoPopup(const std::string& headerId, const std::string& textId, const std::string& buttonId,
                             Callback<> onClose, int templateID) {
    InfoPopup(Text(headerId), Text(textId), buttonId, std::move(onClose), templateID);
}

void PopupFactory::ShowBoostTutorialInfoPopup(const std::string& headerId, const std::string& textId,
                                              const std::string& buttonId, Callback<> onClose) {
    NewBox(Text(headerId), Text(textId), {{.labelId = buttonId}})
        .SetCloseableViaEscape(false)
        .SetOnClose(std::move(onClose))
        .Finish();
}

void PopupFactory::ShowPowerRechargerInfoPopup(const std::string& text1, const std::string& text2,
                                               const std::string& buttonId, Callback<> onClose) {
    NewBox({}, StringManager::Get(text1) + "\n" + StringManager::Get(text2), {{.labelId = buttonId}}, 3)
        .SetCloseableViaEscape(false)
        .SetOnClose(std::move(onClose))
        .Finish();
}

void PopupFactory::ErrorPopup(int errorCode, const std::string& headerId, const std::string& errorID,
                              Callback<> onClose) {
    ReportError(errorCode);
    NewBox(Text(headerId), Text(errorID), {Continue(std::move(onClose))}).Finish();
}

void PopupFactory::ErrorRetryPopup(int errorCode, const std::string& headerId, const std::string& errorID,
                                   Callback<> onClose, Callback<> retryAction) {
    ReportError(errorCode);
    NewBox(Text(headerId), Text(errorID), LeaveOrRetry("button_continue", std::move(onClose), std::move(retryAction)))
        .Finish();
}

void PopupFactory::GenericErrorPopup(int code, Callback<> onClose) {
    ReportError(code);
    NewBox(Text("error"), DescribeError(code), {Continue(std::move(onClose))}).Finish();
}

void PopupFactory::GenericErrorRetryPopup(int code, Callback<> onClose, Callback<> retryAction) {
    ReportError(code);
    NewBox(Text("error"), DescribeError(code),
           LeaveOrRetry("button_continue", std::move(onClose), std::move(retryAction)))
        .Finish();
}

void PopupFactory::SessionTicketPopup(Callback<> onClose) {
    constexpr int wrongSessionTicket = 25;
    ReportError(wrongSessionTicket);
    NewBox(Text("another_device_error_title"), Text("another_device_error_description"), {Continue(std::move(onClose))},
           3)
        .Finish();
}

Ref<Popup> PopupFactory::NoInternet(Callback<> closeAction, Callback<> retryAction) {
    return NewBox(Text("no_internet_connection_title"), Text("no_internet_connection_description"),
                  LeaveOrRetry("button_cancel", std::move(closeAction), std::move(retryAction)), 0, 23)
        .Finish();
}

void PopupFactory::AdInteruptedErrorPopup() {
    ErrorPopup(Constants::AD_INTERUPTED_ERROR_CODE, "ad_error", "ad_error_description2");
}

void PopupFactory::UnlockedTierNotHighEnoughFogGunPopup(const std::string& text, int tier, Callback<> onClose) {
    NewBox({}, StringManager::GetData(text, {tier}), {Continue(std::move(onClose))}, 4, 24).Finish();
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
    manager->KeepLoadingPopup(manager->NewPopup(PopupType::LoadingPopup)
                                  ->SetCloseableViaButtons(false)
                                  .SetCloseableViaEscape(false)
                                  .Finish());
}

void PopupFactory::TapToContinuePopup(float delay, Callback<> onCloseAction) {
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::TapToContinuePopup);
    popup->As<game::TapToContinuePopup>()->SetTapDelay(delay).SetOnClose(std::move(onCloseAction)).Finish();
}

void PopupFactory::ShowNotEnoughResourcePopup(int itemID, int /*cost*/, Callback<> onClose) {
    const auto header = [&]() -> std::string {
        switch (itemID) {
        case Constants::DIAMOND_ID: return "popup_insufficient_diamonds";
        case Constants::GOLD_ID: return "popup_insufficient_gold";
        case Constants::PVP_CURRENCY: return "not_enough_pvp_currency_title";
        case Constants::ENERGY_ID:
        case Constants::EXTERMINATION_ENERGY_ID: return "popup_insufficient_energy";
        default: return "";
        }
    }();
    if (header.empty()) return;
    if (header != "popup_insufficient_energy") {
        NewBox(Text(header), {}, {Continue({})}).SetOnClose(std::move(onClose)).Finish();
        return;
    }
    const float wait = itemID == Constants::ENERGY_ID ? global<EnergyManager>().GetTimeLeft()
                                                      : global<ExterminationEnergyManager>().GetTimeLeft();
    NewBox(Text(header).text + StringManager::GetSpriteFormat(itemID),
           StringManager::GetData("menu_energy_wait", {GlobalHelper::FormatTime(wait)}), {Continue({})})
        .SetOnClose(std::move(onClose))
        .Finish();
}

}
