/*
 * Keeps one unit of each kind loaded through the platform's advertising service and passes the
 * service's reports on to the game. Init connects on_report and asks for the first loads; after
 * that the reports drive the next ones, either at once or after a pause that Update counts down.
 * ShowRewardedAd leaves the caller's callback in the shared state, where the first report that
 * rewards, hides or fails the film takes it out and runs it.
 */
#include "services/ads/game_ads.h"

#include <algorithm>
#include <optional>
#include <string>
#include <utility>

#include "engine/base/enum_words.h"
#include "engine/scene/clock.h"
#include "platform/services.h"
#include "services/statistics/apps_flyer_manager.h"

namespace GameAds {
namespace {

using platform::AdKind;
using What = platform::AdReport::What;

constexpr int kMostDoublings = 6;  // of the pause after a failed load

platform::Advertising* service() {
    return platform::Outside().advertising.get();
}

struct Unit {
    AdKind kind;
    std::string id;
    int retry_attempt = 0;
    double retry_delay = 0;  // seconds of the game; counts while above 0

    bool IsReady() const { return service() && service()->IsReady(id); }
    void Load() const { service()->Load(kind, id); }
    void Update() {
        // The first test keeps a unit without a pause still, and also makes the load happen once:
        // after the step to 0 or below, the next frame stops there. A pause starts only from a
        // report, so there is a service to load from.
        if (retry_delay > 0 && (retry_delay -= engine::Clock::Delta()) <= 0) Load();
    }
    void KeepLoaded(What what) {
        if (what == What::Loaded) retry_attempt = 0;
        // Counts up before the shift: the first failure waits 2 seconds, the second 4, the sixth
        // and all later ones 64. Without the limit the shift would grow with each failure until it
        // overflowed.
        if (what == What::LoadFailed) retry_delay = 1 << std::min(++retry_attempt, kMostDoublings);
        if (what == What::Hidden || what == What::DisplayFailed) Load();
    }
};

struct State {
    Unit rewarded{AdKind::Rewarded, "e2b80d5f9c3a1e74"},
        interstitial{AdKind::Interstitial, "0c5e9b2d7f18a3e6"};
    RewardedAdsCallback rewarded_ads_callback;
    GameEvent::EventInvoker<> event_player_watch_ads, event_on_rewarded_ads_ready;
    GameEvent::EventConnections connections;
};
std::optional<State> state{std::in_place};

/// The callback may ask for the next film.
void answer(RewardedAdsResult result) {
    // Emptied before the call, because the callback may store a new one through ShowRewardedAd,
    // and clearing afterwards would lose it. A Hidden that follows a Rewarded finds nothing left
    // to run, if no new one was stored.
    if (const auto callback = std::exchange(state->rewarded_ads_callback, nullptr)) callback(result);
}

void on_rewarded_report(const platform::AdReport& report) {
    if (report.what == What::Hidden) answer(RewardedAdsResult::Hidden);
    if (report.what == What::DisplayFailed) answer(RewardedAdsResult::DisplayFailed);
    state->rewarded.KeepLoaded(report.what);
    if (report.what == What::Loaded) state->event_on_rewarded_ads_ready.Run();
    if (report.what == What::Paid) AppsFlyerManager::SendAdEvent(report);
    if (report.what != What::Rewarded) return;
    answer(RewardedAdsResult::RecieveReward);
    state->event_player_watch_ads.Run();
}

void on_report(const platform::AdReport& report) {
    if (report.kind == AdKind::Rewarded) return on_rewarded_report(report);
    state->interstitial.KeepLoaded(report.what);
    if (report.what == What::Displayed) state->event_player_watch_ads.Run();
}

}  // namespace

void Reset() {
    state.emplace();
}

void Init() {
    if (!service()) return;
    service()->Start([] {
        // Connected before the loads are asked for, so that no report about them is missed.
        service()->Reported().Connect(state->connections, on_report);
        state->rewarded.Load();
        state->interstitial.Load();
    });
}

void Update() {
    state->rewarded.Update();
    state->interstitial.Update();
}

bool IsRewardedAdReady() {
    return state->rewarded.IsReady();
}

void ShowRewardedAd(RewardedAdPlacement placement, RewardedAdsCallback callback) {
    // Stored before the service is checked, since answer takes the callback from the state.
    // Without a service the caller hears DisplayFailed before this function returns.
    state->rewarded_ads_callback = std::move(callback);
    if (!service()) return answer(RewardedAdsResult::DisplayFailed);
    service()->Show(AdKind::Rewarded, state->rewarded.id, std::string(engine::EnumText(placement)));
}

GameEvent::Event<>& EventOnRewardedAdsReady() {
    return state->event_on_rewarded_ads_ready;
}

bool IsInterstitialReady() {
    return state->interstitial.IsReady();
}

void ShowInterstitial() {
    if (service()) service()->Show(AdKind::Interstitial, state->interstitial.id);
}

GameEvent::Event<>& EventPlayerWatchAds() {
    return state->event_player_watch_ads;
}

}  // namespace GameAds
