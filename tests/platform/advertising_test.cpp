/*
 * Drives the advertising service frame by frame and compares its reports with an expected
 * sequence. The fixture joins the word for each report to one string, and reading that string
 * empties it, so a check sees just what came since the last one. Two tests let the service keep
 * its own time and show its own window; the third holds the answers back and gives them itself.
 */
#include "platform/advertising.h"

#include "engine/base/enum_words.h"
#include "engine/interface/text.h"
#include "platform/outside.h"

namespace platform {
namespace {

struct AdvertisingTest : OutsideTest {
    AdvertisingTest() {
        Ads().Reported().Connect(connections, [this](const AdReport& report) {
            heard += std::string(engine::EnumText(report.what)) + " ";
        });
    }
    static Advertising& Ads() { return *Outside().advertising; }
    std::string Heard() { return std::exchange(heard, ""); }

    std::string heard;
    GameEvent::EventConnections connections;
};

}  // namespace

TEST_F(AdvertisingTest, ARewardedOneCoversTheScreenForThreeSecondsWhileTheGameStandsStill) {
    Ads().Load(AdKind::Rewarded, "unit");
    EXPECT_FALSE(Ads().IsReady("unit"));
    Frames();
    EXPECT_TRUE(Ads().IsReady("unit"));
    EXPECT_EQ(Heard(), "Loaded ");

    Ads().Show(AdKind::Rewarded, "unit", "Resurrection");
    Frames();
    EXPECT_EQ(Heard(), "Displayed ");
    EXPECT_FALSE(Ads().IsReady("unit"));
    EXPECT_TRUE(engine::Interface::IsOver({5, 5}));
    EXPECT_FALSE(Press("Close"));
    const double game_time = engine::Clock::Time();
    // With the frame before, 16 frames of 0.1 s have passed. About 1.4 of the three seconds are
    // left, and "2" shows that the rest is rounded up.
    Frames(15);
    EXPECT_EQ(engine::Scene::FindNamed("Seconds")->Find<engine::Text>()->Content(), "2");
    EXPECT_EQ(Heard(), "");
    // These bring the film to 32 frames, or 3.2 s, a little past its end.
    Frames(16);
    EXPECT_EQ(Heard(), "Paid Rewarded Hidden ");
    // Some 3.1 s of frames have passed since the time was taken, yet the game's clock may have
    // moved by less than 0.2 s. The five frames that follow must add their 0.5 s again.
    EXPECT_LT(engine::Clock::Time(), game_time + 0.2);
    EXPECT_FALSE(engine::Interface::IsOver({5, 5}));
    Frames(5);
    EXPECT_GT(engine::Clock::Time(), game_time + 0.4);
    EXPECT_EQ(Heard(), "");
}

TEST_F(AdvertisingTest, AnInterstitialCanBeClosedAtOnce) {
    Ads().Show(AdKind::Interstitial, "unit");
    Frames();
    ASSERT_TRUE(Press("Close"));
    Frames();
    EXPECT_EQ(Heard(), "Displayed Hidden ");
}

TEST_F(AdvertisingTest, TestsDecideHowItEnds) {
    Answers::HoldBack();
    struct Case {
        Outcome shown, watched;
        const char* expected;
    };
    const Case cases[] = {
        {Outcome::Success, Outcome::Success, "Displayed Paid Rewarded Hidden "},
        {Outcome::Success, Outcome::Cancelled, "Displayed Hidden "},
        {Outcome::Failure, Outcome::Success, "DisplayFailed "},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.expected);
        Ads().Show(AdKind::Rewarded, "unit", "Resurrection");
        EXPECT_EQ(Answers::Asked(Request::ShowAd), "unit Resurrection");
        Answers::Give(Request::ShowAd, c.shown);
        Frames();
        // Showing and watching are answered apart. When the showing has failed, this answer adds
        // nothing, and DisplayFailed stays the sole report.
        Answers::Give(Request::WatchAd, c.watched);
        Frames();
        EXPECT_EQ(Heard(), c.expected);
    }
    Ads().Load(AdKind::Rewarded, "unit");
    Answers::Give(Request::LoadAd, Outcome::Failure);
    Frames();
    EXPECT_EQ(Heard(), "LoadFailed ");
}

}  // namespace platform
