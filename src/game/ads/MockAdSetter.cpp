// Advertisements for developers: each fills the screen until they say how it has ended.
#include "engine/core/Describe.h"
#include "engine/core/Log.h"
#include "engine/core/Scenes.h"
#include "engine/gui/Gui.h"
#include "engine/program/Device.h"
#include "game/ads/AdSetter.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/MenuHold.h"

#include <set>

namespace game {

namespace {

// A full-screen advertisement that Gui draws. An interstitial ends with a press anywhere, a
// rewarded video with one of two buttons, and onClosed gets the outcome.
class MockAd : public Component {
public:
    std::string text;
    bool isRewarded = false;
    Callback<bool> onClosed;
    DESCRIBED(MockAd)

protected:
    void Destroyed() override { hold.reset(); }
    void Gui() override {
        const float width = float(global<Device>().width), height = float(global<Device>().height);
        const gui::Front front;
        const gui::Look large = {.size = 30, .ground = Colour{0.05f, 0.06f, 0.08f, 1}, .isBold = true};
        // The button that covers an interstitial writes the text itself, so the box carries it
        // only for a rewarded video.
        gui::Box(isRewarded ? text : "##ground", {0, 0, width, height}, large);
        if (!isRewarded) {
            if (gui::Button(text, {0, 0, width, height}, large)) End(true);
            return;
        }
        // The two buttons share the width: on a screen of 1000 by 500 each is 500 by 100, and
        // Failure begins at x 500.
        if (gui::Button("Success", {0, 0, width / 2, height / 5})) End(true);
        else if (gui::Button("Failure", {width / 2, 0, width / 2, height / 5})) End(false);
    }

private:
    std::optional<MenuHold> hold{std::in_place};  // keys don't reach what lies behind it

    void End(bool isWatched) {
        Owner().Destroy();
        onClosed(isWatched);
    }
};
DESCRIBE(MockAd, Component) {}

// Plays the network's part with three flags. A fetch sets one after a delay, closing an
// advertisement clears it, and both raise the matching AdsListener events.
class MockAdSetter : public IAdSetter {
public:
    void FetchInterstitial() override {
        const AdsListener& listener = global<AdsListener>();
        // The id and the flag are picked together at the request, so the result still goes to the
        // right interstitial if the main one changes during the delay.
        Load(isEntryMain ? entryId : ingameId, isEntryMain ? entryLoaded : ingameLoaded,
             listener.onInterstitialReceivedEvent, listener.onInterstitialReceiveFailedEvent);
    }
    void ShowInterstitial() override {
        if (!IsInterstitialLoaded()) return;
        const auto close = [this](bool) {
            // Clears both flags, so it doesn't matter whether the main interstitial changed while
            // this one was open. An ingame one that loaded meanwhile has to be fetched again.
            entryLoaded = ingameLoaded = false;
            global<AdsListener>().onInterstitialDismissedEvent.Raise();
        };
        ShowAd("This is an interstitial\nAd unit: " + (isEntryMain ? entryId : ingameId), false, {nullptr, close});
    }
    void FetchRewardedVideo() override {
        const AdsListener& listener = global<AdsListener>();
        Load(rewardedId, rewardedLoaded, listener.onRewardedVideoReceivedEvent,
             listener.onRewardedVideoReceiveFailedEvent);
    }
    void ShowRewardedVideo(const std::string& /*pays*/) override {
        if (rewardedLoaded)
            ShowAd("This is a rewarded vid\nAd unit: " + rewardedId, true,
                   {nullptr, [this](bool isWatched) {
                        // Cleared before the event is raised, so its listeners already find no
                        // video loaded.
                        rewardedLoaded = false;
                        global<AdsListener>().onRewardedVideoDismissedEvent.Raise(isWatched);
                    }});
    }
    bool IsRewardedVideoLoaded() const override { return rewardedLoaded; }

private:
    bool IsCached(bool isEntry) const override { return isEntry ? entryLoaded : ingameLoaded; }
    void Load(const std::string& id, bool& isLoaded, const Event<>& received, const Event<>& failed) {
        // The insertion succeeds only for an id that isn't on its way yet; a second request for it
        // is logged and dropped.
        if (requestedAds.insert(id).second) CoroutineManager::LaunchCoroutine(Receive(id, isLoaded, received, failed));
        else global<Log>().Write("[MockAdLoader] Already waiting for mock interstitial (" + id + "), ignoring request");
    }
    // Takes the id by value because it runs on after Load has returned. isLoaded refers to a
    // member of the setter, which therefore has to live until this ends.
    Sequence Receive(std::string id, bool& isLoaded, const Event<>& received, const Event<>& failed) {
        const MockAds& wanted = global<MockAds>();
        co_await RealSeconds(wanted.mockAdLoadDelay);  // also while a level is paused
        // Taken out before the event is raised, so a listener can ask for the same id again at
        // once.
        requestedAds.erase(id);
        // Read after the delay, so a change to mockAdRequestResult also counts for requests
        // already on their way. A false result clears a flag that was set.
        isLoaded = wanted.mockAdRequestResult;
        (isLoaded ? received : failed).Raise();
    }
    static void ShowAd(const std::string& text, bool isRewarded, Callback<bool> onClosed) {
        const Ref<Object> object = NewObject("MockAd");
        object->KeepAcrossLoads();
        const Ref<MockAd> ad = object->Add<MockAd>();
        ad->text = text;
        ad->isRewarded = isRewarded;
        ad->onClosed = std::move(onClosed);
    }

    bool entryLoaded = false, ingameLoaded = false, rewardedLoaded = false;
    std::set<std::string> requestedAds;  // ids of those that are on their way
};

}

std::unique_ptr<IAdSetter> MakeMockAdSetter() { return std::make_unique<MockAdSetter>(); }

}
