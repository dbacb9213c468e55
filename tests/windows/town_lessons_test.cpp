#include <gtest/gtest.h>

#include <filesystem>
#include <set>

#include "core/files/file_system.h"
#include "core/texts/localization.h"
#include "engine/interface/canvas.h"
#include "engine/templates/scenes.h"
#include "game/start/game_system.h"
#include "items/inventory/clothes_slots.h"
#include "levels/level.h"
#include "levels/map/current_level.h"
#include "save/game_lock.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "support/calendar.h"
#include "support/newcomer.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "town/quests/quest_manager.h"
#include "town/salary_manager.h"
#include "town/stores/stores_manager.h"
#include "town/tutorials/tutorial_manager.h"
#include "windows/windows_scene.h"

namespace {

using engine::Key;
using Feature = GameLock::Feature;
using Lesson = TutorialType;
using Manner = Newcomer::Manner;
using Screen::Find;

constexpr std::uint16_t kMagicKey = 20, kChristmasKey = 21, kPotion = 908, kJerkin = 411;

bool has_learned(Lesson lesson) {
    return TutorialManager::GetTutorialState(lesson) == TutorialState::Done;
}

bool is_in_the_street() {
    return engine::Scenes::Current().name == "town" && !GameState::IsPaused() && !GameState::IsLeavingScene();
}

PlayerStats& Stats() {
    return PlayerProfile::GamePlayer().PlayerStats();
}

/// Prepared saves stand for the dungeons between the lessons.
struct TownLessons : testing::Test {
    explicit TownLessons(Manner manner = Manner::Obedient) : he(manner) {
        GameLock::SetAllBuildingLocked(true);
        PlayerProfile::SetGameIsNotNew();
        TutorialManager::DoneTutorial(Lesson::Intro);
    }
    ~TownLessons() override { EXPECT_EQ(he.game.TakeErrors(), std::vector<std::string>{}); }

    void ComeHome() {
        PlayerProfile::SaveGame();
        he.Restart();
    }
    void ComeFromTheFirstDungeon() {
        for (const Lesson lesson : {Lesson::TownFirst, Lesson::Level}) TutorialManager::DoneTutorial(lesson);
        Bags().AddInventoryItem(NewItem(kJerkin));
        Stats().AddExperience(Stats().NextLevelExperience());
        ComeHome();
    }
    void ComeWithAKey() {
        for (const Lesson lesson : {Lesson::TownFirst, Lesson::Level, Lesson::TownSecond})
            TutorialManager::DoneTutorial(lesson);
        Bags().AddInventoryItem(NewItem(kMagicKey));
        ComeHome();
    }
    void ComeAtLevelFive() {
        for (const Lesson lesson : {Lesson::TownFirst, Lesson::Level, Lesson::TownSecond})
            TutorialManager::DoneTutorial(lesson);
        while (Stats().Level() < 5) Stats().AddExperience(Stats().NextLevelExperience());
        ComeHome();
    }
    /// As a save from before the first visit showed the potions.
    void ComeWithoutThePotionsTab() {
        TutorialManager::DoneTutorial(Lesson::TownFirst);
        BinaryUnit block(BinaryUnitType::TutorialManager);
        DataStream& record = block.CreateChildUnit(BinaryUnitType::Tutorial).Stream();
        record.WriteInt16(static_cast<std::int16_t>(Lesson::PotionsTab));
        record.WriteInt16(static_cast<std::int16_t>(TutorialState::None));
        TutorialManager::Load(block);
        ComeHome();
    }

    void Learn(Lesson lesson) {
        he.PlayUntil([lesson] { return has_learned(lesson); });
    }
    void PlayUntilShown(std::string_view names) {
        he.PlayUntil([names] { return Find(names) != nullptr; });
        Screen::Settle();
    }
    void PlayUntilAnswered(std::string_view bubble) {
        he.PlayUntil([=, this] { return he.TimesRead(bubble) > 0; });
    }
    /// Each bubble, speech and reward that is new to him is the last that he sees of this run of the program.
    void RestartAtEachNewThing() {
        const auto restart_at = [this](const std::string& text) {
            if (!interrupted.insert(text).second) return false;
            PlayerProfile::SavePlayer(true);  // as when the window is minimised
            he.Restart();
            return true;
        };
        he.on_bubble = restart_at;
        he.on_window = [=](const std::string& name) {
            if (name == "TownerWindow" || name == "GuildWindow")
                return restart_at(Screen::TextOf(name + "/Words"));
            return (name == "RewardMessage" || name == "ItemsDroppedWindow") && restart_at(name);
        };
    }

