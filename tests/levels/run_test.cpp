#include "ai/ai_manager.h"
#include "ai/controllers/ai_base.h"
#include "core/files/file_system.h"
#include "core/saved_units.h"
#include "game/save/player_profile.h"
#include "game/start/game_system.h"
#include "items/items_manager.h"
#include "items/objects/item.h"
#include "levels/aids/shrine_cards_manager.h"
#include "levels/bosses/executioner_boss_room_controller.h"
#include "levels/dungeon.h"
#include "levels/levels_statistics.h"
#include "levels/map/levels_manager.h"
#include "levels/objects/breaking_wall.h"
#include "levels/objects/character_level_chest.h"
#include "levels/objects/chest.h"
#include "levels/objects/door.h"
#include "levels/objects/interactable_trap.h"
#include "levels/objects/level_trigger.h"
#include "levels/objects/player_start_point.h"
#include "levels/objects/shrine.h"
#include "rules/game_flow.h"
#include "save/save_blocks.h"
#include "support/started_game.h"

using Type = BinaryUnitType;
using LevelState = Level::LevelState;

namespace {

constexpr std::uint16_t kLibrary = 2, kMission = 8, kPrison = 7;
constexpr std::uint16_t kShield = StartedGame::kBuckler;

BinaryUnit& SavedRun() {
    return PlayerProfile::Blocks::Unit(Type::LevelSave);
}

/// The ids and states of all that is saved.
std::vector<std::vector<std::uint8_t>> ObjectStates() {
    std::vector<std::vector<std::uint8_t>> states;
    for (ISaveId* object : Dungeon::All<ISaveId>())
        states.push_back(BytesOf(SavedBy([&](BinaryUnit& unit) { object->Save(unit); })));
    return states;
}

std::vector<CharacterBase*> Enemies() {
    auto fighters = engine::Scene::FindAll<CharacterBase>();
    std::erase(fighters, Player::Current());
    return fighters;
}

void KillAll() {
    for (CharacterBase* enemy : Enemies())
        if (!enemy->IsDead()) enemy->ForceDie();
}

std::shared_ptr<ItemData> Drop(std::uint16_t id) {
    const auto item = ItemsManager::GetInfo(id)->CreateData(1, ItemQuality::Common);
    item->SetPosition(Dungeon::Hero().Position() + Vec3(0, 0.3f, 2));
    ItemInfo::CreateItemObjectAsync(
        item, [](LoadResult, Item* object) { Level::Instance()->AddDroppedItem(*object); });
    return item;
}

}  // namespace

TEST_F(Dungeon, ARunGoesOnWhereItWasSavedHoweverOften) {
    for (const std::int32_t seed : {1, 2}) {
        SCOPED_TRACE(seed);
        GameFlow::ClearLevelProgress(false);
        Level& level = Enter(kLibrary, seed);
        Visit({8, 0, 0});
        KillAll();
        Drop(kShield);
        level.AddExperience(40);
        First<Chest>().Inventory().ClearSlot({SlotType::Inventory, 0});
        First<Door>().StartInteraction(Profile());
        First<InteractableTrap>().StartInteraction(Profile());
        Visit({46, 0, 12});
        KillAll();
        First<Shrine>().StartInteraction(Profile());
        ShrineCardsManager::IncreaseCardLevel(ShrineCardType::Earth);
        PlayerProfile::SaveGame();

        const auto states = ObjectStates();
        const std::int32_t dead = level.DeadEnemyCount(), total = level.TotalEnemyCount();
        const std::uint64_t health = Hero().MaxHP();
        ASSERT_GT(dead, 0);
        EXPECT_EQ(SavedRun().Stream().Length(), 19);
        for (const auto& [type, length] : {std::pair{Type::Chest, 5},
                                           {Type::Door, 5},
                                           {Type::BreakingWall, 5},
                                           {Type::LevelTrigger, 5},
                                           {Type::InteractableTrap, 5},
                                           {Type::Shrine, 6},
                                           {Type::AdaptiveAssist, 5}})
            EXPECT_EQ(SavedRun().FindChildUnit(type)->Stream().Length(), length);

        for (int time = 0; time < 2; ++time) {
            Relaunch();
            const Level& again = Continue();
            EXPECT_NEAR(Hero().Position().x, 46, 0.1);
            EXPECT_EQ(again.TotalEnemyCount(), total);
            Run(0.5f);
            EXPECT_EQ(ObjectStates(), states);
            EXPECT_TRUE(First<BreakingWall>().IsBroken());
            EXPECT_FALSE(First<Door>().IsActive());
            EXPECT_EQ(again.DeadEnemyCount(), dead);
            EXPECT_EQ(std::ranges::count_if(Enemies(), &CharacterBase::IsDead), dead);
            EXPECT_EQ(again.Experience(), 40u);
            EXPECT_EQ(Hero().MaxHP(), health);
            PlayerProfile::SaveGame();
            EXPECT_TRUE(SavedRun().FindChildUnit(Type::Item));
        }
    }
}

