/*
 * Draws random items from named XML lists into a human's inventory or a chest, and checks the
 * errors of wrong lists and the order in which loot is shown. The catalog and InventoryManager are
 * shared, so a test loads afresh what it needs. As draws are random, Results repeats them and the
 * whole set of outcomes is compared.
 */
#include <gtest/gtest.h>

#include <map>
#include <set>

#include "core/player_folder.h"
#include "items/bags.h"
#include "items/inventory/chest_inventory.h"
#include "items/inventory/inventory_manager.h"

namespace {

void LoadList(const std::string& entries) {
    // Without the reset, a second load would fail on the repeated name 'list'.
    InventoryManager::Reset();
    InventoryManager::Load(ParseDocument("<InventoryLists><!-- only --><InventoryList name='list'>" +
                                         entries + "</InventoryList></InventoryLists>"));
}

/// All that the list can give, each as "7x3 at 1".
std::set<std::string> Results(const RangeUlong& levels) {
    std::set<std::string> results;
    // Enough draws to see every outcome: one with a chance of 1/3 stays unseen about once in 10^35
    // runs. A draw that gives nothing adds an empty string.
    for (int i = 0; i < 200; ++i) {
        std::string text;
        for (const auto& [item, count] : InventoryManager::GetItems("list", levels))
            text += (text.empty() ? "" : ", ") + std::to_string(item->Info().Id()) + "x" +
                    std::to_string(count) + " at " + std::to_string(item->Level());
        results.insert(text);
    }
    return results;
}

TEST(InventoryLists, DrawItemsByChanceCountAndLevel) {
    LoadItems(
        "<Info id='1' type='Gem'><Level>#ul:1-3</Level></Info><Info id='2' type='Shield' address='A'>"
        "<Level>#ul:1-5</Level></Info><Info id='3' type='Shield' address='A'><Level>#ul:6-9</Level></Info>"
        "<Info id='7' type='Resource'><Stack>10</Stack></Info><Info id='9' "
        "type='Gold'><Stack>Inf</Stack></Info>");
    struct Case {
        const char* entries;
        RangeUlong levels;
        std::set<std::string> expected;
    };
    // A range leaves out its upper end, so 1,3 gives 1 or 2, unless both ends are equal. Levels
    // are first narrowed to the item's own: asked for 4-6, shield 2 (1-5) is left with 4-5 and
    // comes at 4, shield 3 (6-9) with just 6. The gem for 1-3, asked for 8, comes at 1. An
    // ItemList picks one entry and gives it the list's count, so 5,5 on the entry has no effect
    // and the outer 3 reaches the nested 7. Unknown ids and a chance of 0 are passed over.
    const Case cases[] = {
        {"<Item id='7' count_range='#i:1,3'/>", {1, 1}, {"7x1 at 1", "7x2 at 1"}},
        {"<Item id='7' chance='0.5'/>", {1, 1}, {"", "7x1 at 1"}},
        {"<Item id='7' count_range='#i:0,2'/>", {1, 1}, {"", "7x1 at 1"}},
        {"<Item itemType='Gold' count_range='#i:25,25'/>", {1, 1}, {"9x25 at 1"}},
        {"<Item id='99'/><Item itemType='Resource' count_range='#i:2,2'/>", {1, 1}, {"7x1 at 1, 7x1 at 1"}},
        {"<Item id='1'/>", {8, 8}, {"1x1 at 1"}},
        {"<Item itemType='Shield'/>", {4, 6}, {"2x1 at 4", "3x1 at 6"}},
        {"<Item id='2' ignore_level='true'/>", {20, 22}, {"2x1 at 20", "2x1 at 21"}},
        {"<ItemList><Item id='7' chance='0'/><Item id='9' count_range='#i:5,5'/><Item id='99'/></ItemList>",
         {1, 1},
         {"9x1 at 1"}},
        {"<ItemList count_range='#i:3,3'><ItemList><Item id='7'/></ItemList></ItemList>",
         {1, 1},
         {"7x3 at 1"}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.entries);
        LoadList(c.entries);
        EXPECT_EQ(Results(c.levels), c.expected);
    }
}

TEST(InventoryLists, DressHumansAndFillChests) {
    LoadBagItems();
    LoadList(
        "<Item id='3' need_dress='true'/><Item id='4' need_dress='true' count_range='#i:2,2'/>"
        "<Item id='7' need_dress='true' count_range='#i:4,4' is_marked='true'/><Item id='9'/>");
    const auto human = InventoryManager::CreateHumanInventory("list", {4, 20, true}, {1, 1});
    EXPECT_EQ(Stacks(*human, SlotType::Cloth), "3 _ _ _ 4 4");
    // Two rings need two objects, or a change to one would show on both hands.
    EXPECT_NE(human->GetItem({SlotType::Cloth, 4}), human->GetItem({SlotType::Cloth, 5})) << "two rings";
    // The 7 can't be worn in spite of need_dress, so it goes to its bag and keeps its mark.
    EXPECT_EQ(Stacks(*human, SlotType::Items), "7x4");
    EXPECT_TRUE(human->GetItem({SlotType::Items, 0})->IsMarked());
    EXPECT_EQ(human->Gold(), 1u);

    ChestInventory chest({2, 10, false});
    InventoryManager::AddToInventory(chest, "list", {1, 1});
    // A chest has no purse and wears nothing: the 9 stays an item and the rings lie in slots of
    // their own.
    EXPECT_EQ(Stacks(chest, SlotType::Inventory), "3 4 4 7x4 9");

    const PlayerFolder folder;
    InventoryManager::AddToInventory(chest, "gone", {1, 1});
    EXPECT_EQ(InventoryManager::CreateHumanInventory("gone", {4, 20, true}, {1, 1}), nullptr);
    EXPECT_NE(folder.Log().find("Can't find inventory with name = gone"), std::string::npos);
}

TEST(InventoryLists, WrongDocumentsSayWhatIsWrong) {
    struct Case {
        const char* document;
        const char* error;
    };
    const Case cases[] = {
        {"<Lists/>", "InventoryManager::Load: wrong xml tag: Lists\n"},
        {"<InventoryLists><InventoryList/></InventoryLists>",
         "InventoryManager::Load: can't load inventory\nInventoryList::Load: can't load list, empty list "
         "name\n"},
        {"<InventoryLists><InventoryList name='a'/><InventoryList name='a'/></InventoryLists>",
         "InventoryManager::Load: dublicate inventory name = a\n"},
    };
    for (const Case& c : cases) {
        // Starts each case empty, so that the repeated name can only come from the document
        // itself.
        InventoryManager::Reset();
        EXPECT_EQ(LoadError(InventoryManager::Load, ParseDocument(c.document)), c.error);
    }
}

TEST(Loot, IsShownWithGemsFirstAndThenByWorth) {
    LoadItems(
        "<Info id='1' type='Gem'/><Info id='2' type='Resource'><Price value='90'/></Info>"
        "<Info id='3' type='Resource'><Price value='24'/></Info>"
        "<Info id='4' type='Resource'><Price value='10' currency='Diamond'/></Info>");
    std::vector<CountedItemData> loot;
    for (const std::uint16_t id : {3, 1, 4, 2}) loot.push_back({NewItem(id), 1});
    loot.push_back({});
    // A result below zero means shown earlier. The price of 10 diamonds goes before that of 90,
    // and the empty entry goes last, so CompareTo has to cope with a missing item.
    std::ranges::stable_sort(loot, [](const auto& a, const auto& b) { return a.CompareTo(b) < 0; });
    std::string order;
    for (const auto& [item, count] : loot) order += item ? std::to_string(item->Info().Id()) : "-";
    EXPECT_EQ(order, "1423-");
}

}  // namespace
