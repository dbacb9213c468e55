/*
 * Compares the characters and items that the game's documents define with those that play can
 * reach, and fails for each one left over. Elements, Values, Having and Defined are small queries
 * over parsed documents: they gather elements or attribute values at any depth and filter one by
 * the other. PiecesOf chains them to follow a level to its documents, and both tests build a set
 * of reachable ids from there.
 */
#include <gtest/gtest.h>

#include <set>
#include <string>
#include <vector>

#include "core/documents.h"
#include "engine/base/values.h"
#include "items/item_query.h"
#include "items/items_manager.h"
#include "rules/balance/game_variables.h"
#include "support/running_game.h"

// Nothing is defined that no player can come across.
namespace {

using engine::XmlNode;
using Nodes = std::vector<XmlNode>;
using Names = std::set<std::string>;

/// The elements of this name, however deep.
Nodes Elements(const Nodes& nodes, std::string_view name) {
    Nodes found;
    for (const XmlNode& node : nodes) {
        if (node.name == name) found.push_back(node);
        // The search goes on below a match too, and each find is a copy with its own children.
        for (XmlNode& below : Elements(node.children, name)) found.push_back(std::move(below));
    }
    return found;
}

/// All that this attribute names, however deep.
Names Values(const Nodes& nodes, std::string_view attribute) {
    Names found;
    for (const XmlNode& node : nodes) {
        if (const std::string* const list = node.Attribute(attribute))
            for (const std::string_view value : engine::SplitList(*list)) found.emplace(value);
        found.merge(Values(node.children, attribute));
    }
    return found;
}

Nodes Having(Nodes nodes, std::string_view attribute, const Names& values) {
    // Each node passed in must have the attribute, because it is read without a check.
    std::erase_if(nodes, [&](const XmlNode& node) { return !values.contains(*node.Attribute(attribute)); });
    return nodes;
}

Nodes Defined(const std::string& folder, std::string_view element, std::string_view key, const Names& names) {
    return Having(Elements(ShippedDocuments(folder), element), key, names);
}

Nodes Levels() {
    return Elements({ShippedDocument("Levels/Levels")}, "Level");
}

/// Its rooms, its sets of enemies and chests, and all pieces within them.
Nodes PiecesOf(const XmlNode& level) {
    const Nodes layout = Defined("LevelSchemes", "LevelScheme", "name", {level.Child("Scheme")->InnerText()});
    Names due = Values(layout, "prefab"), seen;
    // The layout names documents directly by prefab and cells by id; the cells add prefabs of
    // their own.
    due.merge(Values(Defined("LevelCells", "Cell", "id", Values(layout, "id")), "prefab"));
    Nodes pieces;
    while (!due.empty()) {
        const std::string address = due.extract(due.begin()).value();
        // A template shared by two pieces can come up again after it was read. Skipping it keeps
        // it from being listed twice and ends the loop even if templates refer to each other in a
        // circle.
        if (!seen.insert(address).second) continue;
        pieces.push_back(ShippedDocument(address));
        due.merge(Values({pieces.back()}, "template"));
    }
    return pieces;
}

}  // namespace

TEST(CanBeMet, EveryEnemyInALevelOrInTheArena) {
    const Nodes kinds = Elements(ShippedDocuments("CharacterInfo"), "Character");
    const Names callers =
        Values(Having(kinds, "type", {"BossUndead", "BossSpider", "BossHumanUndead"}), "id");
    Names met = Values({ShippedDocument("Scenes/Arena")}, "infos");
    for (const XmlNode& level : Levels()) {
        const Nodes pieces = PiecesOf(level);
        const Nodes types =
            Elements(Defined("CharacterInfo", "EnemyList", "name", {level.Child("EnemyList")->InnerText()}),
                     "EnemyType");
        Names keys = Values(pieces, "enemyKey");
        keys.insert("enemy_1");  // of a spawner that names none
        // One caller among the level's enemies brings in enemy_minions as well. The range is
        // computed once before the loop starts, so adding to keys doesn't disturb it, and the ids
        // are looked up again afterwards with the larger set.
        for (const std::string& id : Values(Having(types, "name", keys), "id"))
            if (callers.contains(id)) keys.insert("enemy_minions");
        met.merge(Values(Having(types, "name", keys), "id"));
        met.merge(Values(pieces, "infos"));
    }
    for (const XmlNode& kind : kinds)
        EXPECT_TRUE(met.contains(*kind.Attribute("id"))) << *kind.Attribute("id");
}

TEST(CanBeMet, EveryItemWithoutPayingMoney) {
    const RunningGame game;
    // The reward button's potion, the stolen winter hat and the weapon for who has none.
    Names ids = {"208", "440", std::to_string(GameVariables::Other.FreeWeaponId)};
    // What another item is improved into counts as reachable.
    ids.merge(Values(ShippedDocuments("GameInfo"), "improvedId"));

    Names lists = Values(Levels(), "loot"), keys;
    lists.insert("player_default_dress");
    for (const XmlNode& level : Levels()) {
        const Nodes pieces = PiecesOf(level);
        ids.merge(Values(pieces, "itemId"));
        // An item whose own id is never found still passes if its keyType is one that a chest in
        // some level names.
        keys.merge(Values(Elements(pieces, "Chest"), "keyType"));
    }

    Nodes givers = ShippedDocuments("Chests");
    for (const char* address : {"StoresInfo/Stores", "StoresInfo/GuildSalary", "QuestsInfo/Quests"})
        givers.push_back(ShippedDocument(address));
    for (const Nodes& queries : {Elements(givers, "Query"), Elements(givers, "EpicQuery"),
                                 Elements(Defined("InventoryLists", "InventoryList", "name", lists), "Item")})
        for (const XmlNode& element : queries) {
            // A new query for each element, so nothing from the last one stays in it.
            ItemQuery query;
            query.Load(element);
            for (const ItemInfo* kind : ItemsManager::GetInfos(query)) ids.insert(std::to_string(kind->Id()));
        }

    const Nodes items = Elements(ShippedDocuments("GameInfo"), "Info");
    for (const XmlNode& item : items) {
        const std::string* const key = item.Attribute("keyType");
        EXPECT_TRUE(ids.contains(*item.Attribute("id")) || (key && keys.contains(*key)))
            << *item.Attribute("id");
    }
}
