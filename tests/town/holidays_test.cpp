#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <string>
#include <vector>

#include "ai/enemies/christmas_undead_ai.h"
#include "ai/spawners/level_ai_spawner.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "core/documents.h"
#include "engine/drawing/camera.h"
#include "engine/drawing/window.h"
#include "engine/scene/scene.h"
#include "game/save/player_profile.h"
#include "gui/cameras/town_camera.h"
#include "items/items_manager.h"
#include "items/objects/item.h"
#include "rules/game_state.h"
#include "save/game_lock.h"
#include "save/save_blocks.h"
#include "services/purchases/iap.h"
#include "support/calendar.h"
#include "support/play_through.h"
#include "support/screen.h"
#include "support/scripted_player.h"
#include "support/town_visit.h"
#include "support/window_answers.h"
#include "town/feasts/christmas_event.h"
#include "town/feasts/seasons_and_holidays_manager.h"
#include "town/feasts/snowman.h"
#include "town/quests/quest_manager.h"
#include "town/salary_manager.h"
#include "town/tutorials/tutorial_manager.h"

namespace {

namespace Holidays = SeasonsAndHolidaysManager;
using enum HolidayEventType;
using Bytes = std::vector<std::uint8_t>;

struct Feasts : testing::Test {
    ~Feasts() override { EXPECT_EQ(visit.TakeErrors(), std::vector<std::string>{}); }

    /// The program is started on that day, and he goes to the town.
    void Come(int year, int month, int day, int hour = 12) {
        Calendar::Set(year, month, day, hour);
        visit.Relaunch();
        SalaryManager::Reset();  // its window would come between on each new day
        visit.GoToTown();
    }
    void BeginChristmas() {
        Come(2026, 12, 26);
        visit.Press("TownerWindow/OkButton");
        Screen::Settle();
        visit.Press("RewardMessage/TakeButton");
    }
    static void ClickSnowman(int times) {
        Snowman& any = *Screen::Find("Snowmen")->FindBelow<Snowman>();
        for (int i = 0; i < times; ++i) any.OnClick();
    }
    /// In place of the shipped document. The event goes on.
    static void SetSnowmanReward(const std::string& queries) {
        BinaryUnit block = Block();
        Holidays::Reset();
        Holidays::Load(ParseDocument("<ChristmasHoliday><SnowmanReward gold_level_multiplier='3'>" + queries +
                                     "</SnowmanReward></ChristmasHoliday>"));
        Holidays::Load(block);
    }

    static BinaryUnit Block() {
        BinaryUnit block(BinaryUnitType::HolidaysManager);
        Holidays::Save(block);
        return block;
    }
    static BinaryUnit BlockOf(const std::vector<Bytes>& events) {
        BinaryUnit block(BinaryUnitType::HolidaysManager);
        for (const Bytes& bytes : events) {
            DataStream& stream = block.CreateChildUnit(BinaryUnitType::HolidayEvent).Stream();
            for (const std::uint8_t byte : bytes) stream.WriteByte(byte);
        }
        return block;
    }
    static std::vector<Bytes> Saved() { return BytesOf(Block()); }
    static std::vector<Bytes> BytesOf(const BinaryUnit& block) {
        std::vector<Bytes> events;
        for (int i = 0; i < block.NumChildren(); ++i) events.push_back(block.GetChild(i).Stream().GetBytes());
        return events;
    }

    static HumanInventory& Bags() { return PlayerProfile::GamePlayer().PlayerInventory(); }
    static int Keys() { return Bags().GetNumItems(SlotType::Items, ItemQuery{.Id = 21}, 0); }
    static bool IsRunning(const char* quest) {
        return QuestManager::GetQuestState(quest) == TaskQuestState::Running;
    }
    static bool IsSale() { return IAP::GetSale(IAP::IAPProduct::DiamondsTier1) == IAP::Sale::Sale30; }
    static std::size_t SnowmenShown() { return Screen::Find("Snowmen")->FindAllBelow<Snowman>().size(); }

