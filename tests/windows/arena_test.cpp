#include <gtest/gtest.h>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/texts/localization.h"
#include "engine/interface/text.h"
#include "gui/front/game_gui_base.h"
#include "rules/game_flow.h"
#include "rules/game_state.h"
#include "save/save_blocks.h"
#include "save/save_file.h"
#include "services/ads/game_ads.h"
#include "services/purchases/purchase_handler.h"
#include "support/arena_fight.h"
#include "support/calendar.h"
#include "support/play_through.h"
#include "support/screen.h"
#include "support/town_visit.h"
#include "town/arena/arena_manager.h"
#include "town/quests/daily_challenge_manager.h"
#include "town/quests/quest_manager.h"
#include "windows/customer.h"

using ArenaManager::FightDifficulty;
using engine::Key;
using namespace Screen;
using namespace std::chrono_literals;
using enum FightDifficulty;

namespace {

struct ArenaVisit : testing::Test, TownVisit {
    using TownVisit::Run;

    ArenaVisit() {
        Purse().AddReward({.Gold = 1000 - Purse().Gold(), .Diamonds = 30 - Purse().Diamonds()});
        PrepareHero(10);
    }
    void TearDown() override { EXPECT_EQ(TakeErrors(), std::vector<std::string>()); }

    static HumanInventory& Purse() { return PlayerProfile::GamePlayer().PlayerInventory(); }

    static std::vector<std::uint64_t> Numbers() {
        const PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
        std::vector<std::uint64_t> numbers = {Purse().Gold(), Purse().Diamonds(), stats.Level(),
                                              stats.CurrentExperience(), ArenaManager::RefreshesDone()};
        for (const FightDifficulty kind : {Warmup, Competition, Unequal}) {
            const Reward bet = ArenaManager::GetFightBet(kind);
            numbers.push_back(bet.Gold + bet.Diamonds);
            numbers.push_back(static_cast<std::uint64_t>(ArenaManager::GetCurrentAttempts(kind)));
        }
        return numbers;
    }

    void RestartFindsTheSame() {
        const auto before = Numbers();
        Relaunch();
        EXPECT_EQ(Numbers(), before);
    }

    void OpenFights() {
        Open(BuildingType::Watchtower, "Arena");
        Press("Welcome/NextButton");
    }

    /// In the town or in the ring; it returns during the countdown.
    void Choose(FightDifficulty kind) {
        Press(std::string(engine::EnumText(kind)) + "Button");
        if (kind != Warmup) Press("RewardMessage/TakeButton");
        ASSERT_TRUE(RunUntil([] { return Level::IsArena() && !GameState::IsPaused() && Foes() > 0; }, 5));
        Run(0.3f);
    }

    static std::size_t Foes() { return ScriptedPlayer::LivingEnemies().size(); }

    /// Until its window is open.
    void Win() {
        Player::Current()->SetGodModeState(true);
        ASSERT_TRUE(FightInTheRing(*this));
        Settle();
    }
    void Lose() {
        ASSERT_TRUE(RunUntil([] { return Find("WarriorsWindow"); }, 120));
        ASSERT_EQ(Level::Instance()->State(), Level::LevelState::Lose);
        Settle();
    }

    static std::vector<std::string> Prizes() {
        std::vector<std::string> counts;
        for (engine::SceneObject* slot : Find("PrizeTab/PrizeSlots")->Children())
            if (slot->IsActive()) counts.push_back(slot->FindBelow<engine::Text>()->Content());
        return counts;
    }
};

struct Bout {
    FightDifficulty kind;
    bool is_won;
    std::size_t foes;
    std::uint64_t least_gold, most_gold, diamonds;  // afterwards
};

struct EveryBout : ArenaVisit, testing::WithParamInterface<Bout> {};

}  // namespace

