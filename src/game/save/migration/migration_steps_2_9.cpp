/*
 * The migration steps from version 2 to 9, which patch the bytes of a save game's units in place.
 * Each step knows the layout that the one before it left behind, so offsets hold for a single
 * version and the order can't change. The helpers at the top convert one item or one group of
 * skills; the steps hand them to the Convert functions, which apply them to the places where items
 * are kept. Units that are missing or too short are mostly passed over or filled with starting
 * values.
 */
#include <algorithm>
#include <array>
#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "core/files/file_system.h"
#include "core/files/game_log.h"
#include "game/save/migration/migration_steps.h"
#include "game/save/migration/migration_tools.h"
#include "rules/effect_type.h"
#include "save/game_lock.h"

namespace MigrationManager {
namespace {

constexpr std::uint8_t kUnknown = 255;  // type of an effect, from version 5 on

/// The types of effects that stood for a character's parameters before version 9. Some have none today.
constexpr auto kEffectOfParameter = [] {
    using enum EffectType;
    // The position is the old number of the parameter: 0 is Attack, 20 is AttackSpeedModifier, 26
    // is AdditionalSwordDamage. The Unknown rows must stay, or all later ones would move.
    return std::to_array<EffectType>({
        Attack,
        Armor,
        Health,
        Stamina,
        Dodge,
        CritChance,
        Crit,
        Block,
        StunChance,
        ShrineHealing,
        PotionsHealing,
        PotionsEffectAdd,
        AdditionalGold,
        ValuableItemChance,
        GemFindChance,
        DiamondFindChance,
        CarryWeight,
        StaminaRecoverSpeed,
        MoveSpeedModifier,
        ShieldKnockOutChance,
        AttackSpeedModifier,
        Unknown,  // less stamina for everything
        Unknown,  // resistance to poison
        Unknown,  // weightless weapons
        Unknown,  // resistance to damage
        Unknown,  // one more effect of the weapon
        AdditionalSwordDamage,
        AdditionalMaceDamage,
        AdditionalHummerDamage,
        AdditionalAxeDamage,
        StaminaWasteHitReduce,
        BestBlockingTime,
        AdditionalBlockMoveSpeed,
        BlockStaminaWasteReduce,
        AdditionalBlock,
        AdditionalHealth,
        HitBleedingChance,
        BleedingDamagePercent,
        BleedingDuration,
        AllDamageBlockChance,
        FirstSecondAdditionalBlock,
        NoBlockingFullBlockChance,
        NoBlockingThirtyBlockChance,
        FreeBlockingShieldBlockPercent,
        AfterBlockEnemyDamageReduceChance,
        AdditionalComboAttackSpeed,
        AdditionalPowerAttackSpeed,
        BlockIgnoreChance,
        AdditionalStunTime,
        HitFractureChance,
        ThirdHitAdditionalDamage,
        SecondHitFractureChance,
        BlockingStunChance,
        LightStunBlockingTime,
        LightStunHitTime,
        LightStunHitChance,
        ArmorCorruptDamage,
        AdditionalStamina,
        AdditionalPowerCritChance,
        AdditionalPowerCrit,
        AdditionalHealing,
        AdditionalExp,
    });
}();
static_assert(kEffectOfParameter.size() == 62);

/// Strength, Constitution, Agility, Intelligence; each is followed by the type that counts in percent.
constexpr EffectType kEffectOfStat[] = {EffectType::Strength, EffectType::Constitution, EffectType::Agility,
                                        EffectType::Intelligence};

// The four bytes of an old effect that still matter; join_effects takes them from offsets 2, 3, 7
// and 16.
struct OldEffect {
    std::uint8_t parameter, stat, is_forge_effect, is_percent;
};

/// Unknown when no effect of today does the same.
EffectType type_of(const OldEffect& effect) {
    // A parameter goes before a stat. The stat counts if the parameter is 255: stat 2 gives
    // Agility, or the type right after it when is_percent is set. A parameter from 62 to 254 gives
    // Unknown.
    if (effect.parameter < kEffectOfParameter.size()) return kEffectOfParameter[effect.parameter];
    if (effect.parameter != kUnknown || effect.stat >= std::size(kEffectOfStat)) return EffectType::Unknown;
    const EffectType type = kEffectOfStat[effect.stat];
    return effect.is_percent ? static_cast<EffectType>(static_cast<int>(type) + 1) : type;
}

// Turns the many Effects units of an item, one per effect, into a single one: a count, then type
// and forge mark for each. Of three effects with one Unknown, the count is 2 and two pairs follow.
bool join_effects(BinaryUnit& item) {
    constexpr int old_size = 20;
    std::vector<std::pair<EffectType, bool>> effects;
    for (int i = 0; i < item.NumChildren(); ++i) {
        BinaryUnit& unit = item.GetChild(i);
        if (unit.Type() != BinaryUnitType::Effects) continue;
        // Makes the reads below certain to succeed, the last being at offset 16. Nothing has been
        // removed yet, so an item that fails here stays as it was.
        if (Length(unit) < old_size) return false;
        const auto byte = [&](int offset) { return *ReadAt<std::uint8_t>(unit, offset); };
        // Offsets of version 8: Migrate_7_8 put a byte in at 6, so what stood behind it is one
        // further on.
        const OldEffect effect{byte(2), byte(3), byte(7), byte(16)};
        const EffectType type = type_of(effect);
        if (type != EffectType::Unknown) effects.emplace_back(type, effect.is_forge_effect != 0);
    }
    // Has to come before the new unit is created, as that has the same type and would be removed
    // too. An item without a known effect is left with no Effects unit at all.
    item.RemoveChilds(BinaryUnitType::Effects);
    if (effects.empty()) return true;
    DataStream& stream = item.CreateChildUnit(BinaryUnitType::Effects).Stream();
    stream.WriteByte(static_cast<std::uint8_t>(effects.size()));
    for (const auto& [type, is_forge_effect] : effects) {
        stream.WriteByte(static_cast<std::uint8_t>(type));
        stream.WriteBool(is_forge_effect);
    }
    return true;
}

bool mark_unknown_effects(BinaryUnit& item) {
    // The old "unknown" parameter was 62, one past the last real one. In a unit that is too short
    // ReadAt gives no value, which equals neither number, so nothing is written.
    constexpr int old_unknown_parameter = 62, old_unknown_stat = 5;
    for (int i = 0; i < item.NumChildren(); ++i) {
        BinaryUnit& effect = item.GetChild(i);
        if (effect.Type() != BinaryUnitType::Effects) continue;
        if (ReadAt<std::uint8_t>(effect, 2) == old_unknown_parameter) WriteAt(effect, 2, kUnknown);
        if (ReadAt<std::uint8_t>(effect, 3) == old_unknown_stat) WriteAt(effect, 3, kUnknown);
    }
    return true;
}

/// `start` is where the item's own fields begin.
bool add_raised_level(BinaryUnit& item, int start, const MigrationContent& content) {
    // 39 bytes in all. The raised level goes in at 39 for a plain item, and at 43 where the items
    // of a level have 4 bytes in front.
    constexpr int behind_level = 2 + 12 + 16 + 1 + 8;  // id, position, rotation, flags, level
    const auto id = ReadAt<std::uint16_t>(item, start);
    if (!id) return false;
    // Other items have no level and keep their own bytes, but their children are still visited.
    if (content.is_level_item(*id)) {
        if (Length(item) < start + behind_level) return false;
        InsertAt(item, start + behind_level, std::uint64_t{0});
    }
    for (int i = 0; i < item.NumChildren(); ++i) {
        BinaryUnit& child = item.GetChild(i);
        // Items inside an item have nothing in front of their fields, so they start at 0 whatever
        // the outer one does.
        if (child.Type() == BinaryUnitType::Item && !add_raised_level(child, 0, content)) return false;
        if (child.Type() != BinaryUnitType::Effects) continue;
        if (Length(child) < 6) return false;
        // Moves everything from byte 6 on by one; join_effects counts on that.
        InsertAt(child, 6, false);
    }
    return true;
}

// Gives each skill a mark in byte 9: viewed if the number at byte 1 is above 0, otherwise locked.
// A skill of just 9 bytes gets it right behind its end. The first child that is no Mastery ends
// the work, and the first unfit skill ends that mastery.
void mark_skills(BinaryUnit& masteries) {
    constexpr std::uint8_t locked = 0, viewed = 2;
    for (int i = 0; i < masteries.NumChildren(); ++i) {
        BinaryUnit& mastery = masteries.GetChild(i);
        if (mastery.Type() != BinaryUnitType::Mastery) return;
        for (int j = 0; j < mastery.NumChildren(); ++j) {
            BinaryUnit& skill = mastery.GetChild(j);
            if (skill.Type() != BinaryUnitType::Skill || Length(skill) < 9) break;
            WriteAt(skill, 9, *ReadAt<std::int32_t>(skill, 1) > 0 ? viewed : locked);
        }
    }
}

}  // namespace

// Splits what was one list into levels and map points. The level units are read and moved aside,
// each point takes the state of the level it leads to, and then the list is built anew: first the
// levels, then a unit for every point of the game's data.
void Migrate_2_3(BinaryData& save, const MigrationContent& content) {
    struct MapPoint {
        std::uint16_t id, level_id;
        std::int32_t state = 0;
    };
    struct Level {
        std::uint16_t id;
        std::int32_t state;
        BinaryUnit unit;
        std::uint16_t map_level_id = 0;
    };
    constexpr int complete = 2;

    BinaryUnit* const levels_data = FindUnit(save, BinaryUnitType::LevelsData);
    if (!levels_data) return;
    BinaryUnit* const stats = FindUnit(save, BinaryUnitType::PlayerStats);
    // Without readable stats the player counts as level 1, so the change for players above level 4
    // below doesn't apply.
    const std::uint64_t player_level = stats ? ReadAt<std::uint64_t>(*stats, 64).value_or(1) : 1;

    std::vector<MapPoint> map;
    for (const auto& point : content.map_levels) map.push_back({point.id, point.level_id});

    std::vector<Level> levels;
    for (int i = 0; i < levels_data->NumChildren(); ++i) {
        BinaryUnit& unit = levels_data->GetChild(i);
        const auto id = ReadAt<std::uint16_t>(unit, 0);
        const auto state = ReadAt<std::int32_t>(unit, 2);
        // Reading ends at the first unit that is too short. Of several units with the same id the
        // first is kept.
        if (!id || !state) break;
        if (std::ranges::find(levels, *id, &Level::id) == levels.end())
            levels.push_back({*id, *state, std::move(unit)});
    }

    for (Level& level : levels) {
        for (MapPoint& point : map) {
            if (point.level_id != level.id) continue;
            // If several points lead to the same level, the last one is remembered, but each of
            // them gets the state.
            level.map_level_id = point.id;
            point.state = level.state;
            // From level 5 on, a point that led to level 2 leads to level 10; it has already taken
            // over the state of level 2.
            if (player_level > 4 && point.level_id == 2) point.level_id = 10;
        }
    }

    // The units were moved into levels before this, because clearing destroys what is still in the
    // list.
    levels_data->Clear();
    for (Level& level : levels) {
        BinaryUnit& unit = levels_data->AddChildUnit(std::move(level.unit));
        Rewrite(unit, level.id, level.map_level_id, level.state != complete);
    }
    // Five bytes each: id, state as one byte, level id. Migrate_3_4 relies on that. A point
    // without a saved level has state 0.
    for (const MapPoint& point : map)
        Rewrite(levels_data->CreateChildUnit(BinaryUnitType::MapLevelData), point.id,
                static_cast<std::uint8_t>(point.state), point.level_id);
}

void Migrate_3_4(BinaryData& save, const MigrationContent&) {
    constexpr int shown = 2;
    if (BinaryUnit* levels = FindUnit(save, BinaryUnitType::LevelsData)) {
        for (int i = 0; i < levels->NumChildren(); ++i) {
            BinaryUnit& point = levels->GetChild(i);
            // Byte 2 is the state behind the two-byte id. The new mark behind the five old bytes
            // is false for state 2 and true for the others.
            if (point.Type() == BinaryUnitType::MapLevelData && Length(point) >= 5)
                WriteAt(point, 5, ReadAt<std::uint8_t>(point, 2) != shown);
        }
    }

    BinaryUnit* const tutorials = FindUnit(save, BinaryUnitType::TutorialManager);
    // Without the tutorials' unit the town counts as unknown, and both chests are locked.
    const bool knows_town =
        tutorials && FindTutorialState(*tutorials, TutorialType::TownSecond) == TutorialState::Done;
    // This changes the running GameLock, not the save game. The locks must be set before
    // GameLock::Save writes them into the unit; without such a unit they stay in GameLock alone.
    GameLock::SetLocked(GameLock::Feature::Chest, !knows_town);
    GameLock::SetLocked(GameLock::Feature::MagicChest, !knows_town);
    if (BinaryUnit* locks = FindUnit(save, BinaryUnitType::TownBuildingsLocked)) {
        locks->Stream().Seek(0);
        GameLock::Save(*locks);
    }

    if (BinaryUnit* masteries = FindUnit(save, BinaryUnitType::MasteryManager)) mark_skills(*masteries);
}

// Must come before Migrate_8_9, where type_of looks at the stat only if the parameter is 255.
void Migrate_4_5(BinaryData& save, const MigrationContent&) {
    ConvertPlayerInventory(save, 2, mark_unknown_effects);
    ConvertStores(save, mark_unknown_effects);
    ConvertTownChest(save, mark_unknown_effects);
}

void Migrate_5_6(BinaryData& save, const MigrationContent&) {
    BinaryUnit* const variables = FindUnit(save, BinaryUnitType::PlayerLevelVariables);
    if (!variables) return;
    // A unit too short to hold a flag counts as not bought.
    const bool no_ads_bought = ReadAt<std::uint8_t>(*variables, 2).value_or(0) != 0;
    const bool starter_pack_bought = ReadAt<std::uint8_t>(*variables, 3).value_or(0) != 0;
    Rewrite(save.CreateUnit(BinaryUnitType::PlayerGlobalVariables), no_ads_bought, starter_pack_bought);

    const std::string statistics = "Data/LevelsStats.data";
    std::error_code error;
    // With the error code nothing is thrown, and a file that isn't there is no error, so the log
    // speaks up just for real failures.
    std::filesystem::remove(FileSystem::RootPath() + statistics, error);
    if (error)
        GameLog::Error("Migration_5_6::migrate_statistics can't delete file " + statistics + " : " +
                       error.message());
}

void Migrate_6_7(BinaryData& save, const MigrationContent&) {
    if (BinaryUnit* variables = FindUnit(save, BinaryUnitType::PlayerGlobalVariables)) {
        // Two bytes are what Migrate_5_6 wrote; the new flag goes behind them. A shorter unit is
        // written afresh with all three flags off.
        if (Length(*variables) >= 2)
            WriteAt(*variables, 2, false);
        else
            Rewrite(*variables, false, false, false);
    }
    if (BinaryUnit* statistics = FindUnit(save, BinaryUnitType::GlobalStatistics)) {
        // The types set the widths: 8 + 8 + 4 + 4 + 8 + 4 + 4 = 40 bytes, in the order in which
        // GlobalStatistics reads them. Changing the type of a zero would shift all that follows.
        if (Length(*statistics) < 40)  // up to the completed levels
            Rewrite(*statistics, DateNow(), DateNow(), 0, 1, std::uint64_t{0}, 0, 0);
        // Levels started, levels left and the last level's id bring the unit to 50 bytes.
        WriteAt(*statistics, 40, 0, 0, std::uint16_t{0});
    }
}

void Migrate_7_8(BinaryData& save, const MigrationContent& content) {
    const auto convert = [&](BinaryUnit& item) { return add_raised_level(item, 0, content); };
    ConvertPlayerInventory(save, 3, convert);
    ConvertStores(save, convert);
    ConvertTownChest(save, convert);
    if (BinaryUnit* bag = FindUnit(save, BinaryUnitType::PlayerItemsBag)) ConvertItems(*bag, convert);
    // Here the number of items stands first.
    ConvertLevelsData(save, [&](BinaryUnit& item) { return add_raised_level(item, 4, content); });
}

void Migrate_8_9(BinaryData& save, const MigrationContent&) {
    ConvertPlayerInventory(save, 2, join_effects);
    ConvertStores(save, join_effects);
    ConvertTownChest(save, join_effects);
    // No offset is needed here, unlike in Migrate_7_8, since join_effects touches child units and
    // not the item's own bytes.
    ConvertLevelsData(save, join_effects);
    BinaryUnit* const variables = FindUnit(save, BinaryUnitType::PlayerGlobalVariables);
    // The fourth flag, behind the three that Migrate_6_7 left; a shorter unit stays as it is.
    if (variables && Length(*variables) >= 3) WriteAt(*variables, 3, false);
}

}  // namespace MigrationManager
