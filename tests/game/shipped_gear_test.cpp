#include <gtest/gtest.h>

#include <algorithm>
#include <set>

#include "characters/game_player.h"
#include "characters/player.h"
#include "engine/base/enum_words.h"
#include "items/equipment/dress_item_data.h"
#include "items/gem_info.h"
#include "items/items_manager.h"
#include "items/potion_info.h"
#include "levels/aids/shrine_cards_manager.h"
#include "levels/loot/level_loot_generator.h"
#include "save/save_blocks.h"
#include "support/running_game.h"
#include "town/stores/stores_manager.h"
#include "windows/items/item_values.h"

namespace {

using Parameter = CharacterParameterType;
using StoresManager::StoreType;

struct ShippedGear : testing::Test {
    static constexpr std::uint64_t kTopLevel = 100;

    ~ShippedGear() override { EXPECT_EQ(game.TakeErrors(), std::vector<std::string>{}); }

    static HumanInventory& Bags() { return PlayerProfile::GamePlayer().PlayerInventory(); }
    static PlayerStats& Stats() { return PlayerProfile::GamePlayer().PlayerStats(); }
    static std::shared_ptr<ItemData> Make(std::uint16_t id) {
        return ItemsManager::GetInfo(id)->CreateData(kTopLevel, ItemQuality::Common);
    }

    static std::vector<const DressItemInfo*> AllOfTheChests() {
        std::vector<const DressItemInfo*> kinds;
        for (const ItemType type : {ItemType::Weapon, ItemType::Shield, ItemType::Clothes})
            for (const ItemInfo* kind : ItemsManager::GetInfoList(type))
                if (kind->HasTag(ItemTag::Chest)) kinds.push_back(static_cast<const DressItemInfo*>(kind));
        return kinds;
    }

    /// A line for each piece: id, level and effects.
    static std::vector<std::string> Listed(SlotType place) {
        std::vector<std::string> lines;
        for (std::int32_t i = 0; i < Bags().GetNumSlots(place); ++i) {
            const auto piece = std::dynamic_pointer_cast<DressItemData>(Bags().GetItem({place, i}));
            if (!piece) continue;
            lines.push_back(std::to_string(piece->Info().Id()) + " of " + std::to_string(piece->Level()));
            for (const auto& effect : piece->Effects()) lines.back() += ", " + effect->Description();
        }
        return lines;
    }

    RunningGame game;
};

}  // namespace

TEST_F(ShippedGear, ChestsAndTheSmithHaveItAtEveryLevel) {
    StoresManager::Store& smith = *StoresManager::GetStore(StoreType::Blacksmith);
    for (std::uint64_t level = 1; level <= kTopLevel; ++level) {
        SCOPED_TRACE(level);
        std::set<ItemSubType> sorts;
        for (const DressItemInfo* kind : AllOfTheChests())
            if (kind->Level().Inside(level)) sorts.insert(kind->SubType());
        EXPECT_EQ(sorts.size(), level < 3 ? 10u : 11u) << "hammers come at level 3";

        LevelLootGenerator::Items common, top;
        LevelLootGenerator::GetCommonDressedItems(level, level, 0, common);
        LevelLootGenerator::GetTopDressedItems(level, level, 0, top);
        EXPECT_FALSE(common.empty());
        EXPECT_FALSE(top.empty());

        Stats().SetLevel(level);
        smith.SetUpAnew();
        EXPECT_EQ(smith.NumItems(), 12);
    }
}

TEST_F(ShippedGear, EachEffectHasATextAndATypeOfItsOwn) {
    for (const DressItemInfo* kind : AllOfTheChests()) {
        SCOPED_TRACE(kind->Id());
        std::set<EffectType> types;
        for (const auto& entry : kind->EffectsInfoList().Effects()) {
            const auto effect = entry.CreateData(kTopLevel);
            EXPECT_TRUE(types.insert(effect->EffectType()).second);
            const std::string text = effect->Description(), word(engine::EnumText(effect->EffectType()));
            const bool is_compound = std::ranges::count_if(word, [](char c) { return c <= 'Z'; }) > 1;
            EXPECT_FALSE(text.empty() || (is_compound && text.starts_with(word))) << word;
        }
    }
}

TEST_F(ShippedGear, HardlyAnybodyPaysTheSmithForALevelThatGivesNothing) {
    int raises = 0, empty = 0;
    for (const DressItemInfo* kind : AllOfTheChests()) {
        for (std::uint64_t level = kind->Level().Min; level < kind->Level().Max; ++level, ++raises)
            empty += MainValueText(*kind, level) == MainValueText(*kind, level + 1);
    }
    EXPECT_LT(10 * empty, raises) << "without effects";
}