TEST_F(Dungeon, ARunThatIsCutShortGivesWayToANewOne) {
    const std::int32_t seed = Enter(kLibrary).GenerationSeed();
    Level::Instance()->AddExperience(40);
    PlayerProfile::SaveGame();
    const BinaryUnit whole(SavedRun());
    for (const int length : {1, 6, 7, 10, 11, 18}) {
        SCOPED_TRACE(length);
        SavedRun() = BinaryUnit(whole);
        Cut(SavedRun(), length);
        const Level& level = Continue();
        EXPECT_NE(level.GenerationSeed(), seed);
        EXPECT_EQ(level.Experience(), 0u);
        EXPECT_EQ(All<Shrine>().size(), 1u);
    }
}

TEST_F(Dungeon, WhatNoLongerFitsCostsOnlyItself) {
    Enter(kLibrary);
    First<Door>().StartInteraction(Profile());
    Hero().Teleport({-40, 0, 0}, {1, 0, 0});
    PlayerProfile::SaveGame();
    Cut(*SavedRun().FindChildUnit(Type::Shrine), 4);
    Cut(*SavedRun().FindChildUnit(Type::GameMap), 100);
    Continue();
    EXPECT_TRUE(First<Door>().IsOpened());
    EXPECT_LT(glm::distance(Hero().Position(), PlayerStartPoint::StartPoint()->Position()), 0.1f);
    const auto errors = TakeErrors();
    ASSERT_EQ(errors.size(), 2u);
    for (const std::string_view unit : {"(Shrine)", "(GameMap)"})
        EXPECT_TRUE(errors[0].ends_with(unit) || errors[1].ends_with(unit)) << unit;
}

TEST_F(Dungeon, ASaveDuringTheRestoreLeavesTheRunAlone) {
    Enter(kLibrary);
    PlayerProfile::SaveGame();
    const auto saved = BytesOf(SavedRun());
    Relaunch();
    GameSystem::LoadSavedLevel();
    ASSERT_TRUE(RunUntil([] { return Level::Instance(); }, 5));
    for (; Level::Instance()->State() == LevelState::Loading; Step()) PlayerProfile::SaveGame();
    EXPECT_EQ(BytesOf(SavedRun()), saved);
}

TEST_F(Dungeon, ASaveRightAfterTheRestoreKeepsWhatIsStillOnItsWay) {
    Enter(kLibrary);
    Drop(kShield);
    Visit({8, 0, 0});
    KillAll();
    PlayerProfile::SaveGame();
    const int units = SavedRun().NumChildren();
    Relaunch();
    GameSystem::LoadSavedLevel();
    ASSERT_TRUE(RunUntil([] { return Level::Instance() && Level::Instance()->IsGenerationComplete(); }, 5));
    ASSERT_TRUE(Enemies().empty());
    Level::Instance()->OnPlayerResurrect();  // in progress before the slow disk has delivered
    PlayerProfile::SaveGame();
    EXPECT_EQ(SavedRun().NumChildren(), units);
    Run(0.5f);
    PlayerProfile::SaveGame();
    EXPECT_EQ(SavedRun().NumChildren(), units);
}