    static void ExpectWhatTheFirstVisitOpens() {
        using enum BuildingType;
        for (const BuildingType building : {Gate, Blacksmith})
            EXPECT_FALSE(GameLock::GetBuildingMainTabLocked(building));
        for (const auto& [building, tab] :
             {std::pair(Blacksmith, 1), std::pair(Blacksmith, 2), std::pair(Store, 2)})
            EXPECT_FALSE(GameLock::GetBuildingTabLocked(building, tab));
        for (const Feature feature :
             {Feature::Inventory, Feature::StoreRefresh, Feature::Sell, Feature::Minimap})
            EXPECT_FALSE(GameLock::IsLocked(feature));
        EXPECT_TRUE(has_learned(Lesson::TownFirst) && has_learned(Lesson::PotionsTab));
    }
    static void ExpectWhatTheSecondVisitOpens() {
        using enum BuildingType;
        for (const BuildingType building : {Gate, Watchtower})
            EXPECT_FALSE(GameLock::GetBuildingMainTabLocked(building));
        EXPECT_FALSE(GameLock::GetBuildingTabLocked(Store, GameLock::StoreTabs::Specials));
        EXPECT_FALSE(GameLock::IsLocked(Feature::Skills) || GameLock::IsLocked(Feature::StatsReset));
        EXPECT_EQ(Stats().StatPoints(), 0);
    }
    static void ExpectWhatTheChestOpens() {
        EXPECT_FALSE(GameLock::GetBuildingMainTabLocked(BuildingType::Gate));
        EXPECT_FALSE(GameLock::GetBuildingTabLocked(BuildingType::Inn, GameLock::InnTabs::DailyChallenge));
        EXPECT_FALSE(GameLock::IsLocked(Feature::MagicChest) || GameLock::IsLocked(Feature::Chest));
    }

