// The menu's options: volumes, the language, which changes on the spot, the whole screen, reminders, and the way to an
// account.
#include "engine/canvas/InputField.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/program/Device.h"
#include "engine/program/Window.h"
#include "engine/text/Paragraph.h"
#include "game/audiovisual/GameQuality.h"
#include "game/audiovisual/SoundManager.h"
#include "game/pages/Notifications.h"
#include "game/pages/OptionsPopup.h"
#include "game/pages/account/PlayfabAccounts.h"
#include "game/pvp/PvPMultiplayerClient.h"
#include "game/services/PlayFabConnection.h"
#include "game/services/PrivacyPolicy.h"
#include "game/ui/PopupManager.h"
#include "game/ui/StringLabelTMP.h"
#include "game/ui/UIButton.h"
#include "online/games/GameService.h"

namespace game {

namespace {

// A language without a case of its own is shown as English. The name is also the key of its tab:
// Created gives it to the tab and Refresh looks for it, so two supported languages must not share
// one.
std::string OwnName(TranslationLanguage language) {
    using enum TranslationLanguage;
    switch (language) {
    case de: return "Deutsch";
    case es: return "Español";
    case jp: return "日本語";
    case ko: return "한국어";
    case pt: return "Português";
    case ru: return "Русский";
    case tr: return "Türkçe";
    default: return "English";
    }
}

}

// Created fills the row of languages and ties each control to its setting. Enabled then brings the
// controls in line with the settings, which may have changed while the popup was closed, and Frame
// follows what can change while it is open.
class MenuOptionsPopup : public OptionsPopup {
public:
    void LinkAction() { PlayfabAccounts::Link(); }
    void OpenPolicy() { PopupManager::Instance()->NewPopup(PopupType::PrivacyPolicy)->Finish(); }

protected:
    void Enabled() override {
        OptionsPopup::Enabled();
        ShowLink();
        fastPicture->Set(GameQuality::IsFast(), false);
        reminders->Set(Notifications::AreWanted(), false);
        rooms->SetText(global<online::Realtime>().address);
        // Without an address for the policy there is nothing to open, so its entry is hidden.
        policy->SetActive(!PrivacyPolicy::GetUrl().empty());
        google->SetActive(!global<online::GameService>().signIn.fails);
    }
    void Frame() override {  // F11 does the same, and popups above this one lead to an account
        // The window decides, not the toggle: when the two differ, flipping the toggle makes it
        // agree.
        if (fullScreen->isOn != global<Window>().IsFullScreen()) fullScreen->Set(!fullScreen->isOn, false);
        // Compares with what ShowLink last showed, so the button is only redone when the identity
        // comes or goes.
        if (isLinked != PlayFabConnection::HasIdentity()) ShowLink();
    }
    void Refresh() override {
        OptionsPopup::Refresh();
        const std::string chosen = OwnName(StringManager::GetCurrentLang());
        // Every child of languages needs a UIButton. Tabs are told apart by their object's name,
        // not by their caption, which may be written differently.
        for (const Ref<Object>& tab : languages->Children()) tab->Get<UIButton>()->ShowChosen(tab->name == chosen);
    }
    void Created() override {
        fullScreen->changed.Add(this, [](bool isOn) { global<Window>().SetFullScreen(isOn); });
        fastPicture->changed.Add(this, [](bool isOn) { GameQuality::SetFast(isOn); });
        reminders->changed.Add(this, &Notifications::SetWanted);
        // The click is tied to the toggles in one place, apart from what each of them sets.
        for (const Ref<Toggle>& toggle : {fullScreen, fastPicture, reminders})
            toggle->changed.Add(this, [](bool) { SoundManager::Play("ButtonSwitch"); });
        rooms->changed.Add(this, &PvPMultiplayerClient::MeetAt);
        const Ref<Object> original = global<Scenes>().FindTemplate("kit/Tab");
        // One tab for each supported language, so a new one in that list appears here by itself.
        // It needs a case in OwnName, or its tab would be called English as well.
        for (const TranslationLanguage language : StringManager::supportedLangs) {
            const Ref<UIButton> button = Copy(original, languages)->Get<UIButton>();
            button->Owner().name = OwnName(language);
            button->SetButtonText(AsWritten(OwnName(language)));  // each language has its own capitals
            // The language is captured by value, because the loop's variable is gone by the time
            // the tab is pressed.
            button->AddListener({this, [language] { StringManager::SwitchTo(language); }});
        }
        version->RefreshWithParams("menu_version", {global<Device>().version});
    }

private:
    void ShowLink() {
        // Remembered for Frame, which would otherwise redo the button in every frame.
        isLinked = PlayFabConnection::HasIdentity();
        linkLoginButton->RefreshWithId(isLinked ? "linked" : "link");
        // Once linked, the button only tells so and is switched off.
        linkLoginButton->SetState(!isLinked);
    }

    Ref<Object> languages;
    Ref<StringLabelTMP> version;
    Ref<UIButton> linkLoginButton;
    Ref<Toggle> fullScreen, fastPicture, reminders;
    Ref<Object> policy, google;  // where there is one
    Ref<InputField> rooms;       // where he meets his friends
    bool isLinked = false;
    DESCRIBED(MenuOptionsPopup)
};
DESCRIBE(MenuOptionsPopup, OptionsPopup) {
    FIELDS(languages, version, linkLoginButton, fullScreen, fastPicture, reminders, policy, google, rooms);
    OPERATIONS(LinkAction, OpenPolicy);
}

}
