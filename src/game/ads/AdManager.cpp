/*
 * Ties the game's moments, such as the start, a level's start, the way back to the menu and a
 * button for a video, to AdManagerBase, which does the showing. Init connects the network's events
 * before anything else can work. A rewarded video leaves its callback in onVideoEnded, and the
 * dismissal takes it out again; the same field tells whether a video is running.
 */
#include "game/ads/AdManager.h"

#include "game/ads/AdManagerBase.h"
#include "game/ads/Advertisement.h"
#include "game/backend/ConnectionChecker.h"
#include "game/economy/DailyManager.h"
#include "game/economy/SpecialOffers.h"
#include "game/foundation/Constants.h"
#include "game/foundation/CoroutineManager.h"
#include "game/level/TemporaryData.h"
#include "game/player/Lesson.h"
#include "game/services/VantorRater.h"
#include "game/ui/PopupFactory.h"
#include "online/ads/AdNetwork.h"

namespace game {

namespace {

// Asks for the state anew instead of relying on what the event said, so the same function serves
// for a video that came, failed, started or ended.
void TellVideoState() { global<AdManager>().AdStateChangedEvent.Raise(AdManager::IsRewardedVideoReady()); }

Sequence FollowNetwork() {  // once it is back, so are the videos that had come before
    for (bool wasThere = ConnectionChecker::IsInternet();; co_await NextFrame()) {
        const bool isThere = ConnectionChecker::IsInternet();
        // True only in the frame in which the connection returns, as the old value must be false
        // and the new one true.
        if (!std::exchange(wasThere, isThere) && isThere) TellVideoState();
    }
}

}

void AdManager::Init() {
    global<online::AdNetwork>().draw = [](bool isRewarded, const std::string& pays,
                                          std::function<void(bool)> onClosed) {
        Advertisement::Show(isRewarded, pays, {nullptr, std::move(onClosed)});
    };
    AdManagerBase::Instance()->Init(global<AdManager>().usesMock);

    auto& network = global<AdsListener>();
    network.onRewardedVideoDismissedEvent.Add(nullptr, [](bool isWatched) {
        TellVideoState();
        // Taken out before it is called, so the callback already finds IsVideoRunning false and
        // can start another video without losing that one's callback.
        if (const Callback<bool> onEnded = std::exchange(global<AdManager>().onVideoEnded, {})) onEnded(isWatched);
    });
    network.onRewardedVideoReceivedEvent.Add(&TellVideoState);
    network.onRewardedVideoReceiveFailedEvent.Add(&TellVideoState);
    CoroutineManager::LaunchCoroutine(FollowNetwork());
}

Sequence AdManager::FinishInit() {
    const Ref<AdManagerBase> ads = AdManagerBase::Instance();
    // Read once, at the beginning. With 5, the start waits at most about five seconds after the
    // set-up; with 0 it doesn't wait at all, not even for the set-up.
    for (float left = float(global<AdConfigHandler>().GetConfig().snrTimeout); !ads->IsInitFinished() && left > 0;) {
        if (ads->IsSetUp()) left -= FrameTime();  // the wait for a newer configuration has its own bound
        co_await NextFrame();
    }
}

Sequence AdManager::ShowEntryInterstitial() {
    const Ref<AdManagerBase> ads = AdManagerBase::Instance();
    if (global<Lesson>().isOver && ads->TryShowEntryInterstitial())
        co_await Until([ads] { return ads->IsEntryOver(); });
    // Reached with or without an interstitial, so the loader is marked as finished either way.
    ads->MarkLoaderFinished();
}

void AdManager::CountLevelStart() {
    if (global<Lesson>().isOver) AdManagerBase::Instance()->IncrementCountersForTrigger("counter_gameplay", 1);
}

// Never after a daily hunt, a match or a video that was watched, nor when the menu will greet the player with something
// else.
void AdManager::TryShowAd() {
    const TemporaryData& level = global<TemporaryData>();
    const bool isDailyDue = DailyManager::NewDaily();
    // A level-up and a due daily together always greet the player. Just one of them does so only
    // while no offer is active: after a level-up with an active offer and no daily due, an
    // interstitial may still come.
    const bool isGreeted = VantorRater::CanShow() || (level.levelUp && isDailyDue) ||
                           (level.levelUp != isDailyDue && !SpecialOffers::IsOfferActive());
    const bool isSpared = level.hasWatchedVideo || level.lastPlayedMission == MissionModes::DailyHunting ||
                          level.lastPlayedMission == MissionModes::PvP;
    if (global<Lesson>().isOver && !isSpared && !isGreeted)
        AdManagerBase::Instance()->ShowInGameInterstitial("trigger_ingame");
}

bool AdManager::IsRewardedVideoReady() { return AdManagerBase::Instance()->IsRewardedVideoReady(); }

void AdManager::TryPlayVideoAd(Callback<bool> onEnded, std::string pays) {
    if (!ConnectionChecker::IsInternet()) {
        // The popup may outlive this call, so the retry holds copies, and it goes through all the
        // checks again.
        PopupFactory::NoInternet({}, {nullptr, [onEnded, pays] { TryPlayVideoAd(onEnded, pays); }});
    } else if (!IsRewardedVideoReady()) {
        PopupFactory::ErrorPopup(Constants::AD_INTERUPTED_ERROR_CODE, "ad_error", "ad_error_description1");
    } else {
        // Stored before the video starts, so that a dismissal finds it however soon it comes.
        global<AdManager>().onVideoEnded = std::move(onEnded);
        AdManagerBase::Instance()->ShowRewardedVideo(pays);
        TellVideoState();  // the next one has yet to come
    }
}

// Relies on the stored callback, so this is true only for a video that was started with one.
bool AdManager::IsVideoRunning() { return bool(global<AdManager>().onVideoEnded); }

int AdManager::CounterValue(const std::string& name) { return global<AdConfigHandler>().GetCounterValue(name); }

}