    Newcomer he;
    std::set<std::string> interrupted;
};

TEST_F(TownLessons, ChristmasWaitsUntilANewcomerHasHadThem) {
    using SeasonsAndHolidaysManager::CurrentHolidayEvent;
    Calendar::Set(2026, 12, 26);
    ComeHome();
    Learn(Lesson::TownFirst);
    ComeFromTheFirstDungeon();
    Learn(Lesson::TownSecond);
    ComeWithAKey();
    Learn(Lesson::MagicChest);
    ComeAtLevelFive();
    Learn(Lesson::TownThird);
    EXPECT_EQ(CurrentHolidayEvent(), HolidayEventType::None);

    ComeHome();
    PlayUntilShown("TownerWindow");
    EXPECT_EQ(Screen::TextOf("TownerWindow/Words"),
              Localization::Translated("event.christmas.inn.event_start"));
    he.PlayUntil(is_in_the_street);
    EXPECT_EQ(CurrentHolidayEvent(), HolidayEventType::Christmas);
    EXPECT_TRUE(Find("Snowmen/Figure"));
}

struct NewcomersInTown : TownLessons, testing::WithParamInterface<Manner> {
    NewcomersInTown() : TownLessons(GetParam()) {}
};

TEST_P(NewcomersInTown, GoThroughBothVisitsTheChestAndTheArena) {
    const bool is_contrary = GetParam() == Manner::Contrary;
    std::set<std::string> speeches;
    int rewards = 0;
    he.on_window = [&](const std::string& name) {
        if (name == "TownerWindow" || name == "GuildWindow") speeches.insert(Screen::TextOf(name + "/Words"));
        rewards += name == "RewardMessage";
        return false;
    };

    ComeHome();
    Learn(Lesson::TownFirst);
    ExpectWhatTheFirstVisitOpens();
    EXPECT_TRUE(Bags().GetItem(SlotOf(ClothesSlotsIndex::Shoes)) && Bags().GetItem(kPotion, 0));
    EXPECT_EQ(Bags().Gold(), 500 - 80 - (is_contrary ? 5 : 1) * 45);

    ComeFromTheFirstDungeon();
    Learn(Lesson::TownSecond);
    ExpectWhatTheSecondVisitOpens();
    EXPECT_EQ(rewards, 2);
    EXPECT_EQ(he.HasTried("a mission"), is_contrary);

    ComeWithAKey();
    Learn(Lesson::MagicChest);
    ExpectWhatTheChestOpens();

    ComeAtLevelFive();
    Learn(Lesson::TownThird);
    EXPECT_FALSE(GameLock::GetBuildingTabLocked(BuildingType::Watchtower, GameLock::WatchtowerTabs::Arena));

    for (const auto key : {"guard_info", "guard_task", "guard_potion_task", "guard_you_are_ready",
                           "guard_reward", "guard_go_sell", "guard_guild", "warriors_window_join_guild",
                           "guild_ready", "magic_chest_tutorial.inn_guy.text_1"})
        EXPECT_TRUE(speeches.contains(Localization::Translated(key))) << key;
    for (const auto key : {"town_help_window_1", "this_is_inventory", "this_is_stats_button",
                           "help_dress_boots", "click_to_gate", "this_is_stat_points", "help_skills",
                           "help_window.use_magic_key", "help_window.town_chest", "help_arena"})
        EXPECT_TRUE(is_contrary || he.TimesRead(key) == 1) << key;

    Calendar::Pass(std::chrono::days(1));
    he.Restart();
    EXPECT_TRUE(SalaryManager::NeedGetSalary());
}

INSTANTIATE_TEST_SUITE_P(, NewcomersInTown,
                         testing::Values(Manner::Obedient, Manner::Contrary, Manner::MouseOnly),
                         [](const auto& row) { return std::string(engine::EnumText(row.param)); });

TEST_F(TownLessons, TheFirstVisitEndsAfterARestartAtEachStepAndPaysOnce) {
    ComeHome();
    RestartAtEachNewThing();
    Learn(Lesson::TownFirst);
    EXPECT_EQ(interrupted.size(), 17);
    he.Restart();
    ExpectWhatTheFirstVisitOpens();
    EXPECT_EQ(Bags().Gold(), 500 - 80 - 45);
}

TEST_F(TownLessons, TheSecondVisitEndsAfterARestartAtEachStepAndPaysOnce) {
    ComeFromTheFirstDungeon();
    RestartAtEachNewThing();
    Learn(Lesson::TownSecond);
    EXPECT_EQ(interrupted.size(), 17);
    he.Restart();
    ExpectWhatTheSecondVisitOpens();
    EXPECT_EQ(Bags().Gold(), 500 + NewItem(kJerkin)->SellPrice().value);
}

TEST_F(TownLessons, TheChestsLessonEndsAfterARestartAtEachStep) {
    // After a restart behind the opening it is over. So each step gets a lesson of its own to break off.
    for (std::size_t steps = 0; steps < 6; steps = interrupted.size()) {
        TutorialManager::ClearState();
        TutorialManager::DoneTutorial(Lesson::Intro);
        ComeWithAKey();
        RestartAtEachNewThing();
        Learn(Lesson::MagicChest);
        he.Restart();
        ExpectWhatTheChestOpens();
        ASSERT_GT(interrupted.size(), steps);
    }
}

TEST_F(TownLessons, TheArenasLessonEndsAfterARestartAtItsBubble) {
    ComeAtLevelFive();
    RestartAtEachNewThing();
    Learn(Lesson::TownThird);
    EXPECT_EQ(he.TimesRead("help_arena"), 2);
    he.Restart();
    EXPECT_FALSE(GameLock::GetBuildingTabLocked(BuildingType::Watchtower, GameLock::WatchtowerTabs::Arena));
}

TEST_F(TownLessons, ThePotionsTabIsShownAtEachOpeningUntilHeHasSeenIt) {
    ComeWithoutThePotionsTab();
    he.PlayUntil(is_in_the_street);
    he.game.Run(1);
    Use("TownHud/InventoryButton");
    Use("InventoryWindow/CloseButton");
    he.game.Run(1);
    EXPECT_FALSE(GameState::IsPaused()) << "no bubble points into the closed window";

    RestartAtEachNewThing();
    he.PlayUntil([this] {
        if (is_in_the_street()) {
            he.game.Run(1);
            Screen::Tap(Key::I);
            he.game.Run(1);
        }
        return has_learned(Lesson::PotionsTab);
    });
    EXPECT_EQ(he.TimesRead("tutorial.town_potions.potions_tab"), 2);
}

TEST_F(TownLessons, HowToWalkIsShownUntilHeStandsBeforeAnotherHouse) {
    ComeHome();
    PlayUntilAnswered("town_help_window_1");
    he.game.Run(2);
    const auto& hint = *Find("SwipeHint")->Find<engine::CanvasGroup>();
    EXPECT_EQ(hint.Alpha(), 1);
    Screen::Tap(Key::D);
    he.game.Run(2);
    EXPECT_NEAR(hint.Alpha(), 0, 0.01);
}

TEST_F(TownLessons, TheBootsGetTheirBubbleOnWhicheverTabHeIs) {
    ComeHome();
    PlayUntilShown("InventoryWindow");
    Screen::Click("InventoryWindow/GemsButton");
    Screen::Tap(Key::Escape);
    PlayUntilAnswered("help_dress_boots");
    EXPECT_TRUE(Find("ItemInfo"));
    EXPECT_EQ(he.TimesRead("this_is_weapons"), 1);
}

TEST_F(TownLessons, TheBootsBubbleDoesNotLockHimOutOfTheirPanelThatIsOpenAlready) {
    ComeHome();
    PlayUntilAnswered("this_is_stats_button");
    Screen::Settle();
    const Vec2 boots =
        engine::Rectangle::For(*Find("SlotsContainer")->Children().front()).ScreenRect().Middle();
    Screen::ClickAt(boots);
    he.game.Run(1);
    ASSERT_TRUE(Find("HelpMessageWindow") && Find("ItemInfo"));
    Screen::ClickAt(boots);
    Screen::Settle();
    EXPECT_TRUE(Find("ItemInfo"));
    EXPECT_FALSE(Find("HelpMessageWindow"));
    Learn(Lesson::TownFirst);
}

TEST_F(TownLessons, WithoutPointsEscapeDoesNotCloseTheSkillsBeforeTheirLastBubble) {
    while (Stats().StatPoints() > 0) Stats().PointToStat(PlayerStatType::Strength);
    for (const Lesson lesson : {Lesson::TownFirst, Lesson::Level}) TutorialManager::DoneTutorial(lesson);
    ComeHome();
    PlayUntilAnswered("this_is_parameters");
    Screen::Settle();
    Screen::Tap(Key::Escape);
    he.game.Run(1);
    EXPECT_TRUE(Find("SkillsWindow/SwordsButton") && Find("HelpMessageWindow"));
    Learn(Lesson::TownSecond);
    EXPECT_EQ(he.TimesRead("help_use_stat_points"), 0);
}

TEST_F(TownLessons, TheMainMenuOnlyInterruptsALesson) {
    ComeHome();
    he.PlayUntil([] { return QuestManager::GetQuestState("blacksmith_buy") == TaskQuestState::Running; });
    GameSystem::LoadMainMenu();
    he.game.Run(2);
    EXPECT_TRUE(TutorialManager::IsTutorialInProgress(Lesson::TownFirst));
    Learn(Lesson::TownFirst);
    EXPECT_EQ(he.TimesRead("town_help_window_1"), 1);
    EXPECT_EQ(Bags().Gold(), 500 - 80 - 45);
}

TEST_F(TownLessons, TheGateOpensAgainForOneWhoLeftTheChestsLessonAndLostHisKey) {
    ComeWithAKey();
    PlayUntilShown("TownerWindow");
    Bags().TakeItem(kMagicKey, 0);
    PlayerProfile::SavePlayer(true);
    GameSystem::LoadMainMenu();
    he.game.Run(2);
    Learn(Lesson::MagicChest);
    ExpectWhatTheChestOpens();
}

TEST_F(TownLessons, TheKeysBubbleWaitsForAQuestionThatHeHasCalledUpAtTheChest) {
    Bags().AddDiamonds(1000);
    ComeWithAKey();
    PlayUntilShown("MagicChestWindow");
    Screen::Click("MagicChestWindow/OpenButton2");
    he.game.Run(2);
    ASSERT_TRUE(Find("SystemMessage") && !Find("HelpMessageWindow"));
    Use("NoButton");
    Learn(Lesson::MagicChest);
    EXPECT_EQ(he.TimesRead("help_window.use_magic_key"), 1);
}

TEST_F(TownLessons, ALessonWaitsBehindTheQuestionAboutAMissionThatWasBrokenOff) {
    ComeFromTheFirstDungeon();
    he.PlayUntil([] { return !GameLock::GetBuildingMainTabLocked(BuildingType::Watchtower); });
    he.game.Enter(8);
    ComeHome();
    PlayUntilShown("SystemMessage");
    he.game.Run(2);
    EXPECT_FALSE(Find("GuildWindow"));
    Use("NoButton");
    Learn(Lesson::TownSecond);
    EXPECT_EQ(Bags().Gold(), 500 + NewItem(kJerkin)->SellPrice().value);
}

/// Written before the town had its people.
struct OlderSaves : TownLessons {
    ~OlderSaves() override {
        for (const auto& file : std::filesystem::recursive_directory_iterator(FileSystem::RootPath()))
            EXPECT_NE(file.path().extension(), ".bad");
    }
    static bool IsInDungeon() {
        return Level::Instance() && Level::Instance()->State() == Level::LevelState::InProgress;
    }
};

TEST_F(OlderSaves, AfterTheCellarHeMeetsTheGuardAndGoesOnToHisFirstDungeon) {
    he.game.RelaunchFrom("after_cellar");
    PlayUntilShown("TownerWindow");
    EXPECT_EQ(QuestManager::GetQuestState("do_level_tutorial"), TaskQuestState::None)
        << "not before its time";
    he.PlayUntil(IsInDungeon);
    ExpectWhatTheFirstVisitOpens();
    EXPECT_EQ(Bags().Gold(), 500 - 80 - 45);
    EXPECT_EQ(StoresManager::GetStore(StoresManager::StoreType::Blacksmith)->NumItems(), 12);
}

TEST_F(OlderSaves, AFirstRunThatWaitsGoesOnWithItsLessonAndItsFinds) {
    he.game.RelaunchFrom("first_run_waits");
    he.PlayUntil(IsInDungeon);
    ExpectWhatTheFirstVisitOpens();
    EXPECT_EQ(Bags().NewGold(), 92);
    EXPECT_EQ(Bags().Gold(), 92) << "the guard has not paid";
    he.PlayUntil([] { return has_learned(Lesson::Level) && engine::Scenes::Current().name == "town"; });
    EXPECT_EQ(he.TimesRead("help_to_win"), 0);
    // That dungeon has been furnished anew since.
    for (const std::string& error : he.game.TakeErrors())
        EXPECT_NE(error.find("Level::load_level_objects: can't load unit"), error.npos) << error;
}

TEST_F(OlderSaves, AtLevelTwelveHeGetsTheLaterLessonsOneAtAVisit) {
    he.game.RelaunchFrom("level_12");
    for (const Lesson lesson : {Lesson::TownSecond, Lesson::MagicChest, Lesson::TownThird}) {
        EXPECT_FALSE(has_learned(lesson));
        Learn(lesson);
        he.Restart();
    }
    ExpectWhatTheFirstVisitOpens();
    ExpectWhatTheSecondVisitOpens();
    ExpectWhatTheChestOpens();
    EXPECT_EQ(he.TimesRead("this_is_stat_points") + he.TimesRead("town_help_window_1"), 0);
    EXPECT_FALSE(SalaryManager::NeedGetSalary());
}

TEST_F(OlderSaves, AtChristmasTheFeastFollowsTheLessonsAndGivesOneKey) {
    using SeasonsAndHolidaysManager::CurrentHolidayEvent;
    Calendar::Set(2026, 12, 26);
    he.game.RelaunchFrom("level_12");
    for (const Lesson lesson : {Lesson::TownSecond, Lesson::MagicChest, Lesson::TownThird}) {
        Learn(lesson);
        EXPECT_EQ(CurrentHolidayEvent(), HolidayEventType::None);
        he.Restart();
    }
    PlayUntilShown("TownerWindow");
    he.PlayUntil(is_in_the_street);
    he.Restart();
    he.PlayUntil(is_in_the_street);
    EXPECT_EQ(CurrentHolidayEvent(), HolidayEventType::Christmas);
    EXPECT_TRUE(Find("Snowmen/Figure"));
    EXPECT_EQ(Bags().GetNumItems(SlotType::Items, ItemQuery{.Id = kChristmasKey}, 0), 1);
}

}  // namespace
