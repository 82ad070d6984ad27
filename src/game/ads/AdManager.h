// The game's advertisements: interstitials between levels, and videos for a reward. The network decides when there is a
// next video; online/ads/AdNetwork stands in for it.
//
//     AdManager::TryPlayVideoAd({this, &CrateWindow::OnVideoWatched}, "+50");
#pragma once

#include "engine/core/Sequence.h"

#include <string>

namespace game {

using namespace engine;

struct AdManager {
    // Whether a video for a reward is ready. A page asks when it opens, then its button follows this. Nothing is told
    // when the network goes: a button that is lit tells why no video comes.
    Event<bool> AdStateChangedEvent;

    static void Init();
    static Sequence FinishInit();             // waits until it is known whether there is an interstitial for the start
    static Sequence ShowEntryInterstitial();  // and waits until it has been closed, if one is due
    static void CountLevelStart();            // from the menu
    static void TryShowAd();                  // on the way back to it

    static bool IsRewardedVideoReady();
    // Calls onEnded once the video is over: true when it was watched to its end. When there is no video or no network,
    // the player is told why, and onEnded is not called.
    static void TryPlayVideoAd(Callback<bool> onEnded, std::string pays = "");
    static bool IsVideoRunning();

    static int CounterValue(const std::string& name);  // "session" is 1 in the first run

    bool usesMock = false;  // each advertisement asks the developer how it ends

private:
    Callback<bool> onVideoEnded;
};

}
