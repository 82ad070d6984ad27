// The game's advertisements: interstitials between levels, and videos for a reward. When there is a next video, the
// network decides; its stand-in is online/ads/AdNetwork.
//
//     AdManager::TryPlayVideoAd({this, &CrateWindow::OnVideoWatched}, "+50");
#pragma once

#include "engine/core/Sequence.h"

#include <string>

namespace game {

using namespace engine;

struct AdManager {
    Event<bool> AdStateChangedEvent;  // whether a video for a reward is ready

    static void Init();
    static Sequence FinishStart();  // over when the interstitial of the start, if one is due, has been closed
    static void CountLevelStart();  // from the menu
    static void TryShowAd();        // on the way back to it

    static bool IsRewardedVideoReady();
    // Calls back once for each video: true when it was watched to its end, also when who asked is gone by then. Offline
    // or without a video the player is told, and nobody is called.
    static void TryPlayVideoAd(Callback<bool> onEnded, std::string pays = "");
    static void TellWhyNoVideo(Callback<> retry);  // who is offline may try again
    static bool IsVideoRunning();

    static int CounterValue(const std::string& name);  // "session" is 1 in the first run

    bool usesMock = false;  // each advertisement asks the developer how it ends

private:
    Callback<bool> onVideoEnded;
};

}
