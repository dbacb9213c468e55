/*
 * Runs the game's advertising on answers that the tests give, from loading and retrying to the
 * result that the caller hears. The fixture holds the answers back before Init, so that the start
 * and every load wait for a test to decide them.
 */
#include "services/ads/game_ads.h"

#include <vector>

#include "platform/outside.h"

using namespace platform;
using Result = GameAds::RewardedAdsResult;

namespace {

struct Ads : OutsideTest {
    Ads() {
        Answers::HoldBack();
        GameAds::EventPlayerWatchAds().Connect([this] { ++watched; });
        GameAds::Init();
        Give(Request::StartAds);
    }
    // Fails the test when nothing of this kind was asked for, then steps a frame so that the
    // answer arrives.
    static void Give(Request request, Outcome outcome = Outcome::Success) {
        EXPECT_TRUE(Answers::Give(request, outcome));
        Frames();
    }
    /// Until the next film is asked for.
    static float SecondsToNextLoad() {
        int frames = 0;
        // A frame lasts 0.1 s, so ten make a second. The limit of 1000 frames ends the wait after
        // 100 s if no request comes.
        for (; Answers::Asked(Request::LoadAd).empty() && frames < 1000; ++frames) {
            GameAds::Update();
            Frames();
        }
        return static_cast<float>(frames) / 10;
    }

    int watched = 0;
};

}  // namespace

TEST_F(Ads, ALoadThatFailsIsTriedAgainAfterGrowingPauses) {
    int ready = 0;
    GameAds::EventOnRewardedAdsReady().Connect([&] { ++ready; });
    // Two loads are waiting after the start, the rewarded film first and the interstitial second.
    // The first fails here and the second succeeds.
    Give(Request::LoadAd, Outcome::Failure);
    Give(Request::LoadAd);
    EXPECT_TRUE(GameAds::IsInterstitialReady());
    // The pause doubles with each failure and stays at 64 s. The tolerance allows for one frame
    // more or less.
    for (const float pause : {2, 4, 8, 16, 32, 64, 64}) {
        EXPECT_NEAR(SecondsToNextLoad(), pause, 0.15f);
        Give(Request::LoadAd, Outcome::Failure);
    }
    SecondsToNextLoad();
    EXPECT_FALSE(GameAds::IsRewardedAdReady());
    Give(Request::LoadAd);
    EXPECT_TRUE(GameAds::IsRewardedAdReady());
    EXPECT_EQ(ready, 1);
}

TEST_F(Ads, WhoAsksForAFilmHearsOnceHowItEnded) {
    struct Case {
        Outcome outcome;
        Result result;
    };
    Give(Request::LoadAd);
    for (const auto& [outcome, result] :
         {Case{Outcome::Success, Result::RecieveReward}, Case{Outcome::Cancelled, Result::Hidden},
          Case{Outcome::Failure, Result::DisplayFailed}}) {
        // In the first round this answers the interstitial's load; later it answers the new load
        // of a rewarded film after the last was shown.
        Give(Request::LoadAd);
        std::vector<Result> heard;
        GameAds::ShowRewardedAd(GameAds::RewardedAdPlacement::Resurrection,
                                [&](Result r) { heard.push_back(r); });
        EXPECT_TRUE(Answers::Asked(Request::ShowAd).ends_with(" Resurrection"));
        Give(Request::ShowAd);
        Give(Request::WatchAd, outcome);
        EXPECT_EQ(heard, std::vector{result});
        // Only the film watched to its end counts, so the number stays 1 through the hidden and
        // the failed one.
        EXPECT_EQ(watched, 1);
    }
    GameAds::ShowInterstitial();
    // An interstitial counts once it is shown, without an answer about watching.
    Give(Request::ShowAd);
    EXPECT_EQ(watched, 2);
}
