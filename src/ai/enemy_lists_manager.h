#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "core/math/game_random.h"
#include "core/math/ordered_map.h"

/// Who lives in which dungeon. A level names one list, and each of its spawners one type of that list.
namespace EnemyListsManager {

/// One draw. Id 0 is nobody.
struct Enemy {
    std::uint16_t info_id = 0;
    std::int32_t level_offset = 0;

    bool operator==(const Enemy&) const = default;
};

/// The level of an enemy in a dungeon of this difficulty. An offset never takes it below 1.
std::uint64_t SpawnLevel(std::uint64_t difficulty, std::int32_t level_offset);

/// The enemies that can stand at a spawner with this name as its key, each with its weight.
class EnemyType {
public:
    void Load(const XmlNode& element);

    const std::string& Name() const { return name; }
    Enemy GetEnemy(GameRandom::RandomType stream) const;

private:
    std::string name;
    std::vector<Enemy> enemies;
    std::vector<float> chances;
};

class EnemyList {
public:
    void Load(const XmlNode& element);

    const std::string& Name() const { return name; }
    bool HasEnemy(std::string_view type_name) const { return enemy_type_lists.Find(type_name); }
    /// Nobody when the list has no such type; the miss is logged.
    Enemy GetEnemy(std::string_view type_name, GameRandom::RandomType stream) const;

private:
    std::string name;
    OrderedMap<std::string, EnemyType> enemy_type_lists;
};

void Reset();
void Load(const XmlNode& root);

/// Null when no list has this name; the miss is logged.
const EnemyList* GetEnemyList(std::string_view name);

}  // namespace EnemyListsManager
