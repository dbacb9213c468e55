#include <gtest/gtest.h>

#include <filesystem>
#include <sstream>

#include "core/player_folder.h"
#include "core/save/packed_date.h"
#include "engine/base/enum_words.h"
#include "engine/scene/clock.h"
#include "game/save/migration/migration_steps.h"
#include "save/game_lock.h"

using namespace MigrationManager;
using enum BinaryUnitType;

namespace {

using Byte = std::uint8_t;
using Short = std::int16_t;
using Int = std::int32_t;
using Long = std::int64_t;

/// A payload, as its fields one behind the other.
struct Fields {
    Fields() = default;
    template <class First, class... Others>
    explicit Fields(First first, Others... others) {
        append(&first, sizeof first);
        (append(&others, sizeof others), ...);
    }
    Fields operator+(const Fields& other) const {
        Fields sum = *this;
        sum.append(other.bytes.data(), other.bytes.size());
        return sum;
    }
    void append(const void* data, std::size_t size) {
        const auto* first = static_cast<const Byte*>(data);
        bytes.insert(bytes.end(), first, first + size);
    }
    std::vector<Byte> bytes;
};

Fields filled(std::size_t size, Byte value = 7) {
    Fields fields;
    fields.bytes.assign(size, value);
    return fields;
}

struct Unit {
    BinaryUnitType type;
    Fields payload{};
    std::vector<Unit> children{};

    void AddTo(BinaryUnit& unit) const {
        unit.Stream() = DataStream(payload.bytes);
        for (const Unit& child : children) child.AddTo(unit.CreateChildUnit(child.type));
    }
};

void print(std::ostream& out, const BinaryUnit& unit, int depth = 0) {
    out << std::string(std::size_t(depth) * 2, ' ') << engine::EnumText(unit.Type());
    for (const int byte : unit.Stream().GetBytes()) out << ' ' << byte;
    out << '\n';
    for (int i = 0; i < unit.NumChildren(); ++i) print(out, unit.GetChild(i), depth + 1);
}

std::string text_of(const BinaryData& save) {
    std::ostringstream out;
    for (int i = 0; i < save.NumUnits(); ++i) print(out, save.GetUnit(i));
    return out.str();
}

BinaryData make_save(const std::vector<Unit>& units) {
    BinaryData save;
    for (const Unit& unit : units) unit.AddTo(save.CreateUnit(unit.type));
    return save;
}

/// As if read from a file of this version.
BinaryData load_save(int version, const std::vector<Unit>& units) {
    DataStream stream;
    make_save(units).Save(stream);
    const std::vector<Byte> bytes = stream.GetBytes();
    DataStream old;
    old.WriteInt32(version);
    if (version >= 18) old.WriteUInt32(0);
    old.Write(stream, 8);
    old.Seek(0);
    BinaryData save;
    save.Load(old);
    return save;
}

constexpr std::int64_t kToday = 638396640000000000;
const Long kNow = PackDate(kToday);

// What the lessons were called at the time.
constexpr Short kTownFirst = 1, kLevel = 2, kTownSecond = 3, kMagicChest = 5;
constexpr Short kRunning = 1, kDone = 2;

Unit tutorial(Short type, Short state) {
    return {TutorialManager, {}, {{Tutorial, Fields(type, state)}}};
}

/// In the first list of the player's things.
Unit worn(const Unit& item) {
    return {PlayerInventory, {}, {{InventoryList, {}, {item}}, {InventoryList}, {InventoryList}}};
}

const MigrationContent kContent = {{{1, 2}, {2, 3}}, [](std::uint16_t id) { return id >= 1000; }};

}  // namespace

