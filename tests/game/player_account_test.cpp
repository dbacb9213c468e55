/*
 * Checks the account flags, the invitations to rate and follow, the remembered orders and the
 * town's reward button, each against a fresh SavedGame. State is set through the profile's own
 * functions, and where it has to outlive the program a second Start reads it back. The clock and
 * the two page addresses are shared by the whole process, so a test that sets them clears them at
 * its end.
 */
#include "save/player_account.h"
#include "core/saved_units.h"
#include "windows/menu/invitations.h"

#include <gtest/gtest.h>

#include <limits>

#include "core/documents.h"
#include "core/save/packed_date.h"
#include "engine/scene/clock.h"
#include "game/saved_game.h"
#include "levels/run/test_level.h"
#include "rules/balance/game_variables.h"
#include "save/save_blocks.h"

using namespace PlayerProfile;

namespace {

void SetLevel(std::uint64_t level) {
    BinaryUnit stats(BinaryUnitType::PlayerStats);
    PlayerProfile::GamePlayer().PlayerStats().SaveStats(stats);
    // Byte 64 holds the level. Saving first and overwriting just these eight bytes leaves the
    // other stats as they were.
    stats.Stream().Seek(8 * 8);
    stats.Stream().WriteUInt64(level);
    // Loading reads from the current position, so the stream goes back to its start.
    stats.Stream().Seek(0);
    PlayerProfile::GamePlayer().PlayerStats().LoadStats(stats);
}

}  // namespace

TEST(Invitations, TheyComeAtCertainLevelsUntilThePlayerAnswers) {
    SavedGame game;
    GameVariables::Load(ParseDocument(
        "<GameVariables><Other><RateUsPopUpFirstLevel>4</RateUsPopUpFirstLevel>"
        "<RateUsPopUpPeriod>3</RateUsPopUpPeriod><FacebookPopUpFirstLevel>4</FacebookPopUpFirstLevel>"
        "<FacebookPopUpPeriod>0</FacebookPopUpPeriod></Other></GameVariables>"));
    store_page = social_page = "https://example.org";
    struct Case {
        std::uint64_t level;
        bool rate_us, facebook;
    };
    // First level 4 and period 3 make 4, 7 and 10 due, but not 8. A period of 0 means once: at 4,
    // and not again at 7.
    const Case cases[] = {
        {3, false, false}, {4, true, true}, {7, true, false}, {8, false, false}, {10, true, false}};
    for (const Case& c : cases) {
        SetLevel(c.level);
        EXPECT_EQ(NeedShowRateUsPopUp(), c.rate_us) << c.level;
        EXPECT_EQ(NeedShowFacebookPopUp(), c.facebook) << c.level;
    }
    ShowRateUsPopUp();
    EXPECT_FALSE(NeedShowRateUsPopUp());
    // Showing it at 10 settles that level; 13 is the next one due.
    SetLevel(13);
    EXPECT_TRUE(NeedShowRateUsPopUp());
    RateApplication();
    EXPECT_FALSE(NeedShowRateUsPopUp());

    SetLevel(4);
    SetFacebookDontShowAgain(true);
    game.Start();
    social_page = "https://example.org";
    EXPECT_FALSE(NeedShowFacebookPopUp());
    store_page = social_page = "";
}

TEST(Invitations, TheRewardForFollowingComesOnceAndAfterTheLesson) {
    SavedGame game;
    GoToFacebook();
    EXPECT_FALSE(IsFacebookRewardGot());
    AddFacebookReward();
    // The second call must add nothing, or the diamonds would be twice the reward.
    AddFacebookReward();
    const auto reward = static_cast<std::uint64_t>(GameVariables::Other.FacebookDiamondsReward);
    EXPECT_EQ(PlayersInventory().Diamonds(), reward);
    game.Start();
    EXPECT_TRUE(IsFacebookRewardGot());
    EXPECT_EQ(PlayersInventory().Diamonds(), reward);
}

TEST(PlayerAccount, AShortBlockKeepsWhatItHolds) {
    SavedGame game;
    SetNoAdsBought(true);
    SetZizurezPackBought(true);
    SetGameIsNotNew();
    BinaryUnit unit(BinaryUnitType::PlayerGlobalVariables);
    WriteAccount(unit);
    EXPECT_EQ(unit.Stream().Length(), 36);
    // Without its last three bytes the block is refused, yet what was read before the cut stays.
    // The rest keeps the values of ResetAccount.
    Cut(unit, 33);
    ResetAccount();
    EXPECT_FALSE(ReadAccount(unit));
    EXPECT_TRUE(NoAdsBought());
    EXPECT_FALSE(ZizurezPackBought());
    EXPECT_TRUE(IsNewGame());
}

TEST(PlayerAccount, TheLatestOrdersAreRemembered) {
    SavedGame game;
    // These are 256 orders, one more than is kept, so "0" drops out and "1" is the oldest left.
    for (int order = 0; order <= 255; ++order) SetOrderGranted(std::to_string(order));
    SavePlayerGlobalVariables(true);
    game.Start();
    EXPECT_FALSE(IsOrderGranted("0"));
    EXPECT_TRUE(IsOrderGranted("1") && IsOrderGranted("255"));
}

TEST(PlayerAccount, TheTownsFilmNeedsARest) {
    SavedGame game;
    // Setting the clock to its own time stops it, so the delay below is met exactly.
    engine::Clock::SetUtcNow(engine::Clock::UtcNow());
    EXPECT_TRUE(IsTownRewardButtonAvailable());
    OnTownRewardButtonUse();
    EXPECT_FALSE(IsTownRewardButtonAvailable());
    const auto seconds = static_cast<std::int64_t>(GameVariables::Other.TownRewardButtonSecondsDelay);
    engine::Clock::SetUtcNow(engine::Clock::UtcNow() + seconds * kTicksPerSecond);
    EXPECT_TRUE(IsTownRewardButtonAvailable());

    OnTownRewardButtonUse();
    // The last use now lies a year ahead. Waiting for it would lock the button for that long.
    engine::Clock::SetUtcNow(engine::Clock::UtcNow() - 365 * kTicksPerDay);
    EXPECT_TRUE(IsTownRewardButtonAvailable()) << "the clock stood ahead";
    engine::Clock::SetUtcNow({});
}
