/*
 * Keeps the enemy lists read from XML and draws enemies from them by weight. Load fills one table
 * shared by the whole program; a caller finds its list there with GetEnemyList and asks it for an
 * enemy by type name, using a random stream of its choice. Bad data stops the loading with an
 * exception, while a failed lookup is only logged and gives null or nobody. The pointers handed
 * out lead into the table, so they must not be used after Reset.
 */
#include "ai/enemy_lists_manager.h"

#include "core/assets/asset_load_exception.h"
#include "core/assets/named_lists.h"
#include "core/files/game_log.h"
#include "core/texts/xml_extensions.h"

namespace EnemyListsManager {
namespace {

using namespace XmlExtensions;

OrderedMap<std::string, EnemyList> lists;

}  // namespace

std::uint64_t SpawnLevel(std::uint64_t difficulty, std::int32_t level_offset) {
    if (level_offset >= 0) return difficulty + static_cast<std::uint64_t>(level_offset);
    // Widened before the sign is turned, since the lowest 32-bit number has no positive
    // counterpart of its size.
    const auto lower_by = static_cast<std::uint64_t>(-static_cast<std::int64_t>(level_offset));
    // Compared before subtracting, because an unsigned difference would wrap around. Difficulty 5
    // with offset -3 gives 2; with -5 or -9 it gives 1.
    return lower_by < difficulty ? difficulty - lower_by : 1;
}

void EnemyType::Load(const XmlNode& element) {
    name = GetAttributeString(element, "name");
    if (name.empty())
        throw AssetLoadException("EnemyListsManager.EnemyTypeList::Load: enemy type list should have name");
    for (const XmlNode& child : element.children) {
        if (child.name != "Enemy") continue;
        const Enemy enemy{GetAttributeUShort(child, "id"), GetAttributeInt(child, "level")};
        // Id 0 already means nobody, so no entry may use it.
        if (enemy.info_id == 0)
            throw AssetLoadException(
                "EnemyListsManager.EnemyTypeList::Load: invalid enemy id in enemy type list " + name);
        // enemies and chances run in parallel: the index drawn from one is used in the other, so
        // both must grow together.
        enemies.push_back(enemy);
        chances.push_back(GetAttributeFloat(child, "chance", 1));
    }
}

Enemy EnemyType::GetEnemy(GameRandom::RandomType stream) const {
    // With nothing to draw from, an index would point outside the vector.
    if (enemies.empty()) return {};
    return enemies[static_cast<std::size_t>(GameRandom::GetRandomFromChances(chances, stream))];
}

void EnemyList::Load(const XmlNode& element) {
    name = GetAttributeString(element, "name");
    if (name.empty())
        throw AssetLoadException("EnemyListsManager.EnemyList::Load: enemy list should have name");
    for (const XmlNode& child : element.children) {
        if (child.name != "EnemyType") continue;
        try {
            EnemyType type;
            type.Load(child);
            // A name taken twice is thrown from inside the try, so it gets the same added message
            // as an error within the type.
            if (!enemy_type_lists.Add(type.Name(), type))
                throw AssetLoadException("EnemyListsManager.EnemyList::Load: dublicate enemy type name = " +
                                         type.Name());
        } catch (AssetLoadException& error) {
            error.AddMessage("EnemyListsManager.EnemyList::Load: can't load enemy type list");
            // Passes on the same exception, with the message just added to it.
            throw;
        }
    }
}

Enemy EnemyList::GetEnemy(std::string_view type_name, GameRandom::RandomType stream) const {
    if (const EnemyType* type = enemy_type_lists.Find(type_name)) return type->GetEnemy(stream);
    GameLog::Error("EnemyListsManager::EnemyList::GetEnemy: Can't find enemy type list with name = " +
                   std::string(type_name));
    return {};
}

void Reset() {
    lists.Clear();
}

void Load(const XmlNode& root) {
    LoadNamedLists(root, {"EnemyLists", "EnemyList", "EnemyListsManager::Load", "enemy list"}, lists);
}

const EnemyList* GetEnemyList(std::string_view name) {
    const EnemyList* list = lists.Find(name);
    if (!list)
        GameLog::Error("EnemyListsManager::GetEnemyList: Can't find enemy list with name = " +
                       std::string(name));
    return list;
}

}  // namespace EnemyListsManager