TEST(SaveMigration, EachStepTurnsTheUnitsOfOneVersionIntoThoseOfTheNext) {
    const Fields old_level_item = Fields(Short{1100}) + filled(12 + 16 + 1 + 8);
    const auto old_effect = [](Byte parameter, Byte stat, bool is_forge, bool is_percent) {
        return Unit{Effects, filled(2) + Fields(parameter, stat) + filled(3) + Fields(is_forge) + filled(8) +
                                 Fields(is_percent) + filled(3)};
    };
    const auto item = [](Short id) { return Unit{Item, Fields(id)}; };
    const auto store = [](std::int64_t date, const Unit& goods) {
        return Unit{Store, Fields(Int{1}, Short{'a'}, PackDate(date), Byte{0}), {goods}};
    };
    const auto level = [](Short id, Int state) { return Unit{LevelData, Fields(id, state)}; };
    const auto point = [](Short id, Byte state, Short level_id, bool is_marked) {
        return Unit{MapLevelData, Fields(id, state, level_id, is_marked)};
    };
    const Fields no_purchases = filled(7, 0) + Fields(Long{0}, false, false, Long{0}, kNow);
    const auto lesson_at = [](Short stage) {
        return Unit{TutorialManager, {}, {{Tutorial, Fields(kTownFirst, kRunning, stage)}}};
    };
    const auto quests = [](std::vector<Unit> active) { return Unit{ActiveQuests, {}, std::move(active)}; };

    struct Case {
        const char* what;
        void (*step)(BinaryData&, const MigrationContent&);
        std::vector<Unit> before, after;
    };
    const Case cases[] = {
        {"levels know their map points; the player has outgrown level 2",
         Migrate_2_3,
         {{PlayerStats, filled(64) + Fields(Long{5})},
          {LevelsData,
           {},
           {{LevelData, Fields(Short{2}, Int{2}), {item(1)}},
            level(3, 0),
            level(2, 0),
            {LevelData},
            level(4, 0)}}},
         {{PlayerStats, filled(64) + Fields(Long{5})},
          {LevelsData,
           {},
           {{LevelData, Fields(Short{2}, Short{1}, false), {item(1)}},
            {LevelData, Fields(Short{3}, Short{2}, true)},
            {MapLevelData, Fields(Short{1}, Byte{2}, Short{10})},
            {MapLevelData, Fields(Short{2}, Byte{0}, Short{3})}}}}},
        {"level 2 stays on the map for a beginner",
         Migrate_2_3,
         {{PlayerStats, filled(64) + Fields(Long{4})}, {LevelsData, {}, {level(2, 1)}}},
         {{PlayerStats, filled(64) + Fields(Long{4})},
          {LevelsData,
           {},
           {{LevelData, Fields(Short{2}, Short{1}, true)},
            {MapLevelData, Fields(Short{1}, Byte{1}, Short{2})},
            {MapLevelData, Fields(Short{2}, Byte{0}, Short{3})}}}}},
        {"map points and skills are marked",
         Migrate_3_4,
         {{LevelsData,
           {},
           {{MapLevelData, Fields(Short{1}, Byte{2}, Short{2})},
            {MapLevelData, Fields(Short{2}, Byte{1}, Short{3})}}},
          {MasteryManager,
           {},
           {{Mastery,
             {},
             {{Skill, Fields(Byte{1}, Int{2}, Int{0})},
              {Skill, Fields(Byte{2}, Int{0}, Int{3})},
              {Skill}}}}}},
         {{LevelsData, {}, {point(1, 2, 2, false), point(2, 1, 3, true)}},
          {MasteryManager,
           {},
           {{Mastery,
             {},
             {{Skill, Fields(Byte{1}, Int{2}, Int{0}, Byte{2})},
              {Skill, Fields(Byte{2}, Int{0}, Int{3}, Byte{0})},
              {Skill}}}}}}},
        {"an effect without parameter and stat",
         Migrate_4_5,
         {worn({Item, {}, {old_effect(62, 5, true, true), {Effects, Fields(Byte{62})}}}),
          {StoresManager,
           {},
           {store(kToday + 1, {Item, {}, {old_effect(62, 0, true, true)}}),
            store(kToday - 1, {Item, {}, {old_effect(62, 0, true, true)}}),
            store(kToday + 1, {Item, {}, {old_effect(62, 0, true, true)}})}}},
         {worn({Item, {}, {old_effect(255, 255, true, true), {Effects, Fields(Byte{62})}}}),
          {StoresManager,
           {},
           {store(kToday + 1, {Item, {}, {old_effect(255, 0, true, true)}}),
            store(kToday - 1, {Item, {}, {old_effect(62, 0, true, true)}}),
            store(kToday + 1, {Item, {}, {old_effect(62, 0, true, true)}})}}}},
        {"purchases move out of the dungeon run",
         Migrate_5_6,
         {{PlayerLevelVariables, Fields(Byte{9}, true, true)}},
         {{PlayerLevelVariables, Fields(Byte{9}, true, true)}, {PlayerGlobalVariables, Fields(true, false)}}},
        {"more figures",
         Migrate_6_7,
         {{PlayerGlobalVariables, Fields(true, true)}, {GlobalStatistics, filled(40)}},
         {{PlayerGlobalVariables, Fields(true, true, false)},
          {GlobalStatistics, filled(40) + filled(10, 0)}}},
        {"figures that were cut",
         Migrate_6_7,
         {{PlayerGlobalVariables, Fields(true)}, {GlobalStatistics, filled(39)}},
         {{PlayerGlobalVariables, filled(3, 0)},
          {GlobalStatistics, Fields(kNow, kNow, Int{0}, Int{1}) + filled(26, 0)}}},
        {"items with a level, with gems and effects; others behind a broken one stay",
         Migrate_7_8,
         {worn({Item, old_level_item + filled(3), {{Item, old_level_item}, {Effects, filled(20)}}}),
          {PlayerItemsBag, {}, {item(5), {Item, old_level_item}, item(1100), {Item, old_level_item}}},
          {LevelsData, {}, {{LevelData, {}, {{Inventory, {}, {{Item, Fields(Int{2}) + old_level_item}}}}}}}},
         {worn({Item,
                old_level_item + Fields(Long{0}) + filled(3),
                {{Item, old_level_item + Fields(Long{0})},
                 {Effects, filled(6) + Fields(false) + filled(14)}}}),
          {PlayerItemsBag,
           {},
           {item(5), {Item, old_level_item + Fields(Long{0})}, item(1100), {Item, old_level_item}}},
          {LevelsData,
           {},
           {{LevelData,
             {},
             {{Inventory, {}, {{Item, Fields(Int{2}) + old_level_item + Fields(Long{0})}}}}}}}}},
        {"effects become one list: armour, none for all stamina, agility in percent, constitution",
         Migrate_8_9,
         {{PlayerGlobalVariables, Fields(true, true, true)},
          worn({Item,
                Fields(Short{5}),
                {old_effect(1, 255, true, false), old_effect(21, 255, true, false), item(6),
                 old_effect(255, 2, false, true), old_effect(255, 1, true, false),
                 old_effect(61, 9, false, true)}})},
         {{PlayerGlobalVariables, Fields(true, true, true, false)},
          worn({Item,
                Fields(Short{5}),
                {item(6),
                 {Effects,
                  Fields(Byte{4}, Byte{6}, true, Byte{62}, false, Byte{59}, true, Byte{65}, false)}}})}},
        {"effects that nothing stands for any more, and a broken one",
         Migrate_8_9,
         {worn({Item, {}, {old_effect(255, 255, true, false)}}),
          {TownChest, {}, {{InventoryList, {}, {{Item, {}, {old_effect(1, 0, true, false), {Effects}}}}}}}},
         {worn({Item}),
          {TownChest, {}, {{InventoryList, {}, {{Item, {}, {old_effect(1, 0, true, false), {Effects}}}}}}}}},
        {"the salary begins when the town is known, and selling is free",
         Migrate_9_10,
         {{PlayerGlobalVariables, filled(4, 1)},
          tutorial(kTownSecond, kDone),
          {TownBuildingsLocked, filled(9, 1)}},
         {{PlayerGlobalVariables, filled(4, 1) + filled(3, 0) + Fields(Long{0}, false, false, Long{0}, kNow)},
          tutorial(kTownSecond, kDone),
          {TownBuildingsLocked, Fields(false) + filled(8, 1)},
          {SalaryManager, Fields(true, kNow - kTicksPerDay, Int{-1})}}},
        {"selling stays locked in the first lesson",
         Migrate_9_10,
         {tutorial(kTownFirst, kRunning), {TownBuildingsLocked, filled(9, 0)}},
         {tutorial(kTownFirst, kRunning),
          {TownBuildingsLocked, Fields(true) + filled(8, 0)},
          {SalaryManager, Fields(false, kNow - kTicksPerDay, Int{-1})}}},
        {"without lessons there is no salary",
         Migrate_9_10,
         {{PlayerGlobalVariables, filled(3, 1)}, {TownBuildingsLocked, filled(9, 1)}},
         {{PlayerGlobalVariables, no_purchases}, {TownBuildingsLocked, filled(9, 1)}}},
        {"the daily challenge waits for the magic chest",
         Migrate_10_11,
         {tutorial(kMagicChest, kRunning),
          {TownBuildingsLocked,
           {},
           {{BuildingLocked, Fields(Short{3}, false, Short{0})},
            {BuildingLocked, Fields(Short{4}, false, Short{3}, false, false, false)}}}},
         {tutorial(kMagicChest, kRunning),
          {TownBuildingsLocked,
           {},
           {{BuildingLocked, Fields(Short{3}, false, Short{0})},
            {BuildingLocked, Fields(Short{4}, false, Short{3}, false, false, true)}}}}},
        {"skills, stats and their reset",
         Migrate_11_12,
         {{MasteryManager,
           {},
           {{Mastery,
             {},
             {{Skill, filled(9) + Fields(Byte{0})},
              {Skill, filled(9) + Fields(Byte{1})},
              {Skill, filled(9) + Fields(Byte{2})},
              {Skill, filled(9)}}}}},
          {PlayerStats, filled(104)},
          tutorial(kTownSecond, kRunning),
          {TownBuildingsLocked, filled(9)}},
         {{MasteryManager,
           {},
           {{Mastery,
             {},
             {{Skill, filled(9) + Fields(Byte{1})},
              {Skill, filled(9) + Fields(Byte{0})},
              {Skill, filled(9) + Fields(Byte{2})},
              {Skill, filled(9)}}}}},
          {PlayerStats, filled(104) + Fields(Long{0})},
          tutorial(kTownSecond, kRunning),
          {TownBuildingsLocked, filled(9) + Fields(true)}}},
        {"the potion is bought",
         Migrate_12_13,
         {lesson_at(12),
          quests({{Quest, Fields(Short{2})}, {Quest, Fields(Short{4})}}),
          worn(item(1)),
          {PlayerItemsBag, {}, {item(7), item(908)}}},
         {lesson_at(13),
          quests({{Quest, Fields(Short{2})}}),
          worn(item(1)),
          {PlayerItemsBag, {}, {item(7), item(908)}}}},
        {"the potion is not bought",
         Migrate_12_13,
         {lesson_at(12), quests({{Quest, Fields(Short{4})}}), worn(item(908)), {PlayerItemsBag}},
         {lesson_at(12), quests({{Quest, Fields(Short{4})}}), worn(item(908)), {PlayerItemsBag}}},
        {"the boots are bought",
         Migrate_12_13,
         {lesson_at(5), quests({{Quest, Fields(Short{2})}}), worn(item(403)), {PlayerItemsBag}},
         {lesson_at(6), quests({}), worn(item(403)), {PlayerItemsBag}}},
        {"the alchemy ring",
         Migrate_13_14,
         {worn({Item, Fields(Short{1610}), {{Effects, Fields(Byte{2}, Byte{10}, true, Byte{6}, false)}}})},
         {worn({Item,
                Fields(Short{1610}),
                {{Effects, Fields(Byte{3}, Byte{9}, true, Byte{66}, true, Byte{6}, false)}}})}},
        {"another ring",
         Migrate_13_14,
         {worn({Item, Fields(Short{1609}), {{Effects, Fields(Byte{1}, Byte{10}, true)}}})},
         {worn({Item, Fields(Short{1609}), {{Effects, Fields(Byte{1}, Byte{10}, true)}}})}},
        {"a second chest",
         Migrate_14_15,
         {{MagicChest, Fields(Int{5})}},
         {{MagicChest, Fields(Int{5}, Int{0})}}},
        {"a broken chest", Migrate_14_15, {{MagicChest, filled(3)}}, {{MagicChest, filled(8, 0)}}},
        {"the map in dungeons",
         Migrate_15_16,
         {tutorial(kTownFirst, kDone), {TownBuildingsLocked, filled(10)}},
         {tutorial(kTownFirst, kDone), {TownBuildingsLocked, filled(10) + Fields(false)}}},
        {"the stat before the last goes",
         Migrate_16_17,
         {{PlayerStats, filled(104) + Fields(Long{0})}},
         {{PlayerStats, filled(96) + Fields(Long{0})}}},
        {"a pack is not bought yet",
         Migrate_17_18,
         {{PlayerGlobalVariables, filled(33)}},
         {{PlayerGlobalVariables, filled(33) + Fields(false)}}},
        {"cut purchases",
         Migrate_17_18,
         {{PlayerGlobalVariables, filled(32)}},
         {{PlayerGlobalVariables, no_purchases + Fields(false)}}},
        {"defeats in a row",
         Migrate_18_19,
         {{LevelsStatistics, {}, {{LevelStats, filled(42)}, {LevelStats, filled(41)}}}},
         {{LevelsStatistics, {}, {{LevelStats, filled(42) + Fields(Int{0})}, {LevelStats, filled(41)}}}}},
        {"found secrets",
         Migrate_19_20,
         {{LevelsStatistics, filled(60) + Fields(Byte{1})}},
         {{LevelsStatistics, filled(60) + Fields(Int{0}, Byte{1})}}},
        {"the shield in the hand",
         Migrate_20_21,
         {worn(item(1))},
         {{PlayerInventory,
           {},
           {{InventoryList, Fields(Byte{0}), {item(1)}}, {InventoryList}, {InventoryList}}}}},
        {"the game is not new",
         Migrate_21_22,
         {{PlayerGlobalVariables, filled(34)}},
         {{PlayerGlobalVariables, filled(34) + Fields(false)}}},
        {"a map point behind the eighth, none behind the fourth, which is still marked",
         Migrate_22_23,
         {{LevelsData, {}, {point(4, 2, 1, true), point(8, 2, 1, false)}}},
         {{LevelsData, {}, {point(4, 2, 1, true), point(8, 2, 1, false), point(10, 1, 17, true)}}}},
        {"broken map points add none",
         Migrate_22_23,
         {{LevelsData, {}, {point(4, 2, 1, false), {MapLevelData}}}},
         {{LevelsData, {}, {point(4, 2, 1, false), {MapLevelData}}}}},
        {"diamonds of the run",
         Migrate_23_24,
         {{PlayerCurrency, filled(16)}},
         {{PlayerCurrency, filled(16) + Fields(Long{0})}}},
        {"potions, locks, the second lesson and the last map point",
         Migrate_24_25,
         {{PlayerItemsBag, {}, {{Item, Fields(Short{1208}), {item(1)}}, item(305), {Item}, item(7)}},
          {TownBuildingsLocked, filled(11)},
          {TutorialManager, {}, {{Tutorial}, {Tutorial, Fields(kLevel, kRunning, Short{3})}}},
          {LevelsData, {}, {point(11, 2, 1, false)}}},
         {{PlayerItemsBag,
           {},
           {{InventoryList, {}, {item(305), item(7)}},
            {InventoryList, {}, {{Item, Fields(Short{1208}), {item(1)}}}}}},
          {TownBuildingsLocked, filled(11) + Fields(true, true)},
          {TutorialManager, {}, {{Tutorial}, {Tutorial, Fields(kLevel, Short{0})}}},
          {LevelsData, {}, {point(11, 2, 1, false), point(12, 1, 22, true)}}}},
    };
    engine::Clock::SetUtcNow(kToday);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        BinaryData save = make_save(c.before);
        c.step(save, kContent);
        EXPECT_EQ(text_of(save), text_of(make_save(c.after)));
    }
}

