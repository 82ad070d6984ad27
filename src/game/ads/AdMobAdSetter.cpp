// Advertisements of the network's library.
#include "engine/core/Clock.h"
#include "engine/core/Engine.h"
#include "game/ads/AdSetter.h"
#include "game/foundation/CoroutineManager.h"
#include "online/ads/AdNetwork.h"

namespace game {

namespace {

using Notice = online::AdPlacement::Notice;

// Holds three placements of the library and turns their notices into AdsListener events. Main
// decides at the moment of a call which of the two interstitials it acts on.
class AdMobAdSetter : public IAdSetter {
public:
    explicit AdMobAdSetter(std::string maxContentRating) : maxContentRating(std::move(maxContentRating)) {}

    void FetchInterstitial() override { Main().Load(maxContentRating); }
    void ShowInterstitial() override { Main().Show(); }
    void FetchRewardedVideo() override { rewarded.Load(""); }
    // Starts a new showing: the flags go back to false and the number rises, so an answer still
    // waiting from the last showing finds a different number and stays silent.
    void ShowRewardedVideo(const std::string& pays) override {
        *view = {.number = view->number + 1};
        rewarded.Show(pays);
    }
    bool IsRewardedVideoLoaded() const override { return rewarded.IsLoaded(); }

private:
    struct View {
        int number = 0;
        bool hasRewarded = false, isClosed = false, isTold = false;
    };

    bool IsCached(bool isEntry) const override { return (isEntry ? entry : ingame).IsLoaded(); }
    online::AdPlacement& Main() { return isEntryMain ? entry : ingame; }

    // The library calls on its own threads.
    template<class Handler> static online::AdPlacement::Listener OnMainThread(Handler handler) {
        // The handler runs later on the main thread, so it can change the View and raise events
        // there without a lock.
        return [handler](Notice notice) { Engine::HandOver({nullptr, [handler, notice] { handler(notice); }}); };
    }

    static void TellInterstitial(Notice notice) {
        const auto& listener = global<AdsListener>();
        if (notice == Notice::Loaded) listener.onInterstitialReceivedEvent.Raise();
        if (notice == Notice::FailedToLoad) listener.onInterstitialReceiveFailedEvent.Raise();
        if (notice == Notice::Closed) listener.onInterstitialDismissedEvent.Raise();
    }

    // A network may report the reward shortly after the video's end, so the answer waits a moment for it.
    static void TellVideo(const std::shared_ptr<View>& view, Notice notice) {
        constexpr float patience = 1;
        const auto& listener = global<AdsListener>();
        // Answers once for a showing. If Closed comes first and Rewarded 0.4 seconds later, the
        // reward answers true at once and sets isTold, and the delayed call then does nothing.
        // Without a reward the delayed call answers false after 1 second.
        const auto answer = [view, number = view->number] {
            if (view->number != number || std::exchange(view->isTold, true)) return;
            global<AdsListener>().onRewardedVideoDismissedEvent.Raise(view->hasRewarded);
        };
        if (notice == Notice::Loaded) listener.onRewardedVideoReceivedEvent.Raise();
        if (notice == Notice::FailedToLoad) listener.onRewardedVideoReceiveFailedEvent.Raise();
        if (notice == Notice::Rewarded) view->hasRewarded = true;
        if (notice == Notice::Closed) view->isClosed = true;
        // Later notices, such as Loaded for the next video, also get past this while isClosed
        // stays set; isTold keeps them from giving a second answer.
        if (!view->isClosed) return;
        if (view->hasRewarded) answer();
        else CoroutineManager::RunDelayed(patience, {nullptr, answer});
    }

    const std::string maxContentRating;
    online::AdPlacement entry{entryId, false, OnMainThread(&TellInterstitial)},
        ingame{ingameId, false, OnMainThread(&TellInterstitial)};
    // Has to be declared before rewarded, whose initialiser copies the pointer. The listener's own
    // share keeps the View alive for notices that arrive after the setter is gone.
    const std::shared_ptr<View> view = std::make_shared<View>();
    online::AdPlacement rewarded{rewardedId, true,
                                 OnMainThread([kept = view](Notice notice) { TellVideo(kept, notice); })};
};

}

std::unique_ptr<IAdSetter> MakeAdMobAdSetter(const std::string& maxContentRating) {
    return std::make_unique<AdMobAdSetter>(maxContentRating);
}

}