    TownVisit visit;
};

TEST_F(Feasts, TheDateGivesSeasonAndEvent) {
    using enum GameSeason;
    const struct {
        int year, month, day, hour;
        GameSeason season;
        HolidayEventType event;
    } cases[] = {
        {2026, 6, 1, 0, Summer, NewBuildSale}, {2026, 6, 7, 1, Summer, None},
        {2026, 11, 30, 23, Summer, None},      {2026, 12, 1, 0, Winter, None},
        {2026, 12, 20, 23, Winter, None},      {2026, 12, 21, 0, Winter, Christmas},
        {2027, 1, 6, 23, Winter, Christmas},   {2027, 1, 7, 1, Winter, None},
        {2027, 2, 28, 23, Winter, None},       {2027, 3, 1, 0, Summer, None},
        {2027, 6, 3, 12, Summer, None},        {2031, 1, 2, 12, Winter, Christmas},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.year << '-' << c.month << '-' << c.day);
        Calendar::Set(c.year, c.month, c.day, c.hour);
        BinaryUnit block = Block();
        Holidays::Reset();
        Holidays::Init();
        Holidays::Load(block);
        GameState::OnSceneLoad(SceneLoadType::Town);
        EXPECT_EQ(Holidays::GameSeason(), c.season);
        EXPECT_EQ(Holidays::CurrentHolidayEvent(), c.event);
        EXPECT_EQ(IsSale(), c.event != None);
        EXPECT_EQ(IsRunning("open_iap_store"), c.event != None);
    }
}

TEST_F(Feasts, ChristmasFromTheGreetingToTheEighthOfJanuary) {
    Come(2026, 12, 26);
    EXPECT_EQ(SnowmenShown(), 1);
    EXPECT_FALSE(Screen::Find("Well"));
    EXPECT_EQ(Holidays::HolidayRemainTime() / kTicksPerDay, 11);
    visit.Press("TownerWindow/OkButton");
    Screen::Settle();
    visit.Press("RewardMessage/TakeButton");
    EXPECT_FALSE(GameState::IsPaused());

    Come(2026, 12, 26, 13);
    EXPECT_FALSE(Screen::Find("TownerWindow"));
    EXPECT_EQ(Keys(), 1);
    EXPECT_EQ(SnowmenShown(), 1);
    visit.Open(BuildingType::Holiday);
    visit.Press("MagicChestWindow/CloseButton");

    visit.Open(BuildingType::Store);
    visit.Press("TownerWindow/CloseButton");
    EXPECT_FALSE(GameState::IsPaused());
    visit.Open(BuildingType::Blacksmith, "Work");
    visit.Press("AgreeButton");
    EXPECT_FALSE(IsRunning("open_blacksmith_work"));
    EXPECT_TRUE(IsRunning("find_christmas_hat"));

    Come(2026, 12, 27);
    EXPECT_FALSE(IsRunning("open_blacksmith_work"));
    EXPECT_FALSE(Holidays::ShowSpecialBuildingWindow(BuildingType::Store));
    Bags().AddInventoryItems(ItemsManager::GetInfo(440)->CreateData(1, ItemQuality::Rare), 1);
    PlayerProfile::SaveInventoryAndChest(true);
    Come(2026, 12, 28);
    EXPECT_FALSE(Holidays::NeedStartQuest("find_christmas_hat"));
    EXPECT_TRUE(visit.RunUntil([] { return Keys() == 3; }, 10)) << "the smith's thanks";

    Come(2027, 1, 8);
    EXPECT_FALSE(Screen::Find("Buildings/Holiday"));
    EXPECT_EQ(SnowmenShown(), 0);
    EXPECT_TRUE(Screen::Find("Well"));
    EXPECT_TRUE(Screen::Find("Street/Winter"));
    EXPECT_FALSE(IsSale());
    visit.Relaunch();
    EXPECT_EQ(Keys(), 0);
    EXPECT_FALSE(IsRunning("open_iap_store"));
    EXPECT_TRUE(Bags().GetItem(440, 0));
}

TEST_F(Feasts, TheUndeadWithTheHatWaitsInTheDungeonOnlyForTheSmithsQuest) {
    BeginChristmas();
    PrepareHero(5);
    const auto look_for_him = [&] {
        visit.Enter(2);
        Player::Current()->SetGodModeState(true);
        const auto places = engine::Scene::FindAll<QuestLevelAISpawner>();
        Player::Current()->Object().SetPosition(places.at(0)->Object().Position() - Vec3(2, 0, 0));
        visit.Run(1);
        return engine::Scene::FindAll<ChristmasUndeadAI>();
    };
    EXPECT_TRUE(look_for_him().empty());
    QuestManager::StartQuest("find_christmas_hat", true);
    // The first time he falls on his way home.
    for (const auto end_run : {PlayerProfile::ClearLevelProgress, PlayerProfile::ApplyLevelProgress}) {
        const auto thieves = look_for_him();
        ASSERT_EQ(thieves.size(), 1);
        ScriptedPlayer player(visit, [&] { WindowAnswers::Answer(visit); });
        player.Kill(*thieves[0]);
        player.Wait(3);
        for (Item* item : engine::Scene::FindAll<Item>())
            if (item->Data() && item->Data()->Info().Id() == 440) player.Use(*item);
        EXPECT_TRUE(Bags().GetItem(440, 0));
        EXPECT_TRUE(IsRunning("find_christmas_hat"));
        end_run(true);
        visit.GoToTown();
    }
    EXPECT_EQ(QuestManager::GetQuestState("find_christmas_hat"), TaskQuestState::Done);
}

