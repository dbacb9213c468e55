#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "core/save/binary_unit.h"
#include "items/item_data.h"
#include "levels/map/level_info.h"
#include "rules/reward.h"

class HumanInventory;

/// What belongs to a level in this player's game: from where he has started it, what it pays him, and what
/// its bosses carry in the present run.
class LevelData {
public:
    explicit LevelData(const LevelInfo& level_info) : info(&level_info) {}

    const LevelInfo& Info() const { return *info; }
    std::uint64_t Level() const { return info->Level(); }
    std::uint64_t RecommendedLevel() const { return info->RecommendedLevel(); }

    /// 0 for a level that is not on the world map.
    std::uint16_t MapLevelId() const { return map_level_id; }
    void SetMapLevelId(std::uint16_t id) { map_level_id = id; }

    /// For completing it. It stays when it has been paid, and it is saved with the run.
    void SetReward(Reward new_reward) { reward = std::move(new_reward); }
    void AddRewardToInventory(HumanInventory& inventory) const;
    void SaveReward(BinaryUnit& unit) const { reward.Save(unit); }
    bool LoadReward(BinaryUnit& unit) { return reward.Load(unit); }

    /// For a new run.
    void FillLootLists();
    /// Empty when there is none, and the second time.
    std::vector<CountedItemData> TakeCharacterLootList(std::string_view chest_key);

    void Save(BinaryUnit& unit) const;
    /// An item that can't be read is left out.
    bool Load(BinaryUnit& unit);

private:
    struct LootList {
        std::string chest_key;
        std::vector<CountedItemData> items;
    };

    const LevelInfo* info;
    std::uint16_t map_level_id = 0;
    Reward reward;
    std::vector<LootList> character_loot_lists;
};