TEST_P(EveryBout, IsPaidOnceShownAndKeptOverARestart) {
    const Bout& bout = GetParam();
    OpenFights();
    Choose(bout.kind);
    EXPECT_EQ(Foes(), bout.foes);
    bout.is_won ? Win() : Lose();

    const Reward prize = ArenaManager::Reward();
    EXPECT_GT(prize.Exp, 0u);
    std::vector<std::string> shown;
    for (const std::uint64_t amount : {prize.Exp, prize.Gold, prize.Diamonds})
        if (amount > 0) shown.push_back("x" + std::to_string(amount));
    EXPECT_EQ(Prizes(), shown);
    EXPECT_TRUE(Find(bout.is_won ? "PrizeTab/Won" : "PrizeTab/Lost"));

    Press("PrizeTab/GetButton");
    EXPECT_GE(Purse().Gold(), bout.least_gold);
    EXPECT_LE(Purse().Gold(), bout.most_gold);
    EXPECT_EQ(Purse().Diamonds(), bout.diamonds);
    EXPECT_EQ(ArenaManager::GetCurrentAttempts(bout.kind), ArenaManager::GetMaxAttempts(bout.kind) - 1);
    RestartFindsTheSame();
}

constexpr Bout kBouts[] = {
    {Warmup, true, 1, 1000, 1000, 30},      {Warmup, false, 1, 1000, 1000, 30},
    {Competition, true, 1, 1100, 1100, 30}, {Competition, false, 1, 915, 945, 30},
    {Unequal, true, 3, 1000, 1000, 32},     {Unequal, false, 3, 1000, 1000, 28},
};
INSTANTIATE_TEST_SUITE_P(, EveryBout, testing::ValuesIn(kBouts), [](const auto& row) {
    return std::string(engine::EnumText(row.param.kind)) + (row.param.is_won ? "Won" : "Lost");
});

TEST_F(ArenaVisit, ThePrizeIsHisBeforeHeSeesIt) {
    OpenFights();
    Choose(Competition);
    ScriptedPlayer::LivingEnemies().at(0)->ForceDie();
    ASSERT_EQ(Level::Instance()->State(), Level::LevelState::Win);
    RestartFindsTheSame();
    EXPECT_EQ(Purse().Gold(), 1100u);
}

TEST_F(ArenaVisit, TheHudShowsOnlyFromTheGongToTheEndWhateverHasOpenedMeanwhile) {
    const auto is_hud_shown_after_the_menu = [this] {
        GameGUIBase::ShowMenuWindow();
        Settle();
        Tap(Key::Escape);
        Settle();
        return GameGUIBase::IsHudShown();
    };
    OpenFights();
    Choose(Warmup);
    EXPECT_FALSE(is_hud_shown_after_the_menu());
    EXPECT_TRUE(RunUntil(GameGUIBase::IsHudShown, 5));
    EXPECT_TRUE(is_hud_shown_after_the_menu());
    ScriptedPlayer::LivingEnemies().at(0)->ForceDie();
    EXPECT_FALSE(is_hud_shown_after_the_menu());
}

TEST_F(ArenaVisit, HeFightsAgainInPlaceAndEscapeLeadsOnStepByStep) {
    PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    stats.AddExperience(stats.NextLevelExperience() - 1);
    PlayerProfile::SavePlayer(true);
    OpenFights();
    Choose(Warmup);
    const engine::Ref<Level> ring = Level::Instance();
    Lose();
    EXPECT_EQ(stats.Level(), 11u);
    EXPECT_TRUE(Player::Current()->IsDead()) << "a new level doesn't raise him";

    Tap(Key::Escape);
    Press("UnequalButton/InfoButton");
    EXPECT_EQ(TextOf("FightInfoWindow/Title"), "Unequal fight");
    Tap(Key::Escape);
    Settle();
    ASSERT_TRUE(Find("ContinueTab") && !Find("FightInfoWindow"));
    EXPECT_TRUE(GameState::IsPaused());

    Choose(Unequal);
    EXPECT_TRUE(ring && !Find("WarriorsWindow"));
    EXPECT_EQ(Foes(), 3u);
    Win();
    Tap(Key::Enter);
    EXPECT_EQ(TextOf("UnequalButton/PriceText"), "4");
    Tap(Key::Escape);
    EXPECT_TRUE(RunUntil([] { return Level::IsTown() && !GameState::IsPaused(); }, 5));
    RestartFindsTheSame();
    EXPECT_EQ(Purse().Diamonds(), 32u);
}

