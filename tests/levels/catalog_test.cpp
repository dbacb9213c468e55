/*
 * Checks the level catalogue, the world map, rewards and run statistics, from loading their XML to
 * saving and reading them back. The managers keep their state between calls, so tests reset or
 * reload it before they build on it. Several tests save, change the catalogue or the saved bytes,
 * and load again, to see what survives a mismatch. Byte lengths are compared as well, so a change
 * to the stored layout shows up here.
 */
#include <gtest/gtest.h>

#include "core/documents.h"
#include "core/saved_units.h"
#include "game/start/game_system_data.h"
#include "items/inventory/inventory_manager.h"
#include "items/items_manager.h"
#include "levels/aids/adaptive_assist_manager.h"
#include "levels/levels_statistics.h"
#include "levels/map/current_level.h"
#include "levels/map/levels_manager.h"
#include "levels/objects/traps_settings_manager.h"

using State = MapLevel::State;

namespace {

// Levels, items, traps and the other documents all enter here; the root element decides who reads
// them.
void Load(std::string_view document) {
    GameSystemData::LoadAsset(ParseDocument(document));
}

// Resetting first removes the previous catalogue and its progress. Point 1 opens points 2 and 3;
// point 2 names no state and so starts Hidden, while point 3 is Shown from the start.
void LoadCatalog(const std::string& levels) {
    LevelsManager::Reset();
    Load("<Levels>" + levels + "</Levels>");
    Load(R"(<MapLevels>
      <Level id='1'><DefaultLevel>2</DefaultLevel><DefaultState>NeedShow</DefaultState><OpenMapLevels>2, 3</OpenMapLevels></Level>
      <Level id='2'><DefaultLevel>3</DefaultLevel></Level>
      <Level id='3'><DefaultLevel>3</DefaultLevel><DefaultState>Shown</DefaultState></Level></MapLevels>)");
}

}  // namespace

TEST(LevelDocuments, AWrongOneSaysWhatAndWhere) {
    const std::pair<const char*, const char*> cases[] = {
        {"<Levels><Level name='a'/></Levels>", "level should have id"},
        {"<Levels><Level id='4'/><Level id='4'/></Levels>", "dublicate level id = 4"},
        {"<Levels>\n<Level id='5'><BossLoot><Loot chest='a'/></BossLoot></Level></Levels>",
         "can't load level, id 5, line 2\nLevelInfo::Load: BossLoot: null loot attribute"},
        {"<MapLevels><Level id='1'><OpenMapLevels>2,x</OpenMapLevels></Level></MapLevels>", "no id: x"},
        {"<LevelSchemes><LevelScheme name='a'/><LevelScheme name='a'/></LevelSchemes>",
         "dublicate level name = a"},
        {"<LevelSchemes><LevelScheme><Section><Scheme><Chests><Chest/></Chests></Scheme></Section></"
         "LevelScheme>"
         "</LevelSchemes>",
         "chest prefab should have name"},
        {"<LevelCells><Cell id='7' name='hall'><Variation><Decors><Decor "
         "prefab='A'/></Decors></Variation></Cell>"
         "</LevelCells>",
         "can't load cell, id 7, line 1\nLevelCell::Load: Can't load variation for cell hall"},
        {"<TrapsSettings/>", "LoadDamageModifiers: invalid node"},
        {"<TrapsSettings><DamageMultiplierByPlayerLevel/><Traps><Pit/></Traps></TrapsSettings>",
         "load_traps: invalid node"},
        {"<AdaptiveAssistParameters><Parameters difficulty='Mild'/></AdaptiveAssistParameters>",
         "unknown difficulty Mild"},
        {"<ShrineCards><Card type='Sky'><Effects><Effect type='Luck'/></Effects></Card></ShrineCards>",
         "for card Sky"},
    };
    // A complaint need only be part of the message, so the loader may put more text around it.
    for (const auto& [document, complaint] : cases)
        EXPECT_PRED_FORMAT2(testing::IsSubstring, complaint, LoadError(Load, document));
}

TEST(LevelDocuments, ALevelSaysOnlyWhatDiffers) {
    LoadCatalog(R"(<Level id='2' level='6'/>
      <Level id='3' recommended_level='9'><GenerateMagicKey>perhaps</GenerateMagicKey>
        <AmbientLightColor> Red </AmbientLightColor><SelectorType>Canyon</SelectorType></Level>)");
    LevelsManager::CreateDefaultLevelsData();
    // Level 2 gives no recommended level and gets its own level, 6; level 3 gives no level and
    // gets 1. A magic key is generated unless the document says otherwise, and a word like
    // "perhaps" counts as no. Merely naming a light colour switches the override on.
    const LevelInfo &plain = LevelsManager::GetLevel(2)->Info(), &other = LevelsManager::GetLevel(3)->Info();
    EXPECT_EQ(plain.RecommendedLevel(), 6u);
    EXPECT_TRUE(plain.GenerateMagicKey());
    EXPECT_FALSE(plain.OverrideLightColor());

    EXPECT_EQ(other.Level(), 1u);
    EXPECT_EQ(other.RecommendedLevel(), 9u);
    EXPECT_FALSE(other.GenerateMagicKey());
    EXPECT_TRUE(other.OverrideLightColor());
    EXPECT_EQ(other.AmbientLightColor(), (Color{1, 0, 0, 1}));
    EXPECT_EQ(other.GetSelectorType(), LevelInfo::SelectorType::Canyon);
}

