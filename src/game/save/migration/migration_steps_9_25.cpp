/*
 * Brings the units of a save game from version 9 up to 25, one function per version. A step finds
 * units by type and patches their payloads at fixed offsets; a unit that is absent or too short is
 * skipped or first filled with starting values. The steps must run in order, since later ones
 * write right behind the bytes of earlier ones: the town locks grow at offsets 9, 10 and 11, the
 * global variables at 33 and 34. No step reports failure, and changes made before an early return
 * stay.
 */
#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "core/save/packed_date.h"
#include "game/save/migration/migration_steps.h"
#include "game/save/migration/migration_tools.h"
#include "rules/effect_type.h"

namespace MigrationManager {
namespace {

// States of map points.
constexpr std::uint8_t kNeedShow = 1, kShown = 2;

/// PlayerGlobalVariables up to the date of the next reward in town, as a new game has them.
void reset_global_variables(BinaryUnit& variables) {
    // The argument types set the widths: 7 flags, 8 bytes, 2 flags, 8 bytes and the date give 7 +
    // 8 + 2 + 8 + 8 = 33. A plain 0 would write only 4 bytes and shift the rest.
    Rewrite(variables, false, false, false, false, false, false, false, std::uint64_t{0}, false, false,
            std::uint64_t{0}, DateNow());
}
constexpr int kGlobalVariablesSize = 33;

/// Locks a feature that came with a lesson, for everybody who has not finished it.
void lock_until_done(BinaryData& save, TutorialType tutorial, int lock_offset) {
    BinaryUnit* const locks = FindUnit(save, BinaryUnitType::TownBuildingsLocked);
    BinaryUnit* const tutorials = FindUnit(save, BinaryUnitType::TutorialManager);
    if (!locks || !tutorials) return;
    const auto state = FindTutorialState(*tutorials, tutorial);
    // A lesson missing from the list locks too, because Missing is not Done; only an unreadable
    // state leaves the byte alone. A length equal to the offset is enough, as the byte is then
    // appended.
    if (state && Length(*locks) >= lock_offset) WriteAt(*locks, lock_offset, state != TutorialState::Done);
}

/// The end of the last whole field of the stats, none of which lies behind `max_fields`. 0 when the stats are
/// too short to be any.
int end_of_stats(BinaryUnit& stats, int max_fields) {
    // 100 bytes hold 100 / 8 = 12 whole fields, so with a limit of 13 the result is 96 and the
    // last 4 bytes do not count. Fewer than 8 fields give 0.
    const int fields = std::min(Length(stats) / 8, max_fields);
    return fields < 8 ? 0 : fields * 8;
}

/// Items and active quests begin with their id.
int find_id(BinaryUnit& list, std::uint16_t id) {
    for (int i = 0; i < list.NumChildren(); ++i)
        if (ReadAt<std::uint16_t>(list.GetChild(i), 0) == id) return i;
    return -1;
}

// Uses ConvertItems as a search and changes nothing: the callback ends the walk with false at the
// first match. An unreadable id ends it as well, and the answer is then false.
bool has_item(BinaryUnit& list, std::uint16_t id) {
    bool found = false;
    ConvertItems(list, [&](BinaryUnit& item) {
        const auto item_id = ReadAt<std::uint16_t>(item, 0);
        found = item_id == id;
        return item_id && !found;
    });
    return found;
}

// In the effects of the alchemy ring, PotionsEffectAdd becomes two effects that both inherit its
// forge flag. Other items pass unchanged. False, for an unreadable id or a list cut short, ends
// the conversion of the list that holds the item.
bool split_potion_effect(BinaryUnit& item) {
    constexpr std::uint16_t alchemy_ring = 1610;
    const auto id = ReadAt<std::uint16_t>(item, 0);
    if (!id) return false;
    if (id != alchemy_ring) return true;
    for (int i = 0; i < item.NumChildren(); ++i) {
        BinaryUnit& unit = item.GetChild(i);
        if (unit.Type() != BinaryUnitType::Effects || Length(unit) == 0) continue;
        std::vector<std::pair<EffectType, std::uint8_t>> effects;  // with their forge flag
        const int count = *ReadAt<std::uint8_t>(unit, 0);
        // One count byte and two bytes per effect: 3 effects need 1 + 2 * 3 = 7. This check is
        // what lets the loop dereference its reads untested.
        if (Length(unit) < 1 + 2 * count) return false;
        for (int j = 0; j < count; ++j) {
            const auto type = static_cast<EffectType>(*ReadAt<std::uint8_t>(unit, 1 + 2 * j));
            const std::uint8_t is_forge_effect = *ReadAt<std::uint8_t>(unit, 2 + 2 * j);
            if (type == EffectType::PotionsEffectAdd) {
                effects.emplace_back(EffectType::PotionsHealing, is_forge_effect);
                effects.emplace_back(EffectType::AdditionalPotionsDurationPercent, is_forge_effect);
            } else {
                effects.emplace_back(type, is_forge_effect);
            }
        }
        // The count has to be written anew because the list may have grown: 2 effects with one
        // PotionsEffectAdd become 3, and 5 bytes become 7. Each pair then goes to the current end.
        Rewrite(unit, static_cast<std::uint8_t>(effects.size()));
        for (const auto& [type, is_forge_effect] : effects)
            WriteAt(unit, Length(unit), static_cast<std::uint8_t>(type), is_forge_effect);
    }
    return true;
}

/// Whether the player has done what a map point showed. Nothing when the point can't be read.
std::optional<bool> is_map_level_passed(BinaryUnit& point) {
    // A point has its id at 0, its state at 2, a level id at 3 and a mark at 5, as add_map_level
    // writes them. Only a shown point can be passed, and it is once the mark is 0.
    const auto state = ReadAt<std::uint8_t>(point, 2);
    if (!state) return {};
    if (state != kShown) return false;
    const auto is_marked = ReadAt<std::uint8_t>(point, 5);
    if (!is_marked) return {};
    return *is_marked == 0;
}

void add_map_level(BinaryUnit& levels, std::uint16_t id, std::uint16_t level_id) {
    Rewrite(levels.CreateChildUnit(BinaryUnitType::MapLevelData), id, kNeedShow, level_id, true);
}

// Turns the flat bag into two lists, items first and potions second. The last two digits of the id
// decide: 908 % 100 = 8 is a potion, 403 % 100 = 3 is not. Children of another type or without a
// readable id are dropped.
void split_items_bag(BinaryUnit& bag) {
    BinaryUnit items(BinaryUnitType::InventoryList), potions(BinaryUnitType::InventoryList);
    for (int i = 0; i < bag.NumChildren(); ++i) {
        BinaryUnit& item = bag.GetChild(i);
        const auto id = ReadAt<std::uint16_t>(item, 0);
        if (item.Type() != BinaryUnitType::Item || !id) continue;
        (*id % 100 == 8 ? potions : items).AddChildUnit(std::move(item));
    }
    bag.Clear();
    bag.AddChildUnit(std::move(items));
    bag.AddChildUnit(std::move(potions));
}

}  // namespace

void Migrate_9_10(BinaryData& save, const MigrationContent&) {
    if (BinaryUnit* variables = FindUnit(save, BinaryUnitType::PlayerGlobalVariables)) {
        // The first 4 flags are kept and the rest starts afresh: 4 + 3 + 8 + 2 + 8 + 8 is again 33
        // bytes.
        if (Length(*variables) >= 4)
            WriteAt(*variables, 4, false, false, false, std::uint64_t{0}, false, false, std::uint64_t{0},
                    DateNow());
        else
            reset_global_variables(*variables);
    }

    BinaryUnit* const tutorials = FindUnit(save, BinaryUnitType::TutorialManager);
    if (!tutorials) return;
    const bool knows_town = FindTutorialState(*tutorials, TutorialType::TownSecond) == TutorialState::Done;
    Rewrite(save.CreateUnit(BinaryUnitType::SalaryManager), knows_town, DateNow() - kTicksPerDay, -1);

    if (BinaryUnit* locks = FindUnit(save, BinaryUnitType::TownBuildingsLocked)) {
        const auto state = FindTutorialState(*tutorials, TutorialType::TownFirst);
        // Unlike in lock_until_done, a missing lesson leaves this lock open; it closes only for a
        // lesson that is recorded and not done.
        WriteAt(*locks, 0, state && state != TutorialState::Missing && state != TutorialState::Done);
    }
}

// A building has its index at 0, its number of tabs at 3 and a byte per tab from 5 on, so tab 2 is
// at 5 + 2 = 7. With 3 tabs the payload must have at least 8 bytes.
void Migrate_10_11(BinaryData& save, const MigrationContent&) {
    constexpr int inn = 4, daily_challenge_tab = 2, first_tab_offset = 5;
    BinaryUnit* const locks = FindUnit(save, BinaryUnitType::TownBuildingsLocked);
    BinaryUnit* const tutorials = FindUnit(save, BinaryUnitType::TutorialManager);
    if (!locks || !tutorials) return;
    const auto state = FindTutorialState(*tutorials, TutorialType::MagicChest);
    if (!state) return;
    for (int i = 0; i < locks->NumChildren(); ++i) {
        BinaryUnit& building = locks->GetChild(i);
        const auto index = ReadAt<std::int16_t>(building, 0);
        if (!index) return;
        if (index != inn) continue;
        const int num_tabs = ReadAt<std::int16_t>(building, 3).value_or(0);
        if (num_tabs > daily_challenge_tab && Length(building) >= first_tab_offset + num_tabs)
            WriteAt(building, first_tab_offset + daily_challenge_tab, state != TutorialState::Done);
        return;
    }
}

void Migrate_11_12(BinaryData& save, const MigrationContent&) {
    if (BinaryUnit* masteries = FindUnit(save, BinaryUnitType::MasteryManager)) {
        for (int i = 0; i < masteries->NumChildren(); ++i) {
            BinaryUnit& mastery = masteries->GetChild(i);
            if (mastery.Type() != BinaryUnitType::Mastery) continue;
            for (int j = 0; j < mastery.NumChildren(); ++j) {
                BinaryUnit& skill = mastery.GetChild(j);
                const auto status = ReadAt<std::uint8_t>(skill, 9);
                if (skill.Type() != BinaryUnitType::Skill || !status) continue;
                constexpr std::uint8_t newly_unlocked = 0, locked = 1, viewed = 2;
                // 0 becomes 1 for locked, 2 stays, and the rest, such as 1, becomes 0 for newly
                // unlocked. A second run would swap 0 and 1 back, so the step must run only once.
                WriteAt(skill, 9, status == 2 ? viewed : status == 0 ? locked : newly_unlocked);
            }
        }
    }
    if (BinaryUnit* stats = FindUnit(save, BinaryUnitType::PlayerStats))
        if (const int end = end_of_stats(*stats, 13)) WriteAt(*stats, end, std::uint64_t{0});
    lock_until_done(save, TutorialType::TownSecond, 9);
}

// Moves a running lesson past a purchase already made. Its type is at 0, its state at 2 and its
// stage at 4. Item 908 closes quest 4 and leads from stage 12 to 13; item 403 closes quest 2 and
// leads from 5 to 6.
void Migrate_12_13(BinaryData& save, const MigrationContent&) {
    enum Stage { BuyBootsQuest = 5, ShowInventoryButton = 6, BuyPotionQuest = 12, GuardYouAreReady = 13 };
    BinaryUnit* const tutorials = FindUnit(save, BinaryUnitType::TutorialManager);
    BinaryUnit* const quests = FindUnit(save, BinaryUnitType::ActiveQuests);
    BinaryUnit* const inventory = FindUnit(save, BinaryUnitType::PlayerInventory);
    BinaryUnit* const bag = FindUnit(save, BinaryUnitType::PlayerItemsBag);
    if (!tutorials || !quests || !inventory || !bag) return;
    BinaryUnit* const tutorial = FindTutorial(*tutorials, TutorialType::TownFirst).value_or(nullptr);
    if (!tutorial || ReadAt<std::int16_t>(*tutorial, 2) != static_cast<int>(TutorialState::Running)) return;

    // The player has what he was sent to buy, but the lesson did not notice.
    const auto go_on = [&](std::uint16_t quest_id, Stage next) {
        // Without the quest the stage stays too, so both change together or not at all.
        const int quest = find_id(*quests, quest_id);
        if (quest < 0) return;
        quests->RemoveChild(quest);
        WriteAt(*tutorial, 4, static_cast<std::int16_t>(next));
    };
    const auto stage = ReadAt<std::int16_t>(*tutorial, 4);
    if (stage == BuyPotionQuest && has_item(*bag, 908)) go_on(4, GuardYouAreReady);
    if (stage == BuyBootsQuest && inventory->NumChildren() == 3) {
        for (int i = 0; i < 3; ++i)
            if (has_item(inventory->GetChild(i), 403)) return go_on(2, ShowInventoryButton);
    }
}

void Migrate_13_14(BinaryData& save, const MigrationContent&) {
    ConvertPlayerInventory(save, 2, split_potion_effect);
    ConvertTownChest(save, split_potion_effect);
}

void Migrate_14_15(BinaryData& save, const MigrationContent&) {
    BinaryUnit* const chest = FindUnit(save, BinaryUnitType::MagicChest);
    if (!chest) return;
    // The first number takes 4 bytes. If it was cut short it restarts at 0, so that the second one
    // always lands at offset 4.
    if (Length(*chest) < 4) {
        chest->Clear();
        Rewrite(*chest, 0);
    }
    WriteAt(*chest, 4, 0);
}

void Migrate_15_16(BinaryData& save, const MigrationContent&) {
    lock_until_done(save, TutorialType::TownFirst, 10);
}

// Takes out one field of 8 bytes; with 12 or more whole fields before the cut it is the one at 12
// * 8 = 96.
void Migrate_16_17(BinaryData& save, const MigrationContent&) {
    BinaryUnit* const stats = FindUnit(save, BinaryUnitType::PlayerStats);
    if (!stats) return;
    if (const int end = end_of_stats(*stats, 12)) {
        stats->Stream().Seek(end);
        stats->Stream().Remove(8);
    }
}

void Migrate_17_18(BinaryData& save, const MigrationContent&) {
    BinaryUnit* const variables = FindUnit(save, BinaryUnitType::PlayerGlobalVariables);
    if (!variables) return;
    // The new flag belongs at offset 33, so a shorter payload is replaced as a whole and its old
    // values are not kept.
    if (Length(*variables) < kGlobalVariablesSize) reset_global_variables(*variables);
    WriteAt(*variables, kGlobalVariablesSize, false);
}

void Migrate_18_19(BinaryData& save, const MigrationContent&) {
    constexpr int counters_end = 2 + 10 * 4;
    BinaryUnit* const statistics = FindUnit(save, BinaryUnitType::LevelsStatistics);
    if (!statistics) return;
    for (int i = 0; i < statistics->NumChildren(); ++i) {
        BinaryUnit& level = statistics->GetChild(i);
        // The new counter is a plain int and takes 4 bytes, from 42 to 45.
        if (Length(level) >= counters_end) WriteAt(level, counters_end, 0);
    }
}

void Migrate_19_20(BinaryData& save, const MigrationContent&) {
    constexpr int level_state_offset = 60;  // the last byte
    BinaryUnit* const statistics = FindUnit(save, BinaryUnitType::LevelsStatistics);
    // The 0 is an int, so 4 bytes go in at offset 60 and the byte that stood there moves to 64: a
    // payload of 61 bytes becomes 65.
    if (statistics && Length(*statistics) > level_state_offset) InsertAt(*statistics, level_state_offset, 0);
}

void Migrate_20_21(BinaryData& save, const MigrationContent&) {
    BinaryUnit* const inventory = FindUnit(save, BinaryUnitType::PlayerInventory);
    if (!inventory || inventory->NumChildren() != 3) return;
    BinaryUnit& clothes = inventory->GetChild(0);
    if (clothes.Type() == BinaryUnitType::InventoryList) WriteAt(clothes, 0, std::uint8_t{0});
}

void Migrate_21_22(BinaryData& save, const MigrationContent&) {
    BinaryUnit* const variables = FindUnit(save, BinaryUnitType::PlayerGlobalVariables);
    if (!variables) return;
    // The flag at 33 must be there before the one at 34. If it is not, both the starting values
    // and that flag are written first.
    if (Length(*variables) < kGlobalVariablesSize + 1) {
        reset_global_variables(*variables);
        WriteAt(*variables, kGlobalVariablesSize, false);
    }
    WriteAt(*variables, kGlobalVariablesSize + 1, false);
}

// Passing point 4 opens point 9 with level 16, and passing point 8 opens point 10 with level 17. A
// broken point met on the way ends the step with nothing added.
void Migrate_22_23(BinaryData& save, const MigrationContent&) {
    BinaryUnit* const levels = FindUnit(save, BinaryUnitType::LevelsData);
    if (!levels) return;
    bool is_fourth_passed = false, is_eighth_passed = false;
    for (int i = 0; i < levels->NumChildren(); ++i) {
        BinaryUnit& point = levels->GetChild(i);
        if (point.Type() != BinaryUnitType::MapLevelData) continue;
        const auto id = ReadAt<std::uint16_t>(point, 0);
        if (!id) return;
        if (id != 4 && id != 8) continue;
        const auto is_passed = is_map_level_passed(point);
        if (!is_passed) return;
        (id == 4 ? is_fourth_passed : is_eighth_passed) = *is_passed;
    }
    // Added after the loop, so that it does not walk a list that it is extending.
    if (is_fourth_passed) add_map_level(*levels, 9, 16);
    if (is_eighth_passed) add_map_level(*levels, 10, 17);
}

void Migrate_23_24(BinaryData& save, const MigrationContent&) {
    BinaryUnit* const currency = FindUnit(save, BinaryUnitType::PlayerCurrency);
    if (!currency) return;
    // Two amounts of 8 bytes come before the new one at 16. If they are cut short, both restart at
    // 0.
    if (Length(*currency) < 16) {
        currency->Clear();
        Rewrite(*currency, std::uint64_t{0}, std::uint64_t{0});
    }
    WriteAt(*currency, 16, std::uint64_t{0});
}

void Migrate_24_25(BinaryData& save, const MigrationContent&) {
    if (BinaryUnit* bag = FindUnit(save, BinaryUnitType::PlayerItemsBag)) split_items_bag(*bag);

    BinaryUnit* const locks = FindUnit(save, BinaryUnitType::TownBuildingsLocked);
    if (locks && Length(*locks) >= 11) WriteAt(*locks, 11, true, true);  // potion button and slots

    if (BinaryUnit* tutorials = FindUnit(save, BinaryUnitType::TutorialManager)) {
        const int level = find_id(*tutorials, static_cast<std::uint16_t>(TutorialType::Level));
        // 1 is Running. Such a lesson is cut down to its type and state 0, and what was saved
        // behind them is dropped.
        if (level >= 0 && ReadAt<std::int16_t>(tutorials->GetChild(level), 2) == 1)
            Rewrite(tutorials->GetChild(level), static_cast<std::int16_t>(TutorialType::Level),
                    std::int16_t{0});
    }

    // This part comes last because it leaves the function early.
    BinaryUnit* const levels = FindUnit(save, BinaryUnitType::LevelsData);
    if (!levels) return;
    for (int i = 0; i < levels->NumChildren(); ++i) {
        BinaryUnit& point = levels->GetChild(i);
        if (point.Type() != BinaryUnitType::MapLevelData) continue;
        const auto id = ReadAt<std::uint16_t>(point, 0);
        if (!id) return;
        if (id != 11) continue;
        // An unreadable point counts as not passed. The return below keeps the loop from going on
        // over the list that has just grown.
        if (is_map_level_passed(point).value_or(false)) add_map_level(*levels, 12, 22);
        return;
    }
}

}  // namespace MigrationManager
