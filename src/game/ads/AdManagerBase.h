// Keeps an interstitial and a video at hand, asking the network for one at a time, and shows them when the
// configuration allows it.
#pragma once

#include "game/ads/AdConfigHandler.h"
#include "game/ads/AdSetter.h"
#include "game/foundation/SingleInstances.h"

#include <deque>

namespace game {

class AdManagerBase : public PersistentComponent<AdManagerBase> {
public:
    void Init(bool usesMock);
    bool IsSetUp() const { return !settingUp.IsRunning(); }
    bool IsInitFinished() const;  // the interstitial for the start is there, or none is to be expected
    void MarkLoaderFinished();    // from now on interstitials are those of the game
    bool AdsEnabled() const;      // interstitials; videos for a reward stay

    bool TryShowEntryInterstitial();
    bool IsEntryOver() const { return !adSetter || adSetter->IsIngameInterstitialMain(); }
    bool CanShowInGameInterstitial(const std::string& trigger) const;
    bool ShowInGameInterstitial(const std::string& trigger);
    void IncrementCountersForTrigger(const std::string& trigger, int amount);

    bool IsRewardedVideoReady() const;
    void ShowRewardedVideo(const std::string& pays);

    std::string GetDebugString() const;  // what holds here, what is there to be shown, and what is asked for

    void EnqueueInterstitialRequest() { EnqueueAdRequest(RequestType::Interstitial); }
    void EnqueueRewardedRequest() { EnqueueAdRequest(RequestType::Rewarded); }
    DESCRIBED(AdManagerBase)

private:
    enum class RequestType { Interstitial, Rewarded };
    Sequence SetUp(AdConfig config, bool usesMock);
    void ListenForEvents();
    void EnqueueAdRequest(RequestType type);
    Sequence WorkOnRequests();
    bool IsLoaded(RequestType type) const;
    bool IsInterstitialReady() const;
    static std::string GetCurrentLocale();

    AdConfigHandler& configHandler = global<AdConfigHandler>();
    std::unique_ptr<IAdSetter> adSetter;  // none for a version without advertisements
    std::deque<RequestType> adRequestQueue;
    Run settingUp, requestingAds;
};

}
