#pragma once

#include <array>
#include <cstdint>
#include <memory>

#include "characters/effects/character_effects_manager.h"

class HumanInventory;
class ItemData;
class PlayerStats;
enum class InventoryStatus : std::int32_t;

/// How much the hero's load hinders him.
enum class OverweightStatus : std::int32_t {
    GoodWeight,
    NormalWeight,
    LowerStamina,
    LowerSpeed,
    NoRun,
    NoMove
};

/// All that acts on the hero's numbers: potions and wounds as for anybody, and also his skills, what he wears
/// with its gems, and his load.
class PlayerEffectsManager : public CharacterEffectsManager {
public:
    PlayerEffectsManager(PlayerStats& player_stats, HumanInventory& player_inventory);

    /// Once the stats are loaded: his numbers are worked out, and from here on they follow every change.
    void Init();
    /// For a new game. His load still counts.
    void Clear() override;

    /// After each successful block.
    void ApplyAfterBlockEffects() { after_block_effects.ApplyEffects(stats, inventory); }
    /// For a new row of buffs.
    void AddWeightEffectsToBuffsManager() const;
    OverweightStatus GetOverweightStatus() const { return overweight_status; }

private:
    void onEffectAdded(const Effect& effect) override;
    void removeEffect(const Effect& effect) override;
    void recalculateEffects() override;
    /// Null when the effect belongs in none of the hero's own lists.
    EffectDataList* own_list(const CharacterEffectData& effect);

    void on_inventory_changed(const ItemData& item, InventoryStatus status);
    /// True when the status has changed.
    bool update_weight_effects();

    HumanInventory& worn;
    std::array<EffectDataList, 4> stats_effects;  // by PlayerStatType
    EffectDataList after_block_effects, weight_effects;
    OverweightStatus overweight_status = OverweightStatus::NormalWeight;
    bool is_inited = false;
};
