// One way to get and to show advertisements. There are two interstitials, for the start and for the game; calls act on
// the one that is the main one at present.
#pragma once

#include "engine/core/Event.h"
#include "engine/core/Global.h"
#include "game/content/ParameterManager.h"

#include <memory>
#include <string>

namespace game {

using namespace engine;

struct AdsListener {  // what a network tells, on the main thread
    Event<> onInterstitialReceivedEvent, onInterstitialReceiveFailedEvent, onInterstitialDismissedEvent;
    Event<> onRewardedVideoReceivedEvent, onRewardedVideoReceiveFailedEvent;
    Event<bool> onRewardedVideoDismissedEvent;  // whether it was watched to its end; once for each
};

class IAdSetter {
public:
    virtual ~IAdSetter() = default;
    virtual void FetchInterstitial() = 0;
    virtual void ShowInterstitial() = 0;
    bool IsInterstitialLoaded() const { return IsCached(isEntryMain); }
    virtual void FetchRewardedVideo() = 0;
    virtual void ShowRewardedVideo(const std::string& pays) = 0;
    virtual bool IsRewardedVideoLoaded() const = 0;

    void SwitchMainInterstitialToIngame() { isEntryMain = false; }
    bool IsIngameInterstitialMain() const { return !isEntryMain; }

    std::string GetDebugString() const;  // what is there to be shown

protected:
    virtual bool IsCached(bool isEntry) const = 0;

    // The network's ids for the placements. A placement without one stays empty.
    const std::string entryId = ParameterManager::Get("ads_admob_fs_entry"),
                      ingameId = ParameterManager::Get("ads_admob_fs_ingame"),
                      rewardedId = ParameterManager::Get("ads_admob_fs_video");
    bool isEntryMain = true;
};

std::unique_ptr<IAdSetter> MakeAdMobAdSetter(const std::string& maxContentRating);

struct MockAds {                      // for developers: they choose how each ends
    bool mockAdRequestResult = true;  // whether one comes when it is asked for
    float mockAdLoadDelay = 3;        // seconds
};
std::unique_ptr<IAdSetter> MakeMockAdSetter();

}