TEST_F(Dungeon, ASaveWithABrokenPointOfTheMapIsKept) {
    PlayerProfile::SaveGame();
    Cut(*PlayerProfile::Blocks::Unit(Type::LevelsData).FindChildUnit(Type::MapLevelData), 3);
    PlayerProfile::SavePlayerStats(true);
    Relaunch();
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_TRUE(FileSystem::IsFile("Data/Save.data.bad"));
}

TEST_F(Dungeon, CompletingItPaysAndOpensTheMap) {
    LevelsManager::GetLevel(kLibrary)->SetMapLevelId(1);
    Level& level = Enter(kLibrary);
    EXPECT_TRUE(Profile()->PlayerInventory().RightHandItem()) << "he came without a weapon";
    EXPECT_EQ(level.TotalSecretsCount(), 1);

    PlayerStats& stats = Profile()->PlayerStats();
    const std::uint64_t needed = stats.NextLevelExperience();
    level.AddExperience(needed + 30);
    level.OnLevelEnd();
    EXPECT_EQ(SavedBy([&](BinaryUnit& unit) { level.Save(unit); }).Stream().Length(), 1);
    EXPECT_EQ(LevelsManager::GetMapLevel(2)->CurrentState(), MapLevel::State::NeedShow);
    EXPECT_EQ(LevelsStatistics::TotalCompletes(), 1);
    level.AddExpToPlayerLevelUp();
    EXPECT_EQ(stats.Level(), 2u);
    EXPECT_EQ(level.Experience(), 30u);
}

TEST_F(Dungeon, AMissionPaysWithoutAPointOnTheMapAlsoAfterARestart) {
    Profile()->PlayerStats().SetLevel(8);
    PlayerProfile::SavePlayerStats(false);
    LevelsManager::GetLevel(kMission)->SetReward({.Gold = 550});
    Enter(kMission).AddExperience(90);
    EXPECT_EQ(Level::Instance()->Experience(), 63u) << "child's play for him";
    PlayerProfile::SaveGame();
    Relaunch();
    const std::uint64_t gold = Profile()->PlayerInventory().Gold();
    Continue().OnLevelEnd();
    EXPECT_EQ(Profile()->PlayerInventory().Gold(), gold + 550);
}

TEST_F(Dungeon, DeathIsSavedAtOnceAndCountedAsALossWhenItsWindowOpens) {
    const Level& level = Enter(kLibrary);
    PlayerProfile::SaveGame();
    Hero().ForceDie();
    EXPECT_EQ(level.State(), LevelState::Lose);
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
    Run(2.8f);
    EXPECT_EQ(LevelsStatistics::GetLevelStatistics()->Loses, 0);
    Run(0.4f);
    EXPECT_EQ(LevelsStatistics::GetLevelStatistics()->Loses, 1);
    GameFlow::Resurrect();
    EXPECT_EQ(level.State(), LevelState::InProgress);
}

TEST_F(Dungeon, LostShieldsComeBack) {
    Level& level = Enter(kLibrary);
    const auto first = Drop(kShield);
    Run(0.2f);
    const auto second = Drop(kShield), found = Drop(kShield);
    first->SetLost(true);
    second->SetLost(true);
    level.RestoreLostPlayerItems();
    const HumanInventory& inventory = Profile()->PlayerInventory();
    EXPECT_EQ(inventory.LeftHandItem(), second);
    EXPECT_EQ(inventory.GetItems(first->Info().MainSlotType(), {.Id = kShield}, 0), std::vector{first});
}

TEST_F(Dungeon, AHallWithALeverShutsBehindTheHeroUntilHeFalls) {
    for (const int level : {9, 20, 21, 23}) {
        SCOPED_TRACE(level);
        const engine::SceneObject& gate = *Enter(level).Object().FindNamed("HallGate");
        const engine::SceneObject& bars = *gate.FindChild("HallBars");
        EXPECT_FALSE(bars.IsActive());
        Visit(gate.FindChild("Inside")->Position());
        EXPECT_TRUE(bars.IsActive());
        EXPECT_TRUE(Level::Instance()->IsPlayerInBossArea());
        Hero().ForceDie();
        EXPECT_FALSE(bars.IsActive());
        Relaunch();
    }
}