TEST_F(Feasts, EachWinterHasItsOwnWhateverTheClockSaidAtTheStart) {
    BeginChristmas();
    Come(2027, 12, 24);
    EXPECT_TRUE(Screen::Find("TownerWindow")) << "last winter's is over";
    EXPECT_EQ(Keys(), 1);

    Calendar::Set(2020, 6, 1);
    visit.Relaunch();
    Calendar::Set(2027, 12, 25);
    visit.GoToTown();
    EXPECT_EQ(Holidays::CurrentHolidayEvent(), Christmas);
    EXPECT_FALSE(Screen::Find("TownerWindow"));
    EXPECT_EQ(Keys(), 1);
}

TEST_F(Feasts, NothingBeginsBehindALockOrDuringALesson) {
    GameLock::SetBuildingTabLocked(BuildingType::Store, GameLock::StoreTabs::Specials, true);
    GameLock::SetLocked(GameLock::Feature::MagicChest, true);
    for (const auto& [month, day] : {std::pair(6, 3), std::pair(12, 26)}) {
        Calendar::Set(2026, month, day);
        visit.GoToTown();
        EXPECT_EQ(Holidays::CurrentHolidayEvent(), None);
    }
    GameLock::SetAllBuildingLocked(false);
    TutorialManager::StartTutorial(TutorialType::Potion);
    ASSERT_TRUE(TutorialManager::IsTutorialInProgress(TutorialType::Potion));
    GameState::OnSceneLoad(SceneLoadType::Town);
    EXPECT_EQ(Holidays::CurrentHolidayEvent(), None);
    TutorialManager::DoneTutorial(TutorialType::Potion);
    GameState::OnSceneLoad(SceneLoadType::Town);
    EXPECT_EQ(Holidays::CurrentHolidayEvent(), Christmas);
}

TEST_F(Feasts, NothingBeginsWhileARunWaits) {
    Calendar::Set(2026, 12, 26);
    visit.RelaunchFrom("run_waits_in_level_10");
    GameLock::SetAllBuildingLocked(false);
    visit.GoToTown();
    ASSERT_FALSE(GameLock::IsLocked(GameLock::Feature::MagicChest));
    EXPECT_EQ(Holidays::CurrentHolidayEvent(), None);
}

TEST_F(Feasts, TheSnowmanPaysOnceADayAndAKeyAfterFourOtherGifts) {
    BeginChristmas();
    PlayerProfile::GamePlayer().PlayerStats().SetLevel(10);
    PlayerProfile::SaveGame();
    const std::string gold = "<Query itemType='Gold' count='50'/>";
    SetSnowmanReward(gold);
    ClickSnowman(2);
    EXPECT_EQ(Bags().Gold(), 0);
    ClickSnowman(1);
    EXPECT_TRUE(Screen::Find("RewardMessage"));

    Come(2026, 12, 26, 13);
    EXPECT_EQ(Bags().Gold(), 80);
    ClickSnowman(2);
    EXPECT_FALSE(Screen::Find("MessageWindow"));
    ClickSnowman(1);
    EXPECT_TRUE(Screen::Find("MessageWindow"));
    ClickSnowman(260);
    EXPECT_FALSE(Screen::Find("RewardMessage"));

    // A draw that gives nothing counts too.
    const std::string nothing = "<Query itemType='Gold' tags='Christmas'/>";
    for (const auto& [day, reward] : {std::pair(27, gold), {28, nothing}, {29, gold}, {30, gold}}) {
        EXPECT_EQ(Keys(), 1);
        Calendar::Set(2026, 12, day);
        SetSnowmanReward(reward);
        ClickSnowman(3);
    }
    EXPECT_EQ(Keys(), 2);
    EXPECT_EQ(Bags().Gold(), 240);
}

TEST_F(Feasts, TheSnowmanKeepsHisPlaceForTheDayAlsoUnclicked) {
    BeginChristmas();
    Calendar::Set(2026, 12, 27);
    visit.Relaunch();
    BinaryUnit& kept = PlayerProfile::Blocks::Unit(BinaryUnitType::HolidaysManager);
    EXPECT_EQ(BytesOf(kept), Saved());
}