TEST_F(ArenaVisit, AFightIsTakenOnceAndOnlyByWhoCanHaveIt) {
    Purse().DecreaseGold(901);
    for (int i = 0; i < 3; ++i) ArenaManager::TryStartFight(Unequal);
    OpenFights();
    const auto before = Numbers();
    for (const auto& [button, message] :
         {std::pair{"CompetitionButton", "lack_of_resources"}, {"UnequalButton", "no_attempts"}}) {
        Press(button);
        EXPECT_EQ(TextOf("MessageWindow/Text"), Localization::Translated(message));
        Tap(Key::Escape);
        Settle();
        EXPECT_EQ(Numbers(), before);
    }

    const Vec2 card = MiddleOf("WarmupButton");
    ClickAt(card);
    ClickAt(card);
    EXPECT_EQ(ArenaManager::GetCurrentAttempts(Warmup), 4);
}

TEST_F(ArenaVisit, TheFirstRefillTakesAFilmTheSecondDiamondsAndThereIsNoThird) {
    ArenaManager::TryStartFight(Warmup);
    ASSERT_TRUE(RunUntil(GameAds::IsRewardedAdReady, 10));
    OpenFights();
    EXPECT_EQ(TextOf("WarmupButton/AttemptsText"), "Fights left: 4/5");
    Press("RefreshButton");
    ASSERT_TRUE(RunUntil([] { return ArenaManager::RefreshesDone() == 1; }, 10));
    EXPECT_EQ(TextOf("WarmupButton/AttemptsText"), "Fights left: 5/5");
    RestartFindsTheSame();
    EXPECT_EQ(Purse().Diamonds(), 30u);

    GoToTown();
    ASSERT_TRUE(RunUntil(GameAds::IsRewardedAdReady, 10));
    OpenFights();
    Press("RefreshButton");
    Press("NoButton");
    GameGUIBase::ShowSystemMessageText("Something else?");
    Settle();
    Press("YesButton");
    EXPECT_EQ(Purse().Diamonds(), 30u);

    Press("RefreshButton");
    Press("YesButton");
    EXPECT_EQ(Purse().Diamonds(), 18u);
    EXPECT_FALSE(Find("RefreshButton"));
    RestartFindsTheSame();

    GoToTown();
    OpenFights();
    Calendar::Pass(std::chrono::seconds(ArenaManager::TimeBeforeRefresh() / kTicksPerSecond) - 30s);
    Step();
    EXPECT_EQ(TextOf("RefreshText"), "New fights in 30s");
    Run(32);
    EXPECT_TRUE(Find("RefreshButton"));
}

TEST_F(ArenaVisit, NoSaveCostsTheShieldThatLiesInTheRing) {
    const auto is_pack_refused = [] {
        return PlayerProfile::OnProductPurchase(nullptr, IAP::PurchaseResult::Done,
                                                IAP::IAPProduct::PotionsPack, "", "order");
    };
    ArenaManager::Refresh();
    OpenFights();
    Choose(Warmup);
    ASSERT_TRUE(Purse().TakeLeftHandItem());
    Lose();
    Press("PrizeTab/GetButton");
    Press("RefreshButton");
    Press("YesButton");
    EXPECT_EQ(Purse().Diamonds(), 18u);
    EXPECT_TRUE(GameState::IsPaused());
    PlayerProfile::SaveGame();
    EXPECT_TRUE(is_pack_refused());

    GameFlow::LoadMainMenu();
    ASSERT_TRUE(RunUntil([] { return !Level::IsArena() && !GameState::IsLeavingScene(); }, 5));
    PlayerProfile::SaveGame();
    GoToTown();
    EXPECT_FALSE(is_pack_refused());
    RestartFindsTheSame();
    EXPECT_TRUE(Purse().LeftHandItem());
    EXPECT_GT(Purse().GetNumSlots(SlotType::Potions), 0);
}

TEST_F(ArenaVisit, TheFileNeverHoldsHalfAPrize) {
    OpenFights();
    Choose(Competition);
    const std::string file = SaveFile::Read();
    GameEvent::EventConnections quest;  // one that saves as soon as it hears of the gold
    Purse().EventGoldChanged().Connect(quest, [&file] {
        PlayerProfile::SaveGoldAndDiamonds(true);
        EXPECT_TRUE(SaveFile::Read() == file);
    });
    ScriptedPlayer::LivingEnemies().at(0)->ForceDie();
    EXPECT_FALSE(SaveFile::Read() == file);
}

