#include "game/ads/AdManager.h"

#include "game/ads/Advertisement.h"
#include "game/foundation/CoroutineManager.h"
#include "game/foundation/Global.h"
#include "game/menu/TopBar.h"
#include "game/player/PlayerData.h"
#include "game/player/PrefsContainer.h"
#include "game/result/PostGameNormalRewards.h"
#include "game/services/ConnectionChecker.h"
#include "game/ui/PopupFactory.h"
#include "online/ads/AdNetwork.h"

namespace game {

namespace {

void TellVideoState() { global<AdManager>().AdStateChangedEvent.Raise(AdManager::IsRewardedVideoReady()); }

}

void AdManager::Init() {
    global<online::AdNetwork>().start.Begin();
    global<AdManager>().session = PlayerData::Prefs().sessionCnt;  // counted further once this run has begun
    for (WatchVideoEvent* offer :
         {&global<TopBar::Events>().WatchVideoAction, &global<PostGameNormalRewards::Events>().WatchVideoAction})
        offer->Add(&AdManager::TryPlayVideoAd);
    global<Global>().OnNetworkStateChanged.Add(nullptr, [](bool) { TellVideoState(); });
}

bool AdManager::IsInitFinished() { return global<online::AdNetwork>().start.IsOver(); }
bool AdManager::IsRewardedVideoReady() {
    return ConnectionChecker::IsInternet() && global<online::AdNetwork>().start.HasSucceeded();
}

void AdManager::TryPlayVideoAd(Callback<bool> onEnded, std::string pays) {
    constexpr int noVideo = 10002;
    if (!ConnectionChecker::IsInternet())
        PopupFactory::NoInternet({}, {nullptr, [onEnded, pays] { TryPlayVideoAd(onEnded, pays); }});
    else if (!IsRewardedVideoReady()) PopupFactory::ErrorPopup(noVideo, "ad_error", "ad_error_description1");
    else Advertisement::Show(true, pays, {nullptr, [onEnded](bool isWatched) {
                                              CoroutineManager::RunDelayed(2, &TellVideoState);
                                              onEnded(isWatched);
                                          }});
}

int AdManager::CounterValue(std::string_view name) { return name == "session" ? global<AdManager>().session : 0; }

}