TEST_F(Feasts, EachSnowmanCanBeClickedOnNarrowAndWideScreens) {
    BeginChristmas();
    int clicks = 0;
    GameEvent::EventConnections listening;
    Holidays::SetDefaultValues();  // he gives nothing, so no window comes between
    Screen::Find("Street/Buildings")->FindNamed("Holiday")->SetActive(true);
    Snowman::EventSnowmanClick().Connect(listening, [&] { ++clicks; });
    TownCamera& camera = *engine::Scene::FindAll<TownCamera>().at(0);
    const auto buildings = engine::Scene::FindAll<TownBuilding>();
    const auto snowmen = Screen::Find("Snowmen")->FindAllBelow<Snowman>(engine::Inactive::Included);
    ASSERT_EQ(snowmen.size(), Holidays::ChristmasEvent::kSnowmansCount);

    for (const int width : {960, 1680}) {
        engine::Window::Open({.width = width, .height = 720, .kind = engine::Window::Kind::None});
        for (Snowman* snowman : snowmen) {
            const Vec3 place = snowman->Object().Position();
            const auto away = [&](const TownBuilding* building) {
                const bool is_a_stop = building->Type() != BuildingType::Holiday;
                return is_a_stop ? std::abs(building->Object().Position().x - place.x) : 100;
            };
            camera.SetCameraToBuilding(std::ranges::min(buildings, {}, away)->Type());
            snowman->Object().SetActive(true);
            visit.Run(0.2f);
            clicks = 0;
            for (const float height : {0.3f, 1.4f})
                Screen::ClickAt(
                    camera.Object().Find<engine::Camera>()->WorldToPixel(place + Vec3(0, height, 0)));
            ASSERT_EQ(clicks, 2) << snowman->Object().Name() << " at " << width;
            snowman->Object().SetActive(false);
        }
    }
}

TEST_F(Feasts, ANewGameEndsTheOldOnesFeastAndHasItsOwn) {
    BeginChristmas();
    Snowman& snowman = *Screen::Find("Snowmen")->FindBelow<Snowman>();
    Holidays::SetDefaultValues();
    EXPECT_FALSE(IsSale());
    EXPECT_FALSE(Screen::Find("Buildings/Holiday"));
    for (int i = 0; i < 3; ++i) snowman.OnClick();
    EXPECT_FALSE(Screen::Find("RewardMessage"));

    Holidays::Reset();
    Holidays::Init();
    GameState::OnSceneLoad(SceneLoadType::Town);
    EXPECT_EQ(Holidays::CurrentHolidayEvent(), None) << "no save is read";
    Holidays::SetDefaultValues();
    GameState::OnSceneLoad(SceneLoadType::Town);
    EXPECT_EQ(Holidays::CurrentHolidayEvent(), Christmas);
}

TEST_F(Feasts, TheBlockIsReadAsItIsWrittenAndDamageCostsOnlyItself) {
    Calendar::Set(2026, 12, 26);
    const Bytes running = {0, 1, 7, 2, 3, 26, 0, 0, 0, 1, 0, 1, 0xEA, 7, 0, 0};
    const Bytes fresh = {0, 0, 0, 0, 0, 255, 255, 255, 255, 0, 0, 0, 0, 0, 0, 0};
    const Bytes older(running.begin(), running.end() - 4);  // it didn't know its winter
    const struct {
        std::vector<Bytes> read;
        Bytes christmas, sale;
    } cases[] = {
        {{}, fresh, {2, 0, 0}},
        {{running, {1, 0}, {2, 0, 1}, {3, 0}}, running, {2, 0, 1}},
        {{{9, 1}, {255, 1}, older}, running, {2, 0, 0}},
        {{{0, 1, 7, 2}, {2, 0, 1}}, fresh, {2, 0, 1}},
        {{{0, 1, 200, 2, 200, 26, 0, 0, 0, 1, 0, 1}},
         {0, 1, 14, 2, 4, 26, 0, 0, 0, 1, 0, 1, 0xEA, 7, 0, 0},
         {2, 0, 0}},
    };
    for (const auto& c : cases) {
        Holidays::SetDefaultValues();
        BinaryUnit block = BlockOf(c.read);
        EXPECT_TRUE(Holidays::Load(block));
        EXPECT_EQ(Saved(), (std::vector<Bytes>{c.christmas, {1, 0}, c.sale, {3, 0}}));
        EXPECT_EQ(IsSale(), c.christmas != fresh);
    }
    BinaryUnit without_type = BlockOf({{}});
    EXPECT_FALSE(Holidays::Load(without_type));
}

TEST_F(Feasts, ASaleOfSomeProductsLeavesTheOthersAlone) {
    using enum IAP::IAPProduct;
    Holidays::SomeProductsSaleEvent sale(ZizurezSale, {}, IAP::Sale::Sale50, {GoldTier1});
    sale.StartEvent();
    EXPECT_EQ(IAP::GetSale(GoldTier1), IAP::Sale::Sale50);
    EXPECT_EQ(IAP::GetSale(GoldTier2), IAP::Sale::NoSale);
    sale.EndEvent();
    EXPECT_EQ(IAP::GetSale(GoldTier1), IAP::Sale::NoSale);
}

}  // namespace