TEST(SaveMigration, LocksFromBeforeTheChestsFollowTheSecondTownLesson) {
    for (const bool is_done : {true, false}) {
        GameLock::Reset();
        BinaryData save =
            make_save({tutorial(kTownSecond, is_done ? kDone : kRunning), {TownBuildingsLocked}});
        Migrate_3_4(save, kContent);
        EXPECT_EQ(GameLock::IsLocked(GameLock::Feature::Chest), !is_done);
        EXPECT_EQ(GameLock::IsLocked(GameLock::Feature::MagicChest), !is_done);
        EXPECT_EQ(save.GetUnit(1).NumChildren(), 6);
        EXPECT_EQ(save.GetUnit(1).Stream().Length(), 13);
    }
}

TEST(SaveMigration, DeletesTheOldStatisticsFileOrLogsWhyNot) {
    const PlayerFolder folder;
    const auto file = folder.path / "Data/LevelsStats.data";
    const auto migrate = [] {
        BinaryData save = make_save({{PlayerLevelVariables}});
        Migrate_5_6(save, kContent);
    };
    std::filesystem::create_directories(folder.path / "Data");
    folder.Write("Data/LevelsStats.data", "old");
    migrate();
    EXPECT_FALSE(exists(file));
    migrate();
    EXPECT_EQ(folder.Log().find("Migration_5_6"), std::string::npos);

    std::filesystem::create_directories(file / "full");
    migrate();
    EXPECT_NE(
        folder.Log().find("Migration_5_6::migrate_statistics can't delete file Data/LevelsStats.data : "),
        std::string::npos);
}

