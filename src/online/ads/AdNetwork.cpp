/*
 * Answers the game's requests for advertisements in place of a network. Load starts a wait on a
 * shared component, whose end sets isLoaded and tells the listener; Show uses the loaded one up,
 * hands it to the game's draw function and tells what came of it. A rewarded video seen to its end
 * keeps further ones from loading for nextVideoAfter seconds.
 */
#include "online/ads/AdNetwork.h"

#include "engine/core/Background.h"
#include "engine/core/Describe.h"
#include "engine/core/Scenes.h"
#include "engine/core/Settings.h"

#include <atomic>
#include <cstdlib>

namespace online {

struct AdPlacement::State {
    const std::string unit;
    const bool isRewarded;
    const Listener listener;
    std::atomic<bool> isLoaded = false;
    bool isLoading = false;

    // The copied pointer keeps the state alive until the listener has run, even if the placement
    // is gone. The notices of one call share a task, so Rewarded comes before Closed.
    static void Tell(const std::shared_ptr<State>& state, std::vector<Notice> notices) {
        engine::RunInBackground([state, notices = std::move(notices)] {
            for (const Notice notice : notices) state->listener(notice);
        });
    }
};

namespace {

// A network knows its customers, also after a restart: what it remembers of them stands among the program's settings.
constexpr const char* nextVideoKey = "TestAdsNextVideo";

double Now() { return engine::global<engine::Clock>().utc; }

bool HasVideo() {
    const double next = std::atof(engine::global<engine::Settings>().GetText(nextVideoKey).c_str());
    // With 600 s between videos, a stored time lies at most 600 s ahead; if it is more than 601 s
    // away, the wait is dropped.
    return Now() >= next || next > Now() + engine::global<AdNetwork>().nextVideoAfter + 1;  // that was another clock
}

void CountVideo() {
    const double next = Now() + engine::global<AdNetwork>().nextVideoAfter;
    engine::global<engine::Settings>().SetText(nextVideoKey, std::to_string(next));
}

class AdRequests : public engine::Component {
public:
    engine::Sequence Wait(Attempt load, std::function<void(bool)> onAnswer) {
        // An attempt that never answers counts as failed after this many seconds.
        constexpr double patience = 20;
        const double begin = engine::global<engine::Clock>().realTime;
        load.Begin();
        // At least one frame passes first, even if the answer takes 0 s.
        do co_await engine::NextFrame();
        while (!load.IsOver() && engine::global<engine::Clock>().realTime < begin + patience);
        onAnswer(load.HasSucceeded());
    }
    DESCRIBED(AdRequests)
};
DESCRIBE(AdRequests, engine::Component) {}

}

AdPlacement::AdPlacement(const std::string& unit, bool isRewarded, Listener listener)
    : state(std::make_shared<State>(unit, isRewarded, std::move(listener))) {}

bool AdPlacement::IsLoaded() const { return state->isLoaded; }

void AdPlacement::Load(const std::string& /*maxContentRating*/) {
    // isLoading comes last because the test also sets it: only a request that goes out may do so.
    if (state->unit.empty() || state->isLoaded || std::exchange(state->isLoading, true)) return;
    auto& requests = engine::global<engine::Ref<AdRequests>>();
    if (!requests) {
        const engine::Ref<engine::Object> object = engine::NewObject("AdRequests");
        object->KeepAcrossLoads();
        requests = object->Add<AdRequests>();
    }
    Attempt load = engine::global<AdNetwork>().load;
    load.fails |= state->isRewarded && !HasVideo();
    requests->Start(requests->Wait(load, [kept = state](bool isThere) {
        kept->isLoading = false;
        kept->isLoaded = isThere;
        State::Tell(kept, {isThere ? Notice::Loaded : Notice::FailedToLoad});
    }));
}

void AdPlacement::Show(const std::string& pays) {
    const auto& draw = engine::global<AdNetwork>().draw;
    // draw is tested first, so that an advertisement nobody can draw stays loaded.
    if (!draw || !state->isLoaded.exchange(false)) return;
    draw(state->isRewarded, pays, [kept = state](bool isWatched) {
        // Counted before the notices go out, so that a listener that loads again at once finds no
        // video.
        if (kept->isRewarded && isWatched) CountVideo();
        State::Tell(kept, kept->isRewarded && isWatched ? std::vector{Notice::Rewarded, Notice::Closed}
                                                        : std::vector{Notice::Closed});
    });
}

}
