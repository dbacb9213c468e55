/*
 * Checks two ways of improving equipment: forging, which raises an item's quality and adds an
 * effect, and combining, which turns three gems of equal level into one of the next level. Each
 * test loads its own item definitions first, because items are created from them by id. The gem
 * test builds a fresh inventory for each row and compares the levels left over.
 */
#include <gtest/gtest.h>

#include <set>

#include "items/bags.h"
#include "items/inventory/gems_combiner.h"

namespace {

using enum SlotType;

TEST(Forge, AddsAnEffectThatTheItemDoesNotHave) {
    // Item 1 offers exactly three effect types: one comes with Good quality, and Rare and
    // Legendary take the other two. Items 3 and 4 are both epic and differ in improvedId, without
    // which an epic item cannot be improved.
    LoadItems(
        "<Info id='1' type='Shield' address='A'><Price value='100'/><Effects count='#i:0,3'>"
        "<E type='Crit' magicType='Magic'/><E type='Dodge' magicType='Magic'/><E "
        "type='Armor'/></Effects></Info>"
        "<Info id='2' type='Shield' address='A'><Tags>Rust</Tags><Effects count='#i:0,3'><E type='Crit'/>"
        "</Effects></Info>"
        "<Info id='3' type='Shield' address='A'><Quality>Epic</Quality><Epic level='1' "
        "improvedId='1'/></Info>"
        "<Info id='4' type='Shield' address='A'><Quality>Epic</Quality><Epic level='1'/></Info>");
    const auto item = ItemsManager::GetInfo(1)->CreateData(1, ItemQuality::Good);
    const auto& effects = std::dynamic_pointer_cast<DressItemData>(item)->Effects();
    std::set<EffectType> types = {effects.GetEffect(0)->EffectType()};
    for (const ItemQuality quality : {ItemQuality::Rare, ItemQuality::Legendary}) {
        EXPECT_TRUE(item->QualityCanBeImproved());
        const std::uint64_t price = item->BuyPrice().value;
        const auto effect = item->ImproveQuality();
        ASSERT_TRUE(effect);
        // The insertion fails for a type that is already in the set, so a repeated effect is
        // caught here.
        EXPECT_TRUE(types.insert(effect->EffectType()).second);
        // Crit and Dodge are listed as Magic, and at least one of them is added by forging, yet a
        // forged effect comes out as Simple.
        EXPECT_EQ(effect->MagicType(), CharacterEffectInfo::EffectMagicType::Simple);
        EXPECT_TRUE(effect->IsForgeEffect());
        EXPECT_EQ(item->ItemQuality(), quality);
        EXPECT_GT(item->BuyPrice().value, price);
    }
    EXPECT_FALSE(item->QualityCanBeImproved());
    EXPECT_EQ(item->ImproveQuality(), nullptr);
    EXPECT_EQ(item->ItemQuality(), ItemQuality::Legendary);

    EXPECT_FALSE(NewItem(2)->QualityCanBeImproved());
    EXPECT_TRUE(NewItem(3)->QualityCanBeImproved());
    EXPECT_FALSE(NewItem(4)->QualityCanBeImproved());
}

TEST(Gems, EqualOnesBecomeABetterOne) {
    LoadBagItems();
    const SlotIdentifier neck = SlotOf(ClothesSlotsIndex::Neck);
    struct Case {
        const char* what;
        std::uint64_t neck_level;           // 0 for none
        std::vector<std::uint64_t> levels;  // in the bag
        SlotIdentifier chosen;
        std::int32_t count;
        std::vector<std::uint64_t> after;  // the neck first
    };
    // The count covers the chosen gem and its equals in the bag and the neck. With a neck gem of 2
    // and three more in the bag the count is 4, but three are used and the bag supplies them
    // first, leaving 2 in the neck and a new 3. If the neck's gem is the chosen one, the result
    // stays in the neck.
    const Case cases[] = {
        {"from the bag", 0, {2, 2, 1, 2}, {Gems, 1}, 3, {0, 1, 3}},
        {"with the neck's", 2, {2, 2}, {Gems, 0}, 3, {0, 3}},
        {"the neck's own is the last", 2, {2, 2, 2}, {Gems, 0}, 4, {2, 3}},
        {"in the neck", 2, {1, 2, 2}, neck, 3, {3, 1}},
        {"too few", 1, {2, 2}, {Gems, 0}, 2, {1, 2, 2}},
        {"an empty slot", 2, {2, 2}, {Gems, 7}, 0, {2, 2, 2}},
        {"an empty neck", 0, {2, 2, 2}, neck, 0, {0, 2, 2, 2}},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        HumanInventory human({4, 20, true});
        human.AddClothes(NewItem(5));
        const auto gem = [](std::uint64_t level) {
            return std::dynamic_pointer_cast<GemData>(NewItem(8, level));
        };
        if (c.neck_level != 0) human.AddGem(ClothesSlotsIndex::Neck, gem(c.neck_level));
        for (const std::uint64_t level : c.levels) human.AddInventoryItem(gem(level));

        EXPECT_EQ(GemsCombiner::FindCombinationCount(human, c.chosen), c.count);
        // Combining gives null exactly when fewer than three gems match, and then the inventory
        // stays as it was.
        EXPECT_EQ(GemsCombiner::TryCombine(human, c.chosen) != nullptr, c.count >= 3);
        const auto neck_gem = human.GetGem(ClothesSlotsIndex::Neck, 0);
        std::vector<std::uint64_t> after = {neck_gem ? neck_gem->Level() : 0};
        for (const auto& item : human.GetItems(Gems, {}, 0)) after.push_back(item->Level());
        EXPECT_EQ(after, c.after);
    }
}

}  // namespace
