#pragma once

#include <gtest/gtest.h>

#include <cmath>

#include "characters/game_player.h"
#include "core/saved_units.h"
#include "gui/front/gui_keyboard.h"
#include "items/items_manager.h"
#include "save/save_blocks.h"
#include "support/screen.h"
#include "support/town_visit.h"

/// A visitor of the town who pays for things, and looks after each deed whether a restart finds the same.
struct Customer : testing::Test {
    ~Customer() override { EXPECT_EQ(visit.TakeErrors(), std::vector<std::string>{}); }

    static HumanInventory& Bags() { return PlayerProfile::GamePlayer().PlayerInventory(); }
    static std::shared_ptr<ItemData> Make(std::uint16_t id, std::uint64_t level = 1,
                                          ItemQuality quality = ItemQuality::Common) {
        return ItemsManager::GetInfo(id)->CreateData(level, quality);
    }
    static void Give(std::uint16_t id, std::int32_t count = 1, std::uint64_t level = 1) {
        Bags().AddInventoryItems(Make(id, level), count);
    }
    static std::int32_t Count(std::uint16_t id) {
        return Bags().GetNumItems(ItemsManager::GetInfo(id)->MainSlotType(), {.Id = id}, 0);
    }
    static void SetPurse(std::uint64_t gold, std::uint64_t diamonds) {
        Bags().DecreaseGold(Bags().Gold());
        Bags().DecreaseDiamonds(Bags().Diamonds());
        Bags().AddGold(gold);
        Bags().AddDiamonds(diamonds);
    }

    /// Purse, clothes and bags.
    static std::vector<std::uint8_t> Belongings() {
        BinaryUnit all(BinaryUnitType::PlayerInventory);
        Bags().SaveInventory(all);
        Bags().SaveItemsBag(all);
        Bags().SaveGoldAndDiamonds(all);
        return BytesOf(all);
    }
    /// All the hero's parameters; fractions in hundredths of a percent.
    static std::vector<std::int64_t> Numbers() {
        const auto& stats = PlayerProfile::GamePlayer().PlayerStats();
        std::vector<std::int64_t> numbers;
        for (int i = 0; i < static_cast<int>(CharacterParameterType::Count); ++i) {
            const auto type = static_cast<CharacterParameterType>(i);
            const CharacterParameterValueType kind = stats.GetParameterValueType(type);
            if (kind == CharacterParameterValueType::Ulong)
                numbers.push_back(static_cast<std::int64_t>(stats.GetUlongParameterValue(type)));
            if (kind == CharacterParameterValueType::Float)
                numbers.push_back(std::llround(stats.GetFloatParameterValue(type) * 10000));
        }
        return numbers;
    }

    /// Tab until the frame is on it, then Enter.
    static void PressByKeys(std::string_view names) {
        const auto is_there = [names] {
            return GUIKeyboard::HasChoice() &&
                   glm::distance(engine::Input::PointerPosition(), Screen::MiddleOf(names)) < 2;
        };
        for (int taps = 0; taps < 20 && !is_there(); ++taps) Screen::Tap(engine::Key::Tab);
        ASSERT_TRUE(is_there()) << names;
        Screen::Tap(engine::Key::Enter);
        Screen::Settle();
    }

    /// He stands in the street afterwards.
    void Restart() {
        const auto belongings = Belongings();
        const auto numbers = Numbers();
        visit.Relaunch();
        visit.GoToTown();
        EXPECT_EQ(Belongings(), belongings);
        EXPECT_EQ(Numbers(), numbers);
    }

    TownVisit visit;
};