TEST(SaveMigration, RunsTheStepsFromTheVersionOfTheFile) {
    struct Case {
        int version;
        bool migrates;
        int units, size_of_currency;
    };
    const Case cases[] = {{-1, false, 1, 16}, {0, true, 1, 24},  {-7, true, 1, 24},  {1, false, 0, 0},
                          {2, true, 1, 24},   {24, true, 1, 16}, {25, false, 1, 16}, {30, true, 1, 16}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.version);
        BinaryData save = load_save(c.version, {{PlayerCurrency, filled(16)}});
        EXPECT_EQ(Migrate(save, kContent), c.migrates);
        EXPECT_EQ(save.LoadVersion(), c.version == 1 ? -1 : c.version);
        ASSERT_EQ(save.NumUnits(), c.units);
        if (c.units == 0) continue;
        EXPECT_EQ(save.GetUnit(0).Stream().Length(), c.size_of_currency);
        EXPECT_EQ(save.GetUnit(0).Stream().Carret(), 0);
    }
}

TEST(SaveMigration, GivesTheSameSaveEachTime) {
    engine::Clock::SetUtcNow(kToday);
    const auto migrated = [] {
        BinaryData save = load_save(2, {{PlayerStats, filled(104)},
                                        {LevelsData, {}, {{LevelData, Fields(Short{2}, Int{2})}}},
                                        {TownBuildingsLocked},
                                        tutorial(kTownSecond, kDone),
                                        {PlayerLevelVariables, filled(4, 1)},
                                        {GlobalStatistics, filled(40)},
                                        worn({Item, Fields(Short{5}), {{Effects, filled(19)}}}),
                                        {PlayerItemsBag, {}, {{Item, Fields(Short{908})}}}});
        EXPECT_TRUE(Migrate(save, kContent));
        return text_of(save);
    };
    const std::string first = migrated();
    EXPECT_EQ(migrated(), first);
    EXPECT_NE(first.find("SalaryManager"), std::string::npos);
}
