/*
 * Shows the privacy policy in a window and saves the player's consent. Load runs over several
 * frames: it fetches the text while a bar shows how much has come, falls back on the copy among
 * the game's assets, and hands the result to ParseData, which gives each paragraph a label of its
 * own. AcceptAndClose ends it, from the button or from escape.
 */
#include "game/services/PrivacyPolicy.h"

#include "engine/canvas/Focus.h"
#include "engine/canvas/Graphics.h"
#include "engine/canvas/ScrollView.h"
#include "engine/core/Assets.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/core/Settings.h"
#include "engine/web/Web.h"
#include "game/backend/ConnectionChecker.h"
#include "game/content/ParameterManager.h"
#include "game/ui/StringLabelTMP.h"

namespace game {

namespace {

constexpr const char* acceptedKey = "quendroza";  // misspelt, but players have saved their consent under it

}

std::string PrivacyPolicy::GetUrl() {
    const std::string url = ParameterManager::Get("privacy_policy_url");
    // An address of another kind counts as none, so Load then shows the packaged text without
    // asking.
    return url.starts_with("https://") || url.starts_with("http://") ? url : "";
}

Sequence PrivacyPolicy::Load() {
    initialText->SetActive(false);
    startButton->SetActive(false);
    progress->SetActive(true);
    WebAnswer answer;
    const bool isConnected = ConnectionChecker::IsInternet();
    if (isConnected && !GetUrl().empty()) {
        const auto loaded = std::make_shared<WebProgress>();
        const Answer<WebAnswer> asked = Ask({.address = GetUrl(), .progress = loaded});
        const Ref<Image> bar = progress->FindChild("Value")->Get<Image>();
        for (; !asked.IsGiven(); co_await NextFrame())
            bar->SetFill(float(loaded->received) / float(std::max(loaded->size.load(), 1LL)));
        answer = asked.Get();
    }
    progress->SetActive(false);
    acceptButton->SetActive(true);
    global<Focus>().Select(acceptButton->Get<Selectable>());
    errorText->SetActive(!answer.IsGood());
    // A status of 0 is left when nothing was asked; the error label then keeps the text it already
    // has.
    if (answer.status != 0 && !answer.IsGood()) errorText->GetBelow<StringLabelTMP>()->RefreshWithId("privacy_error");
    ParseData(answer.IsGood() ? answer.body : global<Assets>().Read("Raw/PrivacyPolicy.txt").value_or(""));
    co_await NextFrame();  // then its height is known
    const Ref<ScrollView> list = paragraphPrefab->Owner().GetAbove<ScrollView>();
    scrollBar->SetActive(answer.status != 0 && list->content->Size().y > list->Rect().Size().y);
}

// Paragraphs stand apart by an empty line.
void PrivacyPolicy::ParseData(const std::string& text) {
    std::string plain = text;
    // Otherwise "\r\n\r\n" would not be found as an empty line.
    std::erase(plain, '\r');
    const Ref<Object> holder = paragraphPrefab->Owner().Parent();
    // "a\n\nb" gives "a" from 0 to 1, then "b" from 3 to the end. An empty text still fills the
    // first label, with nothing.
    for (std::size_t start = 0, end = 0; end != std::string::npos; start = end + 2) {
        end = plain.find("\n\n", start);
        const Ref<StringLabelTMP> paragraph = start == 0 ? paragraphPrefab : Copy(paragraphPrefab, holder);
        paragraph->RefreshText(plain.substr(start, end - start));
    }
}

void PrivacyPolicy::AcceptAndClose() {
    global<Settings>().SetInt(acceptedKey, 1);
    Close();
}

DESCRIBE(PrivacyPolicy, Popup) {
    FIELDS(paragraphPrefab, initialText, errorText, startButton, progress, acceptButton, scrollBar);
    OPERATIONS(Begin, AcceptAndClose);
}

}
