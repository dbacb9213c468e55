/*
 * Checks how four drink buttons follow both the player's remembered choices and the contents of
 * the bag. Text turns a potion into its id and count, and Buttons joins the four into one line, so
 * a single comparison covers them together. The first test carries one bag through choosing, using
 * up, saving, loading and clearing, so its steps depend on their order.
 */
#include <gtest/gtest.h>

#include "game/saved_game.h"
#include "items/bags.h"
#include "items/inventory/potion_slot_manager.h"
#include "save/save_blocks.h"

namespace {

using namespace PotionSlotManager;

std::string Text(const CountedItemInfo& potion) {
    return potion.Item ? std::to_string(potion.Item->Id()) + "x" + std::to_string(potion.Count) : "-";
}

/// What the four buttons drink.
std::string Buttons() {
    std::string text;
    for (int slot = 0; slot < MaxSaveSlots; ++slot) text += (slot ? " " : "") + Text(GetDrinkPotion(slot));
    return text;
}

TEST(PotionSlots, ShowWhatTheBagHasAndRememberTheChoice) {
    LoadBagItems();
    SavedGame game;
    EXPECT_EQ(Buttons(), "- - - -");
    HumanInventory& bag = PlayersInventory();
    bag.AddInventoryItems(NewItem(12), 7);  // two stacks
    bag.AddInventoryItems(NewItem(13), 2);
    bag.AddInventoryItems(NewItem(14), 1);
    EXPECT_EQ(Buttons(), "12x7 - - -");

    GoToNextPotion(1);
    // Slot 0 shows 12, which leaves slot 1 the choices 13, 14 and nothing; slot 2 also loses the
    // 13 taken by slot 1.
    EXPECT_EQ(GetNumPossibleSlotPotions(1), 3);
    EXPECT_EQ(GetNumPossibleSlotPotions(2), 2);
    GoToNextPotion(2);  // not the one in slot 1
    GoToNextPotion(3);  // only the empty choice is left
    EXPECT_EQ(Buttons(), "12x7 13x2 14x1 -");
    GoToPreviousPotion(1);
    GoToPreviousPotion(1);
    EXPECT_EQ(Buttons(), "12x7 13x2 14x1 -");
    GoToPreviousPotion(0);
    GoToPreviousPotion(0);
    // Slot 0 now remembers 11, of which the bag has none, and drinks 12 meanwhile; slot 2 has no
    // such stand-by once its 14 is gone.
    EXPECT_EQ(GetSavedPotion(0)->Id(), 11);
    EXPECT_EQ(Text(GetCurrentPotion(0)), "11x0");
    EXPECT_EQ(Buttons(), "12x7 13x2 14x1 -");

    bag.TakeItem(14, 0);
    EXPECT_EQ(Buttons(), "12x7 13x2 - -");
    EXPECT_EQ(GetSavedPotion(2)->Id(), 14);
    EXPECT_TRUE(IsDirty());
    PlayerProfile::SavePlayer(false);
    PlayerProfile::SavePotionSlots(true);
    EXPECT_FALSE(IsDirty());

    game.Start();
    EXPECT_EQ(Buttons(), "12x7 13x2 - -");
    PlayersInventory().AddInventoryItem(NewItem(14));
    PlayersInventory().AddInventoryItem(NewItem(11));
    EXPECT_EQ(Buttons(), "11x1 13x2 14x1 -");

    PlayerProfile::ClearGameSave();
    EXPECT_EQ(Buttons(), "11x0 - - -");
}

TEST(PotionSlots, ABrokenBlockLeavesThemEmpty) {
    LoadBagItems();
    SavedGame game;
    BinaryUnit unit(BinaryUnitType::PotionSlots);
    // Three ids are too few for four slots, so loading fails; the 13 in the bag then fills no
    // button by itself.
    for (const std::uint16_t id : {11, 13, 14}) unit.Stream().WriteInt16(id);
    EXPECT_FALSE(Load(unit));
    SetDefaultValues();
    PlayersInventory().AddInventoryItem(NewItem(13));
    EXPECT_EQ(Buttons(), "- - - -");
    EXPECT_TRUE(IsDirty());
    EXPECT_EQ(Text(GetDrinkPotion(7)), "-");
}

}  // namespace
