/*
 * Sets up advertising in a coroutine, then keeps asking for an interstitial and a rewarded video
 * so that they are at hand when wanted. Init starts SetUp, which settles the configuration, makes
 * adSetter and queues the first requests. WorkOnRequests takes them from adRequestQueue one at a
 * time, and the events heard in ListenForEvents queue the next after a delay. A null adSetter
 * means that set-up still runs or that this version gets no advertisements; IsSetUp tells the two
 * apart.
 */
#include "game/ads/AdManagerBase.h"

#include "engine/core/Describe.h"
#include "engine/program/Device.h"
#include "game/ads/AdManager.h"
#include "game/backend/ConnectionChecker.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"

namespace game {

void AdManagerBase::Init(bool usesMock) {
    Owner().name = "AdManager";
    const AdConfig config = AdConfig::Load();
    // configHandler has to be ready before SetUp runs, because SetUp asks it whether the entry
    // interstitial is enabled.
    configHandler.Init(config, GetCurrentLocale());
    settingUp = Start(SetUp(config, usesMock));
}

Sequence AdManagerBase::SetUp(AdConfig config, bool usesMock) {
    if (!config.remoteConfigUrl.empty() && ConnectionChecker::IsInternet()) {
        const Run download = CoroutineManager::LaunchCoroutine(AdConfig::Download(config.remoteConfigUrl));
        // Waits frame by frame for at most remoteTimeout seconds. If the download is slower,
        // set-up goes on with the config that Init loaded.
        for (float left = float(config.remoteTimeout); left > 0 && download.IsRunning(); left -= FrameTime())
            co_await NextFrame();
        if (!download.IsRunning()) config = AdConfig::Load();
    }
    // Leaving here keeps adSetter null while IsSetUp becomes true. AdsEnabled then says no, and
    // EnqueueAdRequest drops what it is given.
    if (std::ranges::find(config.appVersionNoAds, Constants::versionCode) != config.appVersionNoAds.end()) co_return;

    ListenForEvents();
    adSetter = usesMock ? MakeMockAdSetter() : MakeAdMobAdSetter(config.GetContentRating());
    // The queue is worked in order, so an enabled entry interstitial goes first, since
    // IsInitFinished waits for it. Otherwise the video goes first, and the switch to the ingame
    // interstitial comes before the requests because a fetch acts on the main one.
    const bool hasEntry = configHandler.IsEntryInterstitialEnabled();
    if (hasEntry) EnqueueInterstitialRequest();
    else adSetter->SwitchMainInterstitialToIngame();
    EnqueueRewardedRequest();
    if (!hasEntry) EnqueueInterstitialRequest();
}

std::string AdManagerBase::GetCurrentLocale() {
    const Device& device = global<Device>();
    return device.language + "-" + device.country;
}

void AdManagerBase::ListenForEvents() {
    auto& network = global<AdsListener>();
    const auto again = [this](void (AdManagerBase::*request)(), float delay) { CallLater(request, delay); };
    // After a dismissal or a failure the ingame interstitial is the main one, and nothing here
    // switches back. A failed entry request is thus not repeated: 10 seconds later the ingame one
    // is asked for instead.
    const auto nextInterstitial = [this, again](float delay) {
        adSetter->SwitchMainInterstitialToIngame();
        again(&AdManagerBase::EnqueueInterstitialRequest, delay);
    };
    network.onInterstitialDismissedEvent.Add(this, [nextInterstitial] { nextInterstitial(2); });
    network.onInterstitialReceiveFailedEvent.Add(this, [nextInterstitial] { nextInterstitial(10); });
    network.onRewardedVideoDismissedEvent.Add(this,
                                              [again](bool) { again(&AdManagerBase::EnqueueRewardedRequest, 2); });
    network.onRewardedVideoReceiveFailedEvent.Add(this, [again] { again(&AdManagerBase::EnqueueRewardedRequest, 10); });
}

// Stays true during set-up, before adSetter exists, unless the player has noAds. Afterwards a null
// adSetter makes it false.
bool AdManagerBase::AdsEnabled() const { return (adSetter || !IsSetUp()) && !PlayerData::Prefs().noAds; }

bool AdManagerBase::IsInitFinished() const {
    if (PlayerData::Prefs().noAds) return true;
    if (!IsSetUp()) return false;
    // Each of these ends the wait for the entry interstitial. A failed load ends it too, as its
    // event makes the ingame one the main one.
    return !adSetter || !configHandler.IsEntryInterstitialEnabled() || adSetter->IsIngameInterstitialMain() ||
           !ConnectionChecker::IsInternet() || IsInterstitialReady();
}

void AdManagerBase::MarkLoaderFinished() {
    if (!adSetter) return;
    adSetter->SwitchMainInterstitialToIngame();
    // After the switch this asks about the ingame interstitial, so a loaded entry one doesn't
    // count. A pending call will queue the request itself.
    const bool isComing = adSetter->IsInterstitialLoaded() || IsCallPending(&AdManagerBase::EnqueueInterstitialRequest);
    if (!isComing) EnqueueInterstitialRequest();
}

// Keeps at most one request of a type. The one being worked on stays at the front until its wait
// is over, so another of its type is dropped until then. A running WorkOnRequests sees new entries
// by itself and is started again only after it has ended.
void AdManagerBase::EnqueueAdRequest(RequestType type) {
    if (!adSetter || std::ranges::find(adRequestQueue, type) != adRequestQueue.end()) return;
    adRequestQueue.push_back(type);
    if (!requestingAds.IsRunning()) requestingAds = Start(WorkOnRequests());
}

// Needs adSetter. WorkOnRequests can rely on it because EnqueueAdRequest lets nothing into the
// queue without one.
bool AdManagerBase::IsLoaded(RequestType type) const {
    return type == RequestType::Interstitial ? adSetter->IsInterstitialLoaded() : adSetter->IsRewardedVideoLoaded();
}

// Asks for one advertisement after another. A request that takes longer goes on beside the next.
Sequence AdManagerBase::WorkOnRequests() {
    constexpr float secondsForRequestTimeout = 3, secondsBetweenQueuedRequests = 1;
    co_await NextFrame();
    while (!adRequestQueue.empty()) {
        const RequestType type = adRequestQueue.front();
        if (!IsLoaded(type))
            type == RequestType::Interstitial ? adSetter->FetchInterstitial() : adSetter->FetchRewardedVideo();
        // Only a finished load ends this wait early. A request that fails at once still takes its
        // 3 seconds, while an advertisement that was there already costs just the pause below.
        for (float left = secondsForRequestTimeout; left > 0 && !IsLoaded(type); left -= FrameTime())
            co_await NextFrame();
        adRequestQueue.pop_front();
        co_await RealSeconds(secondsBetweenQueuedRequests);
    }
}

bool AdManagerBase::IsInterstitialReady() const {
    return adSetter && ConnectionChecker::IsInternet() && adSetter->IsInterstitialLoaded();
}

bool AdManagerBase::TryShowEntryInterstitial() {
    // AdsEnabled can be true during set-up, so it is IsInterstitialReady that keeps a null
    // adSetter from being used below.
    if (!AdsEnabled() || !configHandler.IsEntryInterstitialEnabled() || !IsInterstitialReady()) return false;
    configHandler.ResetCountersOnEntryShow();
    adSetter->ShowInterstitial();
    return true;
}

bool AdManagerBase::CanShowInGameInterstitial(const std::string& trigger) const {
    return AdsEnabled() && configHandler.CanShowIngameInterstitial(trigger) && IsInterstitialReady();
}

bool AdManagerBase::ShowInGameInterstitial(const std::string& trigger) {
    if (!CanShowInGameInterstitial(trigger)) return false;
    adSetter->ShowInterstitial();
    configHandler.ResetCountersOnIngameShow();
    return true;
}

// Counts even without an adSetter. Frequent calls don't pile up requests, since EnqueueAdRequest
// drops a type that is queued already.
void AdManagerBase::IncrementCountersForTrigger(const std::string& trigger, int amount) {
    configHandler.IncrementCountersForTrigger(trigger, amount);
    // The start's request may have been for the other interstitial.
    if (adSetter && !adSetter->IsInterstitialLoaded()) EnqueueInterstitialRequest();
}

bool AdManagerBase::IsRewardedVideoReady() const {
    return adSetter && ConnectionChecker::IsInternet() && adSetter->IsRewardedVideoLoaded();
}

void AdManagerBase::ShowRewardedVideo(const std::string& pays) {
    if (!IsRewardedVideoReady()) return;
    adSetter->ShowRewardedVideo(pays);
    configHandler.DecrementCountersOnVideoShow();
}

std::string IAdSetter::GetDebugString() const {
    const auto line = [](const std::string& name, bool isLoaded) {
        return "\n - " + name + (isLoaded ? ": True" : ": False");
    };
    return "Cached:" + line(isEntryMain ? "[Main] Entry" : "Entry", IsCached(true)) +
           line(isEntryMain ? "Ingame" : "[Main] Ingame", IsCached(false)) + line("Rewarded", IsRewardedVideoLoaded());
}

std::string AdManagerBase::GetDebugString() const {
    const std::string dashes = "\n-------------\n";
    const auto tell = [](bool is) { return is ? "True" : "False"; };
    const auto name = [](RequestType type) { return type == RequestType::Rewarded ? "Rewarded" : "Interstitial"; };
    const AdConfig& config = configHandler.GetConfig();
    std::string text = "Device locale: " + GetCurrentLocale() + dashes + "Config appVersionNoAds: ";
    for (const int version : config.appVersionNoAds) text += std::to_string(version) + ", ";
    // A version counts as blacklisted once set-up has ended without an adSetter; while set-up
    // runs, the answer is still False.
    text += "\nAd Content Filtering: " + config.maxAdContentRating + dashes +
            "Version blacklisted: " + tell(!adSetter && IsSetUp()) + "\nAds enabled: " + tell(AdsEnabled()) +
            "\nUses mock ads: " + tell(adSetter && global<AdManager>().usesMock) + dashes +
            configHandler.GetDebugString() + dashes;
    if (adSetter) text += adSetter->GetDebugString() + dashes;
    text += "Request queue:";
    if (adRequestQueue.empty()) return text + "-";
    // The front request is the one that WorkOnRequests is busy with, so the list of waiting ones
    // starts at index 1.
    text += std::string("Working (") + name(adRequestQueue.front()) + ") | Queued: ";
    for (std::size_t i = 1; i < adRequestQueue.size(); ++i) text += name(adRequestQueue[i]) + std::string(", ");
    return text;
}

DESCRIBE(AdManagerBase, Component) { OPERATIONS(EnqueueInterstitialRequest, EnqueueRewardedRequest); }

}