TEST(LevelDocuments, TrapsGrowWithThePlayer) {
    const auto load = [](const std::string& entry) {
        Load("<TrapsSettings><DamageMultiplierByPlayerLevel><Level value='20' multiplier='2'/>" + entry +
             R"(<Level value='10' multiplier='1.5'/></DamageMultiplierByPlayerLevel><Traps>
               <Trap type='Fire' effect_type='Poisoning'/>
               <Trap type='Poison' effect_type='Poisoning'><Damage value='3'/></Trap>
               <Trap type='Poison' effect_type='Poisoning'><Damage value='9'/></Trap></Traps></TrapsSettings>)");
    };
    // The rows come as 20 and then 10, yet the highest one not above the player's level applies:
    // 15 gets the 1.5 of row 10, 25 gets the 2 of row 20, and 9, below both, gets 1.
    load("");
    for (const auto& [level, multiplier] : {std::pair{9u, 1.0f}, {10, 1.5f}, {15, 1.5f}, {25, 2}})
        EXPECT_EQ(TrapsSettingsManager::GetDamageMultiplier(level), multiplier) << level;
    // Poison is listed twice, and the first entry, with damage 3, wins over the later 9. A trap
    // type without an entry gives null.
    EXPECT_EQ(TrapsSettingsManager::GetSettings(TrapType::Poison)->Damage, 3);
    EXPECT_FALSE(TrapsSettingsManager::GetSettings(TrapType::DoorPoisonButton));

    // An XML comment among the rows costs the whole table, so level 25 falls back to a multiplier
    // of 1.
    load("<!-- drops the table -->");
    EXPECT_EQ(TrapsSettingsManager::GetDamageMultiplier(25), 1);
}

TEST(WorldMap, CompletingAPointRevealsTheHiddenOnesBehindIt) {
    LoadCatalog("");
    MapLevel& first = *LevelsManager::GetMapLevel(1);
    first.OnLevelComplete();
    // Completion moves a Hidden point on to NeedShow but does not set back one that is already
    // Shown.
    EXPECT_EQ(LevelsManager::GetMapLevel(2)->CurrentState(), State::NeedShow);
    EXPECT_EQ(LevelsManager::GetMapLevel(3)->CurrentState(), State::Shown);

    // Level 2 is what point 1 holds by default, so assigning it leaves the point unmarked; a
    // different level, 10, marks it.
    LevelsManager::SetMapLevel(1, 2);
    EXPECT_FALSE(first.IsMarked());
    LevelsManager::SetMapLevel(1, 10);
    EXPECT_TRUE(first.IsMarked());

    LevelsManager::ClearLevelsData();
    EXPECT_EQ(first.LevelId(), 2);
    EXPECT_EQ(LevelsManager::GetMapLevel(2)->CurrentState(), State::Hidden);
}

TEST(WorldMap, APointThatTheSaveLacksAppearsBehindACompletedOne) {
    for (const bool was_completed : {false, true}) {
        LoadCatalog("");
        LevelsManager::CreateDefaultLevelsData();
        LevelsManager::GetMapLevel(1)->SetState(State::Shown);
        // A point that is Shown and no longer marked counts as completed when the save is read.
        LevelsManager::GetMapLevel(1)->SetMarked(!was_completed);
        BinaryUnit saved = SavedBy(LevelsManager::SaveLevelsData);
        // The catalogue has no levels here, so the saved children are the map points, and child 1
        // is point 2. Loading must then work out its state from point 1, which opens it.
        saved.RemoveChild(1);
        LoadCatalog("");
        ASSERT_TRUE(LevelsManager::LoadLevelsData(saved));
        EXPECT_EQ(LevelsManager::GetMapLevel(2)->CurrentState(),
                  was_completed ? State::NeedShow : State::Hidden);
    }
}