TEST_F(ArenaVisit, ADoubleClickOnTheWayInPlacesNoBet) {
    OpenFights();
    const Vec2 card = MiddleOf("CompetitionButton");
    Press("BackButton");
    const auto before = Numbers();
    Click("MainTab/ArenaButton");
    ClickAt(card);
    EXPECT_EQ(Numbers(), before);
}

TEST_F(ArenaVisit, KeysAloneReachEveryButtonAndEnterTwiceOnlyTakesThePrize) {
    const auto press_by_keys = [](std::initializer_list<const char*> buttons) {
        for (const char* button : buttons) Customer::PressByKeys(button);
    };
    Open(BuildingType::Inn, "Challenge");
    press_by_keys({"DailyChallenge/InfoButton", "Rules/OkButton", "DailyChallenge/RewardButton",
                   "MessageWindow/OkButton"});
    Leave();
    ArenaManager::Refresh();
    Open(BuildingType::Watchtower, "Arena");
    press_by_keys({"Welcome/NextButton", "UnequalButton/InfoButton", "FightInfoWindow/OkButton",
                   "RefreshButton", "NoButton", "CompetitionButton", "RewardMessage/TakeButton"});
    ASSERT_TRUE(RunUntil([] { return Level::IsArena() && Foes() > 0; }, 5));
    Lose();

    const auto before = Numbers();
    Tap(Key::Enter);
    Tap(Key::Enter);
    Settle();
    EXPECT_EQ(Numbers(), before);
    press_by_keys({"ContinueTab/ToTown"});
    EXPECT_TRUE(RunUntil(Level::IsTown, 5));
}

TEST_F(ArenaVisit, AQuestThatAWinEndsIsWrittenWithThePrize) {
    QuestManager::StartQuest("daily_arena", true);
    OpenFights();
    Choose(Warmup);
    Win();
    Relaunch();
    EXPECT_NE(QuestManager::GetQuestState("daily_arena"), TaskQuestState::Running);
}

TEST_F(ArenaVisit, TheWelcomeIsSkippedOnceHeHasGonePastIt) {
    Open(BuildingType::Watchtower, "Arena");
    Press("NextTimeButton");
    Press("MainTab/ArenaButton");
    Press("Welcome/NextButton");
    Press("BackButton");
    EXPECT_FALSE(Find("Fights"));
    Press("MainTab/ArenaButton");
    EXPECT_TRUE(Find("Fights") && !Find("Welcome"));
}

TEST_F(ArenaVisit, TheDailyRewardComesOnceWhenAllQuestsAreDone) {
    using namespace DailyChallengeManager;
    const auto is_refused = [this](std::string_view key) {
        const auto before = Numbers();
        Press("DailyChallenge/RewardButton");
        const bool is_told = TextOf("MessageWindow/Text") == Localization::Translated(key);
        Press("MessageWindow/OkButton");
        return is_told && Numbers() == before;
    };
    Open(BuildingType::Inn, "Challenge");
    EXPECT_TRUE(IsChallengeViewed());
    EXPECT_EQ(std::ssize(Find("Tasks")->Children()), NumDailyQuests());
    EXPECT_TRUE(is_refused("inn.daily_challenge.not_done"));

    Press("DailyChallenge/InfoButton");
    EXPECT_FALSE(Find("Tasks") || Find("BackButton"));
    Press("Rules/OkButton");
    EXPECT_TRUE(Find("Tasks") && Find("BackButton"));

    for (int i = 0; i < NumDailyQuests(); ++i) GetQuest(i).Done();
    const Vec2 button = MiddleOf("DailyChallenge/RewardButton");
    ClickAt(button);
    ClickAt(button);
    RestartFindsTheSame();
    EXPECT_EQ(Purse().Gold(), 1325u);
    EXPECT_EQ(Purse().Diamonds(), 40u);
    ItemQuery books;
    books.AddType(ItemType::Book);
    EXPECT_EQ(Purse().GetItems(SlotType::Items, books, 0).size(), 1u);

    GoToTown();
    Open(BuildingType::Inn, "Challenge");
    EXPECT_TRUE(is_refused("inn.daily_challenge.reward_gained"));
    Calendar::Set(2026, 7, 16, 5, 30);
    Settle();
    EXPECT_EQ(TextOf("TimeText"), "New quests in 23h 29m");
    EXPECT_FALSE(Find("Tasks/MarkIcon") || Find("Gained"));
}