TEST_F(ShippedGear, WhatALaterPieceAlwaysHasWorksAndAddsUpInASet) {
    const struct {
        std::vector<std::uint16_t> ids;
        Parameter parameter;
        float gain;
    } cases[] = {
        {{1130}, Parameter::AttackSpeedModifier, 0.12f},
        {{1131}, Parameter::ShieldKnockOutChance, 0.15f},
        {{1132}, Parameter::HitFractureChance, 0.15f},
        {{1133}, Parameter::BlockIgnoreChance, 0.2f},
        {{1134}, Parameter::AdditionalBlock, 0.2f},
        {{1135}, Parameter::StaminaWasteHitReduce, 0.2f},
        {{1136}, Parameter::AdditionalGold, 0.15f},
        {{1137}, Parameter::MoveSpeedModifier, -0.05f},
        {{506}, Parameter::AdditionalBlock, 0.15f},
        {{450, 451, 452, 453, 454}, Parameter::MoveSpeedModifier, 0.075f},
        {{470, 471, 472, 473, 474}, Parameter::AdditionalHealth, 0.1f},
    };
    Stats().SetLevel(kTopLevel);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.ids.front());
        Bags().Clear();
        Bags().AddClothes(Make(1110));
        const float before = Stats().GetFloatParameterValue(c.parameter);
        for (const std::uint16_t id : c.ids) Bags().AddClothes(Make(id));
        EXPECT_NEAR(Stats().GetFloatParameterValue(c.parameter) - before, c.gain, 1e-4f);
    }
}

TEST_F(ShippedGear, AShareOfTheBaseDamageIsNotCutToNothingForABeginner) {
    const auto gains = [](const auto& deed) {
        const std::uint64_t before = Stats().Damage();
        deed();
        return Stats().Damage() > before;
    };
    for (int level = 1; level <= ShrineCardsManager::kMaxCardLevel; ++level)
        EXPECT_TRUE(gains([] { ShrineCardsManager::IncreaseCardLevel(ShrineCardType::Fire); })) << level;

    Bags().AddClothes(Make(601));
    const auto ruby = ItemsManager::GetInfo(701)->CreateData(1, ItemQuality::Common);
    EXPECT_TRUE(
        gains([&] { Bags().AddGem(ClothesSlotsIndex::Neck, std::static_pointer_cast<GemData>(ruby)); }));
}

TEST_F(ShippedGear, AnOlderSaveKeepsItsOwnAndThenTheLaterPieces) {
    game.RelaunchFrom("level_12");
    EXPECT_EQ(Listed(SlotType::Cloth),
              (std::vector<std::string>{"410 of 12", "411 of 12", "412 of 12", "1110 of 12", "501 of 12",
                                        "413 of 12", "403 of 12"}));
    EXPECT_EQ(Listed(SlotType::Weapons).back(), "403 of 1, Stamina +4, Armour +2");

    Stats().SetLevel(kTopLevel);
    Bags().AddClothes(Make(450));
    Bags().AddClothes(ItemsManager::GetInfo(1137)->CreateData(kTopLevel, ItemQuality::Legendary));
    const auto worn = Listed(SlotType::Cloth);
    EXPECT_EQ(worn.front(), "450 of 100, Movement +1.5%");
    PlayerProfile::SaveGame();
    game.Relaunch();
    EXPECT_EQ(Listed(SlotType::Cloth), worn);
}

TEST_F(ShippedGear, ABeginnersLessonGivesThePotionThatItDescribes) {
    const auto kinds = ItemsManager::GetInfoList(ItemType::Potion, ItemSubType::DamageReducePotion);
    ASSERT_EQ(kinds.size(), 1u) << "the lesson takes any of them, and speaks of stone skin";
    EXPECT_EQ(kinds.front()->Id(), 408);
}

TEST_F(ShippedGear, TheTradersOwnPotionsWorkForAWhile) {
    StoresManager::Store& trader = *StoresManager::GetStore(StoreType::Ordinary);
    std::set<std::uint16_t> sold;
    for (int restock = 0; restock < 40; ++restock) {
        trader.SetUpAnew();
        for (int i = 0; i < trader.NumItems(); ++i) sold.insert(trader.GetItem(i)->Info().Id());
    }

    game.SkipLessons();
    game.Enter(2);
    const auto strength = Stats().GetStat(PlayerStatType::Strength), health = Player::Current()->HP();
    const float dodge = Stats().GetFloatParameterValue(Parameter::Dodge);
    for (const std::uint16_t id : {708, 808, 1008, 1108}) {
        EXPECT_TRUE(sold.contains(id));
        EXPECT_EQ(ItemsManager::GetInfo(id)->ChestChance(), 0);
        EXPECT_FALSE(ItemsManager::GetInfo(id)->HasTag(ItemTag::StorePotions))
            << "the magic chests draw by it";
        static_cast<PotionData&>(*Make(id)).Use(PlayerProfile::GamePlayer());
    }
    EXPECT_GT(Stats().GetStat(PlayerStatType::Strength), strength);
    EXPECT_NEAR(Stats().GetFloatParameterValue(Parameter::Dodge), dodge + 0.25f, 0.01f);

    game.Run(50);
    EXPECT_EQ(Stats().GetStat(PlayerStatType::Strength), strength);
    EXPECT_FLOAT_EQ(Stats().GetFloatParameterValue(Parameter::Dodge), dodge);
    EXPECT_NEAR(static_cast<double>(Player::Current()->HP()), 0.85 * static_cast<double>(health), 2);
}