TEST(WorldMap, ALevelOrItemThatIsGoneCostsOnlyItself) {
    const std::string boss_level =
        "<Level id='3'><BossLoot><Loot chest='boss' loot='hoard'/></BossLoot></Level>";
    Load("<GameInfo><Info id='1' type='Gold'/><Info id='2' type='Diamond'/></GameInfo>");
    Load(
        "<InventoryLists><InventoryList name='hoard'><Item id='1'/><Item "
        "id='2'/></InventoryList></InventoryLists>");
    LoadCatalog("<Level id='2'/>" + boss_level);
    LevelsManager::CreateDefaultLevelsData();
    LevelsManager::GetLevel(3)->SetMapLevelId(2);
    LevelsManager::GetLevel(3)->FillLootLists();
    LevelsManager::GetMapLevel(1)->OnLevelComplete();
    BinaryUnit saved = SavedBy(LevelsManager::SaveLevelsData);
    // These lengths pin the stored layout of a level without loot and of a map point.
    EXPECT_EQ(saved.FindChildUnit(BinaryUnitType::LevelData)->Stream().Length(), 4);
    EXPECT_EQ(saved.FindChildUnit(BinaryUnitType::MapLevelData)->Stream().Length(), 6);

    // Level 2 and item 1 are gone from the new definitions, and level 4 is new. Loading still
    // succeeds: level 4 gets default data, level 3 keeps its map point, and its loot loses just
    // the gold.
    LoadCatalog(boss_level + "<Level id='4'/>");
    ItemsManager::Reset();
    Load("<GameInfo><Info id='2' type='Diamond'/></GameInfo>");
    ASSERT_TRUE(LevelsManager::LoadLevelsData(saved));
    EXPECT_TRUE(LevelsManager::GetLevel(4));
    EXPECT_FALSE(LevelsManager::GetMapLevel(1)->IsMarked());
    EXPECT_EQ(LevelsManager::GetMapLevel(2)->CurrentState(), State::NeedShow);
    LevelData& level = *LevelsManager::GetLevel(3);
    EXPECT_EQ(level.MapLevelId(), 2);
    const auto loot = level.TakeCharacterLootList("boss");
    ASSERT_EQ(loot.size(), 1u);
    EXPECT_EQ(loot[0].Item->Info().Id(), 2);
    // Taking the loot empties the list, so a chest cannot give it twice.
    EXPECT_TRUE(level.TakeCharacterLootList("boss").empty());
}

TEST(Reward, ComesBackWholeOrNotAtAll) {
    Reward reward;
    reward.Load(ParseDocument("<Reward><Gold>550</Gold><Item>7</Item><Exp>3</Exp><Item>108</Item></Reward>"));
    EXPECT_EQ(reward, (Reward{550, 0, 3, {7, 108}}));
    EXPECT_EQ(reward.RewardsCount(), 4);

    BinaryUnit unit;
    reward.Save(unit);
    // The fixed part takes 28 bytes, ending in the item count at offset 24, and each item id adds
    // two.
    ASSERT_EQ(unit.Stream().Length(), 28 + 2 * 2);
    Reward read;
    EXPECT_TRUE(read.Load(unit));
    EXPECT_EQ(read, reward);

    // Two ids are stored, so a count of 3 asks for more bytes than there are; a negative and a
    // huge count are refused too. After a failure the reward is empty, not half read.
    for (const std::int32_t count : {3, -1, INT32_MAX}) {
        unit.Stream().Seek(24);
        unit.Stream().WriteInt32(count);
        read = {};
        EXPECT_FALSE(read.Load(unit)) << count;
        EXPECT_TRUE(read.IsEmpty());
    }
}

TEST(LevelsStatistics, CountForTheRunAndForEachLevel) {
    using namespace LevelsStatistics;
    LoadCatalog("<Level id='2'/><Level id='3'/><Level id='4'/>");
    LevelsManager::CreateDefaultLevelsData();
    AddDamageDealed(5);
    EXPECT_EQ(DamageDealed(), 0u) << "there is no run";
    EXPECT_EQ(SavedBy(Save).Stream().Length(), 0);

    OnNewLevel();
    AddDamageDealed(5);
    AddHealed(UINT64_MAX);
    // The total stops at the largest value and does not wrap round to 0.
    AddHealed(1);
    for (const std::uint16_t id : {2, 3, 4}) {
        CurrentLevel::Set(LevelsManager::GetLevel(id));
        OnRessurect();
        // Using the ids as completion counts gives each level its own number, with a sum of 2 + 3
        // + 4 = 9. The current level stays 4 after the loop, so the later per-level check reads
        // that one.
        GetLevelStatistics()->Completes = id;
    }
    BinaryUnit saved = SavedBy(Save);
    EXPECT_EQ(saved.Stream().Length(), 65);
    EXPECT_EQ(saved.GetChild(0).Stream().Length(), 46);

    Reset();
    EXPECT_TRUE(LevelsStatistics::Load(saved));
    EXPECT_EQ(DamageDealed(), 5u);
    EXPECT_EQ(Healed(), UINT64_MAX);
    EXPECT_EQ(Resurrections(), 3);
    EXPECT_EQ(GetLevelStatistics()->Ressurections, 1);
    EXPECT_EQ(TotalCompletes(), 9);

    Cut(saved.GetChild(1), 45);
    EXPECT_FALSE(LevelsStatistics::Load(saved));
    // The first level was read before the shortened record and keeps its 2 completions; levels 3
    // and 4 add nothing.
    EXPECT_EQ(TotalCompletes(), 2);
}
