// What the game asks other services, and what they say.
#include "engine/core/Settings.h"
#include "engine/program/Device.h"
#include "game/ads/AdManager.h"
#include "game/ads/AdManagerBase.h"
#include "game/ads/AdSetter.h"
#include "game/backend/ConnectionChecker.h"
#include "game/content/TSVData.h"
#include "game/debug/DebugPages.h"
#include "game/services/PrivacyPolicy.h"
#include "game/services/VantorRater.h"
#include "game/ui/PopupManager.h"

namespace game {

namespace {

// Whether there is a connection comes from ConnectionChecker, its kind from Device. A local
// network counts as both wifi and fast, a carrier as mobile only.
void ShowConnection() {
    const Device::Network network = global<Device>().network;
    const bool isLocal = network == Device::Network::Local, isConnected = ConnectionChecker::IsInternet();
    constexpr Colour green{0.5f, 1, 0.5f, 1}, red{1, 0.45f, 0.4f, 1};
    DebugLabel(std::string("Is connected w/ mock: ") + TrueOrFalse(isConnected) + "\n-- Base --\nIs connected?: " +
                   TrueOrFalse(isConnected) + "\nIs wifi connected?: " + TrueOrFalse(isLocal) +
                   "\nIs mobile connected?: " + TrueOrFalse(network == Device::Network::Carrier) +
                   "\nIs fast connected?: " + TrueOrFalse(isLocal),
               isConnected ? green : red);
}

// The rules that hold here are marked with a colour.
void ShowRules(const std::string& text) {
    // Cuts the text into the part before the mark, the marked part and the part after, each in a
    // row of its own. One character on either side of the mark is dropped with the tags:
    // "a\n<color=#EE4422>b</color>\nc" gives the labels a, b and c. Only the first mark is looked
    // for, and a text without one is shown whole.
    const std::string from = "<color=#EE4422>", to = "</color>";
    constexpr Colour colour{0.93f, 0.27f, 0.13f, 1};
    const std::size_t start = text.find(from), end = text.find(to);
    DebugRow();
    if (start == std::string::npos) return DebugLabel(text);
    DebugLabel(text.substr(0, start - 1));
    DebugRow();
    DebugLabel(text.substr(start + from.size(), end - start - from.size()), colour);
    DebugRow();
    DebugLabel(text.substr(end + to.size() + 1));
}

void ShowAds() {
    const auto ads = AdManagerBase::Instance();
    DebugLabel(std::string("Start is over: ") + TrueOrFalse(ads->IsEntryOver()) +
               "\nRewarded: " + TrueOrFalse(ads->IsRewardedVideoReady()));
    // These names refer to the shared MockAds, so a change here holds for whoever reads it next.
    auto& [comes, loadDelay] = global<MockAds>();
    DebugRow();
    if (!global<AdManager>().usesMock) DebugLabel("--ads mock lets you choose how advertisements end");
    else {
        if (DebugButton(comes ? "Mock ads come" : "Mock ads fail to load")) comes = !comes;
        // Nothing entered leaves the delay as it is; an entry that can't be parsed sets it to 3.
        if (const auto seconds = DebugInput("Mock ads load for"); seconds && !ParseCell(*seconds, loadDelay))
            loadDelay = 3;
    }
    ShowRules(ads->GetDebugString());
}

void LeaveSpace() {
    DebugRow();
    DebugLabel("");
}

// With counters of its own: who tries it leaves the player's alone.
void ShowRater() {
    auto& tried = global<VantorRater::Standing>();
    // The names are references into `tried`. The buttons below change it through them, and after a
    // reset they show the new zeros without being bound again.
    auto& [sessions, games, balance, wonInARow, isWindowReady] = tried;
    if (DebugButton("Reset")) {  // who has answered can be asked again from the next start on
        tried = {};
        for (const char* key : {"Rater", "RaterSkips"}) global<Settings>().Remove(key);
        global<Settings>().Flush();
    }
    DebugRow();
    DebugLabel("session: " + std::to_string(sessions));
    if (DebugButton("Add")) ++sessions;
    DebugRow();
    DebugLabel("gameCounter: " + std::to_string(games));
    // A win raises all three counters. A loss counts as a game too, but lowers the balance and
    // ends the row: win, win, lose from zero gives 3 games, balance 1 and 0 in a row.
    if (DebugButton("Add game win")) ++games, ++balance, ++wonInARow;
    if (DebugButton("Add game lose")) ++games, --balance, wonInARow = 0;
    DebugRow();
    DebugLabel("gameBalance: " + std::to_string(balance));
    DebugLabel("wonInARow: " + std::to_string(wonInARow));
    LeaveSpace();
    for (const std::string trigger : {"show_apprater_1", "show_apprater_2"}) {
        DebugRow();
        // Show and CanShowRaterForTrigger get the same `tried`, so the label tells how the
        // button's trigger is judged by this page's counters.
        if (DebugButton("rater trigger: " + trigger)) VantorRater::Show(trigger, tried);
        DebugLabel("trigger " + trigger + ": " + NameOf(VantorRater::CanShowRaterForTrigger(trigger, tried)));
    }
    LeaveSpace();
    DebugRow();
    DebugLabel(VantorRater::GetDebugString(tried));
}

}

void ServicesPage() {
    ShowConnection();
    DebugRow();
    ShowRater();
    DebugRow();
    ShowAds();
    DebugRow();
    if (DebugButton("Privacy policy")) PopupManager::Instance()->NewPopup(PopupType::PrivacyPolicy)->Finish();
    DebugLabel(PrivacyPolicy::GetUrl().empty() ? "it has no address" : PrivacyPolicy::GetUrl());
}

}
