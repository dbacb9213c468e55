#include <map>
#include <set>

#include "core/documents.h"
#include "levels/dungeon.h"
#include "levels/loot/chest_filling.h"
#include "levels/loot/level_loot_generator.h"
#include "levels/map/level_info.h"
#include "levels/objects/chest.h"

using namespace engine;
using namespace LevelLootGenerator;

namespace {

using Loot = Dungeon;
constexpr std::uint64_t kDungeonLevel = 10;

/// Fills new chests of these kinds, and counts what lies in them then.
std::map<ItemType, std::int32_t> Fill(std::initializer_list<const char*> kinds, std::uint64_t player_level) {
    SceneObject& room = Scene::CreateClosed("Room");
    for (const std::string kind : kinds)
        Instantiate(*AssetsManager::Load<Template>("Pieces/Chests/" + kind), &room);
    const auto chests = room.FindAllBelow<Chest>(Inactive::Included);
    LevelInfo level;
    level.Load(ParseDocument("<Level id='1' level='10'/>"));
    FillChests(chests, level, player_level);

    std::map<ItemType, std::int32_t> found;
    int heaps_of_gold = 0;
    for (Chest* chest : chests) {
        EXPECT_GE(chest->EmptyCells(), 0);
        EXPECT_LT(chest->EmptyCells(), ChestBase::kNumCells) << "an empty chest";
        for (std::int32_t i = 0; i < ChestBase::kNumCells; ++i) {
            const SlotIdentifier slot{SlotType::Inventory, i};
            if (const auto item = chest->Inventory().GetItem(slot)) {
                found[item->ItemType()] += chest->Inventory().GetNumItems(slot);
                heaps_of_gold += item->ItemType() == ItemType::Gold;
            }
        }
    }
    EXPECT_LE(heaps_of_gold, 4);
    room.Destroy();
    return found;
}

}  // namespace

TEST_F(Loot, AWeakerPlayerFindsMore) {
    const struct {
        std::uint64_t player_level;
        RangeUlong gold, diamonds, common_pieces, item_levels;
        ItemQualityRange top_quality;
    } bands[] = {
        {15, {744, 863}, {0, 0}, {2, 5}, {9, 10}, {ItemQuality::Good, ItemQuality::Good}},
        {7, {930, 1079}, {4, 6}, {3, 6}, {9, 14}, {ItemQuality::Good, ItemQuality::Rare}},
        {6, {1162, 1348}, {5, 7}, {4, 7}, {9, 14}, {ItemQuality::Good, ItemQuality::Rare}},
        {3, {1395, 1618}, {5, 8}, {6, 10}, {8, 12}, {ItemQuality::Rare, ItemQuality::Legendary}},
    };
    for (const auto& band : bands) {
        SCOPED_TRACE(band.player_level);
        for (int i = 0; i < 200 && !HasFailure(); ++i) {
            EXPECT_TRUE(band.gold.Inside(GetGoldCount(band.player_level, kDungeonLevel)));
            EXPECT_TRUE(band.diamonds.Inside(GetDiamondsCount(band.player_level, kDungeonLevel)));
            Items common, top;
            GetCommonDressedItems(band.player_level, kDungeonLevel, 0, common);
            EXPECT_TRUE(band.common_pieces.Inside(common.size())) << common.size();
            std::set<std::uint16_t> kinds;
            for (const auto& item : common) {
                EXPECT_TRUE(kinds.insert(item->Info().Id()).second);
                EXPECT_TRUE(band.item_levels.Inside(item->Level())) << item->Level();
            }
            GetTopDressedItems(band.player_level, kDungeonLevel, 1, top);
            ASSERT_EQ(top.size(), 2u);
            EXPECT_TRUE(band.top_quality.Inside(top[0]->ItemQuality()));
        }
    }
}

TEST_F(Loot, NoChestOverflowsAndWhatComesFirstIsNeverLeftOut) {
    for (const std::uint64_t player_level : {15, 10, 5, 1}) {
        SCOPED_TRACE(player_level);
        for (int i = 0; i < 250 && !HasFailure(); ++i) {
            auto found =
                Fill({"Top", "Regular", "Regular", "Regular", "Regular", "Low", "Low", "Low"}, player_level);
            const bool is_too_high = player_level == 15;
            EXPECT_GE(found[ItemType::Gold], is_too_high ? 600 : 750);
            EXPECT_EQ(found[ItemType::Key], is_too_high ? 0 : 1);
            EXPECT_EQ(found[ItemType::Book], is_too_high ? 0 : 1);
            if (player_level >= 10) {
                EXPECT_EQ(found[ItemType::Potion], 3) << "the last of all that is placed";
            }
        }
        Step();
    }
}

TEST_F(Loot, WithoutLowChestsTheRegularOnesGetTheGold) {
    EXPECT_GE(Fill({"Regular", "Regular", "Regular"}, 10)[ItemType::Gold], 750);
}

TEST_F(Loot, TheCellarHasOnlyItsLever) {
    Enter(1);
    Chest& chest = First<Chest>();
    EXPECT_EQ(chest.EmptyCells(), 3);
    EXPECT_TRUE(chest.Inventory().GetItem(KeyInfo::GetKeyId(KeyInfo::KeyType::Key1), 0)->IsMarked());
}
