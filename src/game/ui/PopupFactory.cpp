/*
 * Builds the popups that many screens share and shows them. Boxes start in NewBox, which makes a
 * Normal popup and fills its header and body; buttons and callbacks are added next, by NewMessage,
 * AskToRetry or NewQuestion where one of them fits, and Finish comes last, as the popup isn't on
 * the manager's stack before it. The pause, loading and tap popups skip NewBox and use templates
 * of their own types. Methods that are given an error code also send it to analytics before the
 * box is made.
 */
#include "game/ui/PopupFactory.h"

#include "engine/program/Device.h"
#include "game/backend/PlayFabAuthentication.h"
#include "game/content/StringManager.h"
#include "game/foundation/Constants.h"
#include "game/ui/PopupManager.h"
#include "game/ui/TapToContinuePopup.h"
#include "online/analytics/Analytics.h"

namespace game {

namespace {

// The order of the fields matters: body's default reads header, which must be set before it. With
// a header and no body named it becomes "Text", without a header "TextAlone". A body that is
// named, such as "Gift", overrides both.
struct Box {
    StringData header = {}, text = {};
    std::string body = header.text.empty() ? "TextAlone" : "Text";
    int holder = 2;  // of PopupManager, by its number
};

// The popup comes back unfinished, so the caller can go on setting it and must call Finish. An
// empty text hides the label instead of leaving what the template has in it.
Popup& NewBox(const Box& box) {
    Popup& popup = PopupManager::Instance()->NewPopup(PopupType::Normal, box.holder)->SetHeader(box.header);
    popup.SetBodyTemplate(box.body);
    return box.text.text.empty() ? popup.HideBodyLabel("Text") : popup.SetBodyLabel("Text", box.text);
}

// Kept globally so that SessionTicketPopup can find the popup it made in an earlier call.
struct ToldOfSession {
    Ref<Popup> popup;  // one for all calls of the service that were refused
};

// An empty id gives empty data without asking StringManager; NewBox takes that as no header or no
// text.
StringData Text(const std::string& id) { return id.empty() ? StringData() : StringManager::GetData(id); }
// A failed save names the device's folder in its text. Any other code is put into the generic text
// as a number, so 25 is shown to the player as 25.
StringData DescribeError(int code) {
    if (code == int(ErrorType::NotSaved)) return StringManager::GetData("not_saved_text", {global<Device>().folder});
    return StringManager::GetData("generic_error_description1", {code});
}

// A box with one button. onClose runs whichever way the box closes.
Popup& NewMessage(const Box& box, Callback<> onClose, const std::string& buttonId = "button_continue") {
    // The button has no action of its own; the caller learns of the answer through onClose alone.
    return NewBox(box).SetButtons({{.labelId = buttonId}}).SetOnClose(std::move(onClose));
}

// Whichever way the box closes: unless its button to try again was pressed, onLeave runs.
Popup& AskToRetry(Popup& box, const std::string& leaveId, Callback<> onLeave, Callback<> onRetry) {
    // The button and onClose both outlive this call and must see the same flag, hence the shared
    // pointer. The retry button only sets it; the choice falls when the box closes. So the cancel
    // button, which has no action, and the back key both end in onLeave, and onRetry never runs
    // while the box still stands.
    const auto retries = std::make_shared<bool>(false);
    return box
        .SetButtons({{.variant = PopupButtonParams::Variant::BlueButton, .labelId = leaveId},
                     {.action = {nullptr, [retries] { *retries = true; }}, .labelId = "button_retry"}})
        .SetOnClose({nullptr, [retries, onLeave = std::move(onLeave), onRetry = std::move(onRetry)] {
                         // Exactly one of the two is chosen, and an empty callback is passed over.
                         const Callback<>& wanted = *retries ? onRetry : onLeave;
                         if (wanted.CanBeRaised()) wanted();
                     }});
}

// onConfirm belongs to the confirm button and not to onClose, so closing the box in another way
// leaves it unrun. isYellow gives confirm the yellow button and cancel the blue one; false swaps
// the colours, not the places.
Popup& NewQuestion(const StringData& consequence, int holder, Callback<> onConfirm, bool isYellow) {
    using enum PopupButtonParams::Variant;
    return NewBox({.text = Text("mod_sure"), .body = "Confirmation", .holder = holder})
        .SetBodyLabel("Note", consequence)
        .SetButtons({{.variant = isYellow ? BlueButton : YellowButton, .labelId = "button_cancel"},
                     {.variant = isYellow ? YellowButton : BlueButton,
                      .action = std::move(onConfirm),
                      .labelId = "button_confirm"}})
        .FlipBG();
}

// The player's PlayFab id goes along with the code.
void ReportError(int code) {
    global<online::Analytics>().Send(
        {"error_popup", {{"error_code", code}, {"playfab_id", global<PlayFabAuthentication>().playFabId}}});
}

}

void PopupFactory::InfoPopup(const StringData& header, const StringData& textData, const std::string& buttonId,
                             Callback<> onClose) {
    // The body isn't named, so the header decides it: an empty one gives "TextAlone".
    NewMessage({header, textData}, std::move(onClose), buttonId).Finish();
}

void PopupFactory::InfoPopup(const std::string& headerId, const std::string& textId, const std::string& buttonId,
                             Callback<> onClose) {
    // Looks both ids up and calls the overload above; either may be empty.
    InfoPopup(Text(headerId), Text(textId), buttonId, std::move(onClose));
}

void PopupFactory::ShowBoostTutorialInfoPopup(const std::string& headerId, const std::string& textId,
                                              const std::string& buttonId, Callback<> onClose) {
    // The back key is shut off, so the player has to use the button.
    NewMessage({Text(headerId), Text(textId)}, std::move(onClose), buttonId).SetCloseableViaEscape(false).Finish();
}

void PopupFactory::ShowPowerRechargerInfoPopup(const std::string& text1, const std::string& text2,
                                               const std::string& buttonId, Callback<> onClose) {
    // Both texts are looked up first and joined by a line break into one label. There is no
    // header, so the body is "TextAlone".
    NewMessage({.text = StringManager::Get(text1) + "\n" + StringManager::Get(text2), .holder = 3}, std::move(onClose),
               buttonId)
        .SetCloseableViaEscape(false)
        .Finish();
}

void PopupFactory::ErrorPopup(int errorCode, const std::string& headerId, const std::string& errorID,
                              Callback<> onClose) {
    // Here the code goes to analytics only; the player reads the texts of the given ids.
    ReportError(errorCode);
    NewMessage({Text(headerId), Text(errorID)}, std::move(onClose)).Finish();
}

void PopupFactory::ErrorRetryPopup(int errorCode, const std::string& headerId, const std::string& errorID,
                                   Callback<> onClose, Callback<> retryAction) {
    ReportError(errorCode);
    AskToRetry(NewBox({Text(headerId), Text(errorID)}), "button_continue", std::move(onClose), std::move(retryAction))
        .Finish();
}

void PopupFactory::GenericErrorPopup(int code, Callback<> onClose) {
    ReportError(code);
    NewMessage({Text("error"), DescribeError(code)}, std::move(onClose)).Finish();
}

void PopupFactory::GenericErrorRetryPopup(int code, Callback<> onClose, Callback<> retryAction,
                                          const std::string& headerId) {
    ReportError(code);
    AskToRetry(NewBox({Text(headerId), DescribeError(code)}), "button_continue", std::move(onClose),
               std::move(retryAction))
        .Finish();
}

void PopupFactory::SessionTicketPopup(Callback<> onClose) {
    constexpr int wrongSessionTicket = 25;
    // A reference, so that the assignment below stores the new popup for the next call.
    Ref<Popup>& told = global<ToldOfSession>().popup;
    // Several calls can be refused at about the same time. While the first popup stands, a later
    // call only hands it its onClose: no second box and no second report. One that is already
    // closing no longer counts, and a new one is made.
    if (told && !told->WillClose()) return void(told->SetOnClose(std::move(onClose)));
    ReportError(wrongSessionTicket);
    told = NewMessage({.header = Text("another_device_error_title"),
                       .text = Text("another_device_error_description"),
                       .holder = 3},
                      std::move(onClose))
               .Finish();
}

// The body is named because the header alone would choose "Text". The popup that comes back is
// already shown.
Ref<Popup> PopupFactory::NoInternet(Callback<> closeAction, Callback<> retryAction) {
    return AskToRetry(NewBox({.header = Text("no_internet_connection_title"),
                              .text = Text("no_internet_connection_description"),
                              .body = "Warning",
                              .holder = 0}),
                      "button_cancel", std::move(closeAction), std::move(retryAction))
        .Finish();
}

void PopupFactory::AdInteruptedErrorPopup() {
    ErrorPopup(Constants::AD_INTERUPTED_ERROR_CODE, "ad_error", "ad_error_description2");
}

Ref<Popup> PopupFactory::ChangeNickPopup(Callback<> changeAction, bool isFree) {
    // Only written into the note; nothing is charged here.
    constexpr int price = 10;
    const StringData consequence = isFree ? StringManager::ColoredText(StringManager::Get("nick_free"), {1, 0, 0, 1})
                                          : StringManager::GetData("nick_warning_paid", {price});
    // False makes confirm blue and cancel yellow, the reverse of RefillEnergyPopup.
    return NewQuestion(consequence, 0, std::move(changeAction), false).SetTopBarVisibility(true).Finish();
}

Ref<Popup> PopupFactory::RefillEnergyPopup(int price, Callback<> refillAction) {
    return NewQuestion(StringManager::GetData("refill_for", {price}), 1, std::move(refillAction), true).Finish();
}

Ref<Popup> PopupFactory::FreeItemPopup(Callback<> confirmAction, const StringData& title, const StringData& text,
                                       const Resource<Sprite>& picture) {
    // The title goes into the body's "Text" label and not into a header; "Note" takes the longer
    // text.
    return NewBox({.text = title, .body = "Gift", .holder = 0})
        .SetBodyLabel("Note", text)
        .SetBodyImage("Picture", picture)
        .SetButtons({{.action = std::move(confirmAction), .labelId = "button_confirm"}})
        .FlipBG()
        .Finish();
}

void PopupFactory::UnlockedTierNotHighEnoughFogGunPopup(const std::string& text, int tier, Callback<> onClose) {
    NewMessage({.text = StringManager::GetData(text, {tier}), .holder = 4}, std::move(onClose)).Finish();
}

void PopupFactory::InGamePause(Callback<> onClose) {
    // A press on one of its buttons doesn't close this popup by itself.
    PopupManager::Instance()
        ->NewPopup(PopupType::IngameOptions)
        ->SetCloseableViaButtons(false)
        .SetOnClose(std::move(onClose))
        .Finish();
}

void PopupFactory::ShowLoadingPopup() {
    const Ref<PopupManager> manager = PopupManager::Instance();
    // The new popup is finished before KeepLoadingPopup closes the earlier one, so the new one is
    // on the stack before the old one leaves it.
    manager->KeepLoadingPopup(manager->NewPopup(PopupType::LoadingPopup)->Finish());
}

Ref<Popup> PopupFactory::ShowPvPLoadingPopup(const std::string& textId, Callback<> onClose) {
    // Not handed to KeepLoadingPopup, so CloseLoadingPopup won't close it; the caller has to keep
    // the result.
    return PopupManager::Instance()
        ->NewPopup(PopupType::PvPLoadingPopup)
        ->SetHeader(textId)
        .SetOnClose(std::move(onClose))
        .Finish();
}

Ref<Popup> PopupFactory::TapToContinuePopup(float delay, Callback<> onCloseAction) {
    const Ref<Popup> popup = PopupManager::Instance()->NewPopup(PopupType::TapToContinuePopup);
    // The namespace is needed, as the bare name means this method here. SetTapDelay comes first
    // because the setters of Popup return a plain Popup.
    return popup->As<game::TapToContinuePopup>()
        ->SetTapDelay(delay)
        .SetBlendState(false)
        .SetOnClose(std::move(onCloseAction))
        .Finish();
}

}
