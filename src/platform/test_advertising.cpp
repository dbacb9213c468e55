/*
 * Plays an advertising service for tests: Answers decides each step, and the game hears of it
 * through AdReport events. Load marks a unit as ready, and Show uses up that mark. After a good
 * reply Show hands over to watch, which asks how the viewing ended and reports it.
 */
#include <set>

#include "platform/advertising.h"
#include "platform/answers.h"
#include "platform/test_windows.h"

namespace platform {
namespace {

class TestAdvertising : public Advertising {
public:
    void Start(std::function<void()> started) override {
        Answers::Ask(Request::StartAds, "", [started](const Reply& reply) {
            // A bad reply calls nothing, so the caller isn't told of a failure.
            if (reply.IsGood()) started();
        });
    }

    void Load(AdKind kind, const std::string& unit) override {
        Answers::Ask(Request::LoadAd, unit,
                     [this, ad = AdReport{.kind = kind, .unit = unit}](const Reply& reply) {
                         // Marked before the report, so a listener that asks IsReady on Loaded
                         // gets true. Loading a unit twice still leaves one mark.
                         if (reply.IsGood()) ready.insert(ad.unit);
                         report(ad, reply.IsGood() ? AdReport::What::Loaded : AdReport::What::LoadFailed);
                     });
    }
    bool IsReady(const std::string& unit) const override { return ready.contains(unit); }

    void Show(AdKind kind, const std::string& unit, const std::string& placement) override {
        // The mark goes before the reply is known, so after DisplayFailed too the unit must be
        // loaded again to be ready.
        ready.erase(unit);
        const AdReport ad{.kind = kind, .unit = unit, .placement = placement, .network = "Test"};
        Answers::Ask(Request::ShowAd, about(ad), [this, ad](const Reply& reply) {
            if (!reply.IsGood()) return report(ad, AdReport::What::DisplayFailed);
            report(ad, AdReport::What::Displayed);
            watch(ad);
        });
    }

    GameEvent::Event<AdReport>& Reported() override { return reported; }

private:
    void watch(const AdReport& ad) {
        const auto end = [this, ad](const Reply& reply) {
            // A Failure ends with DisplayFailed and without Hidden. A rewarded ad that ends well
            // reports Paid, Rewarded and Hidden in that order. An outcome that is neither good nor
            // a Failure reports Hidden alone, so no reward is given.
            if (reply.outcome == Outcome::Failure) return report(ad, AdReport::What::DisplayFailed);
            if (reply.IsGood()) report(ad, AdReport::What::Paid);
            if (reply.IsGood() && ad.kind == AdKind::Rewarded) report(ad, AdReport::What::Rewarded);
            report(ad, AdReport::What::Hidden);
        };
        Answers::Ask(Request::WatchAd, about(ad), end,
                     ad.kind == AdKind::Rewarded ? ShowRewardedAd : ShowInterstitial);
    }

    static std::string about(const AdReport& ad) {
        return ad.placement.empty() ? ad.unit : ad.unit + " " + ad.placement;
    }
    void report(AdReport ad, AdReport::What what) {
        ad.what = what;
        reported.Run(ad);
    }

    std::set<std::string> ready;
    GameEvent::EventInvoker<AdReport> reported;
};

}  // namespace

std::unique_ptr<Advertising> MakeTestAdvertising() {
    return std::make_unique<TestAdvertising>();
}

}  // namespace platform
