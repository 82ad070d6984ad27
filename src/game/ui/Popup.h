// A window that stands before everything else until it is answered. The manager makes it, setters fill it in any order,
// Finish shows it:
//
//     PopupManager::Instance()->NewPopup(PopupType::Normal)->SetHeader("error").SetBodyTemplate("Text")
//         .SetBodyLabel("Text", StringManager::GetData("no_internet"))
//         .SetButtons({{.action = {this, &Shop::Retry}, .labelId = "button_retry"}}).Finish();
//
// Closing: it leaves the stack, its exit plays, onClose runs, its object goes.
#pragma once

#include "engine/canvas/Widgets.h"
#include "game/content/StringData.h"
#include "game/ui/EscapeButtonHandler.h"
#include "game/ui/PopupButtonParams.h"
#include "game/ui/PopupType.h"

namespace game {

class PopupBody;
class StringLabelTMP;
class UIButton;

class Popup : public Component, public IEscapeBackable {
public:
    static constexpr int EscapeButtonIndex = -1, CancelButtonIndex = -2;

    Popup& SetHeader(const std::string& labelId, const TextArguments& parameters = {});  // empty: no header
    Popup& SetHeader(const StringData& labelData);
    Popup& HideHeader();
    Popup& ShowHeader();
    Popup& SetHeaderColor(const Colour& colour);

    Popup& SetBodyTemplate(const std::string& name);
    Popup& SetBodyLabel(std::string_view name, const StringData& textData);
    Popup& SetBodyLabel(std::string_view name, const StringData& textData, const Colour& colour);
    Popup& HideBodyLabel(std::string_view name);
    Ref<StringLabelTMP> GetBodyLabel(std::string_view name) const;
    Popup& SetBodyImage(std::string_view name, const Resource<Sprite>& sprite);
    Popup& SetBodyRawImage(std::string_view name, const Resource<Texture>& texture);

    Popup& SetButtons(std::vector<PopupButtonParams> params);               // new ones
    Popup& SetButtonsExplicitTexts(std::vector<PopupButtonParams> params);  // labelId is the text itself
    Popup& SetButtonDatas(std::vector<PopupButtonParams> params);           // those that the template has
    Popup& SetCancelButton(bool active, Callback<> action = {});            // the cross; an action closes it itself

    Popup& SetCloseableViaEscape(bool closeable);
    Popup& SetCloseableViaButtons(bool closeable);
    Popup& SetVisibleUnderPopup(bool visible);
    Popup& SetBlendState(bool shown);  // the dark sheet under it
    Popup& SetAlwaysOnTop(bool onTop, int priority = -1);
    Popup& SetTopBarVisibility(bool visible);
    Popup& SetOnClose(Callback<> action);  // however it closes
    Popup& SetAnimated(bool entry, bool exit);
    Popup& SetAnimatedExit(bool animated, float exitTime);
    Popup& FlipBG();
    Popup& Finish();

    virtual void Refresh() {}  // what it shows may have changed: the player's state is another one, or the language
    void ButtonAction(int buttonIndex);
    void EscapeButtonAction() override { ButtonAction(EscapeButtonIndex); }
    void Close();
    void ForceClose() { Close(); }
    bool IsActive() const { return Owner().IsActive(); }
    bool WillClose() const { return willClose; }
    bool HasBlend() const { return backgroundParent && showBlend; }

    // For the manager.
    void Init(PopupType popupType, int number);
    void SetupCanvas(int order, const Ref<Camera>& camera);
    void PrepareToShow();
    void SetActive(bool active) { Owner().SetActive(active); }
    bool IsBelow(const Popup& other) const;  // in the order of the stack

    PopupType type = PopupType::Normal;
    int id = 0;  // of its creation, from 1
    bool visibleUnderPopup = true, topBarVisible = false;
    Event<Ref<Popup>> FinalizedEvent, WillCloseEvent, ClosedEvent;

    // Of its template; any may be missing. What isn't given is looked for: Background, Window, Window/Header with
    // Title and Close, Window/Body, Window/Buttons.
    Ref<Object> headerBody, backgroundParent, popupBodyParent, buttonListParent;
    Ref<StringLabelTMP> headerDisplay;
    Ref<Image> background;
    Ref<PopupBody> popupBody;
    std::vector<Ref<UIButton>> buttons;
    Ref<UIButton> cancelButton;
    Ref<Selectable> firstFocus;  // what keys and pad stand on; the last of its new buttons
    float exitAnimationTime = 0.5f;
    DESCRIBED(Popup)

protected:
    void Enabled() override;
    void Disabled() override;

private:
    void FindParts();
    void WireButton(const Ref<UIButton>& button, int index);
    Popup& AddButtons(std::vector<PopupButtonParams> params, bool areTexts);
    void LeadKeysIn();
    Sequence Leave();
    void FinishClosing();

    std::vector<PopupButtonParams> buttonParams;
    Callback<> cancelButtonAction;
    bool willClose = false, showBlend = true, closeableViaEscape = true, closeableViaButtons = true;
    bool hasKeys = false;  // or had them, before another popup
    Ref<Selectable> focusBefore;
    bool alwaysOnTop = false, animatedEntry = false, animatedExit = false;
    int alwaysOnTopPriority = -1;
};

}