TEST_F(Dungeon, TheExecutionerOpensOneCellAtATimeAndHisDeathAll) {
    Enter(kPrison);
    Hero().SetGodModeState(true);
    Visit({30, 0, 5});
    const auto opened = [] {
        std::string cells;
        for (const auto& cell : First<ExecutionerBossRoomController>().Cells())
            cells += cell.IsOpened() ? 'o' : '-';
        return cells;
    };
    LevelEvents::RunLevelAction(LevelTriggerEvents::BossCallMinions);
    EXPECT_EQ(opened(), "-o-");
    EXPECT_TRUE(Level::Instance()->IsPlayerInBossArea());

    PlayerProfile::SaveGame();
    EXPECT_EQ(SavedRun().FindChildUnit(Type::ExecutionerBossRoom)->Stream().Length(), 8);
    Relaunch();
    Continue();
    Run(0.2f);
    EXPECT_EQ(opened(), "-o-");
    EXPECT_FALSE(First<ExecutionerBossRoomController>().CanOpenCell());
    for (CharacterBase* enemy : Enemies())
        if (!enemy->HasChest()) enemy->ForceDie();
    EXPECT_TRUE(First<ExecutionerBossRoomController>().CanOpenCell());

    KillAll();
    Run(0.2f);
    EXPECT_EQ(opened(), "ooo");
    const auto loot = [] {
        const auto* chest = engine::Scene::FindAll<CharacterLevelChest>().at(0);
        EXPECT_LT(chest->EmptyCells(), ChestBase::kNumCells);
        return BytesOf(SavedBy([&](BinaryUnit& unit) { chest->Save(unit); }));
    };
    const auto loot_before = loot();
    PlayerProfile::SaveGame();
    Relaunch();
    Continue();
    Run(0.5f);
    EXPECT_EQ(loot(), loot_before);
    EXPECT_FALSE(Level::Instance()->Object().FindNamed("Prison")->FindChild("WayOut/Blocker")->IsActive());

    auto& remains = *engine::Scene::FindAll<CharacterLevelChest>().at(0);
    EXPECT_TRUE(remains.IsActive());
    remains.Inventory().Clear();
    EXPECT_FALSE(remains.IsActive()) << "it might hide the way out";
}

TEST_F(Dungeon, AnArenaFightEndsOnceAndBeginsAgainInPlace) {
    Level& arena = EnterArena();
    const Vec3 start = Hero().Position();
    Run(0.5f);
    ASSERT_EQ(Enemies().size(), 1u) << "a warm-up";
    EXPECT_TRUE(RunUntil([] { return Hero().HP() < Hero().MaxHP(); }, 15)) << "he is attacked";
    Visit({3, 0, 0});
    Hero().ForceDie();
    KillAll();
    EXPECT_EQ(arena.State(), LevelState::Lose);

    Run(2);
    GameSystem::LoadArena();
    EXPECT_LT(glm::distance(Hero().Position(), start), 0.1f);
    EXPECT_EQ(Hero().HP(), Hero().MaxHP());
    Run(2);
    EXPECT_FALSE(GameState::IsPaused()) << "the old fight's end is forgotten";
    ASSERT_EQ(Enemies().size(), 1u);
    KillAll();
    EXPECT_EQ(arena.State(), LevelState::Win);
}

TEST_F(Dungeon, TheArenasOpponentsWaitForTheGong) {
    EnterArena();
    for (int fight = 0; fight < 4; ++fight) {  // of three kinds: one has been here before
        Run(4);
        GameSystem::LoadArena();
        Run(0.3f);
        ASSERT_EQ(Enemies().size(), 1u);
        const Vec3 corner = Enemies().front()->Position();
        Run(1.2f);
        EXPECT_LT(glm::distance(Enemies().front()->Position(), corner), 0.1f);
    }
}
