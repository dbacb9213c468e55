#include "gui/widgets/slots/gui_inventory_slot.h"
#include "items/gem_info.h"
#include "windows/windows_scene.h"

using namespace Screen;
using enum WindowAction;

namespace {

constexpr std::uint16_t kAmulet = 601, kGem = 701, kOtherGem = 702, kPotion = 108;
constexpr SlotIdentifier kFirstOfChest{SlotType::Inventory, 0};

/// As a button of the panel would, without closing it.
void Report(GUIWindow& panel, WindowAction action) {
    static_cast<GameEvent::EventInvoker<WindowAction>&>(panel.EventWindowAction()).Run(action);
}

void Choose(Inventory& inventory, SlotIdentifier slot, GUIWindow& panel, WindowAction action) {
    GameGUIBase::ShowItemInfo(inventory, slot);
    Settle();
    ASSERT_TRUE(panel.IsShown());
    panel.Hide(action);
    Settle();
}

SlotIdentifier Give(std::uint16_t id) {
    return *Bags().AddInventoryItem(NewItem(id));
}

using ItemPanels = InTown;

TEST_F(ItemPanels, PutOnTakeOffAndShoulderWhatTheyShow) {
    GUIWindow& panel = *Windows().itemInfo;
    const SlotIdentifier worn = SlotOf(ClothesSlotsIndex::Shield);
    Choose(Bags(), Give(kBuckler), panel, YesClicked);
    EXPECT_TRUE(Bags().IsShieldInHand());
    Choose(Bags(), worn, panel, ShieldToBack);
    EXPECT_TRUE(Bags().BackItem());
    Choose(Bags(), worn, panel, ShieldFromBack);
    EXPECT_TRUE(Bags().IsShieldInHand());
    Choose(Bags(), worn, panel, YesClicked);
    EXPECT_FALSE(Bags().GetItem(worn));
    EXPECT_TRUE(Bags().GetItem(kBuckler, 0));
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(ItemPanels, AFullTownChestLeavesTheItemWhereItIs) {
    GUIWindow& panel = *Windows().itemInfo;
    ChestInventory& chest = PlayerProfile::GamePlayer().TownChest();
    Choose(Bags(), Give(kSword), panel, InventoryToTownChest);
    EXPECT_TRUE(chest.GetItem(kSword, 0) && !Bags().GetItem(kSword, 0));
    Choose(chest, kFirstOfChest, panel, DressFromTownChest);
    EXPECT_TRUE(chest.IsEmpty() && Bags().RightHandItem());

    for (int room = chest.GetNumSlots(SlotType::Inventory); room > 0; --room)
        chest.AddInventoryItem(NewItem(kSword));
    Choose(Bags(), Give(kBuckler), panel, InventoryToTownChest);
    EXPECT_EQ(TextOf("MessageWindow/Text"), "Your chest is full.");
    EXPECT_TRUE(Bags().GetItem(kBuckler, 0));
}

TEST_F(ItemPanels, AStackLeavesTheTownChestPieceByPiece) {
    ChestInventory& chest = PlayerProfile::GamePlayer().TownChest();
    chest.AddInventoryItems(NewItem(kPotion), 3);
    Choose(chest, kFirstOfChest, *Windows().consumablesInfo, FromLevelToInventory);
    EXPECT_EQ(chest.GetNumItems(kFirstOfChest), 2);
    EXPECT_EQ(Bags().GetNumItems(SlotType::Potions, {}, 0), 1);
}

TEST_F(ItemPanels, ADoubleClickOnYesThrowsAwayOneItem) {
    const SlotIdentifier first = Give(kSword);
    Give(kBuckler);
    GameGUIBase::ShowItemInfo(Bags(), first);
    Settle();
    for (const char* answer : {"NoButton", "YesButton"}) {
        EXPECT_TRUE(Bags().GetItem(kSword, 0));
        Report(*Windows().itemInfo, DeleteItem);
        EXPECT_TRUE(Windows().itemInfo->IsDisabled());
        Settle();
        Click(answer);
        Click(answer);
        Settle();
    }
    EXPECT_TRUE(!Bags().GetItem(kSword, 0) && Bags().GetItem(kBuckler, 0));
    EXPECT_FALSE(GameState::IsPaused());
}

TEST_F(ItemPanels, GemsChangePlacesInTheAmuletAndNoneIsLost) {
    GUIWindow& panel = *Windows().gemInfo;
    const SlotIdentifier neck = SlotOf(ClothesSlotsIndex::Neck);
    const auto gem_in_amulet = [] {
        const auto gem = Bags().GetGem(ClothesSlotsIndex::Neck, 0);
        return gem ? gem->Info().Id() : 0;
    };
    Bags().AddClothes(NewItem(kAmulet));
    GameGUIBase::ShowItemInfo(Bags(), neck);
    EXPECT_FALSE(GameState::IsPaused()) << "an empty amulet shows nothing";

    // The panel of the sword is still fading when that of the gem is there.
    GameGUIBase::ShowItemInfo(Bags(), Give(kSword));
    Settle();
    Choose(Bags(), Give(kGem), panel, YesClicked);
    EXPECT_EQ(gem_in_amulet(), kGem);
    Choose(Bags(), Give(kOtherGem), panel, YesClicked);
    EXPECT_EQ(gem_in_amulet(), kOtherGem);
    Choose(Bags(), neck, panel, YesClicked);
    EXPECT_EQ(gem_in_amulet(), 0);
    EXPECT_EQ(Bags().GetItems(SlotType::Gems, {}, 0).size(), 2u);
}

TEST_F(ItemPanels, OneBookOfAStackIsRead) {
    const auto book =
        ItemsManager::GetFirstInfo(ItemType::Book, ItemSubType::None, 0)->CreateData(1, ItemQuality::Common);
    Bags().AddInventoryItem(book);
    const SlotIdentifier slot = *Bags().AddInventoryItem(book);
    Choose(Bags(), slot, *Windows().consumablesInfo, YesClicked);
    EXPECT_EQ(Bags().GetNumItems(slot), 1);
    const PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    EXPECT_TRUE(stats.CurrentExperience() > 0 || stats.Level() > 1);
}

struct LevelChest : InTown {
    LevelChest() {
        AddFloor();
        Place("Characters/Hero");
        Run(0.1f);
    }
    ~LevelChest() override { engine::Scene::Reset(); }

    ChestInventory chest{{4, 8, false}};
};

TEST_F(LevelChest, GivesWholeStacksAndClosesWhenItIsEmpty) {
    chest.AddInventoryItems(NewItem(kPotion), 3);
    chest.AddInventoryItem(NewItem(kSword));
    GameGUIBase::ShowChestWindow("Chest", chest);
    EXPECT_FALSE(GameGUIBase::IsHudShown());

    Choose(chest, kFirstOfChest, *Windows().consumablesInfo, FromLevelToInventory);
    EXPECT_EQ(Bags().GetNumItems(SlotType::Potions, {}, 0), 3);
    EXPECT_TRUE(Windows().chestWindow->IsOpen());
    Choose(chest, kFirstOfChest, *Windows().itemInfo, WindowAction::Dress);
    EXPECT_TRUE(chest.IsEmpty() && Bags().RightHandItem());
    EXPECT_TRUE(GameGUIBase::IsHudShown() && !GameState::IsPaused());
}

TEST_F(LevelChest, AClickOnItsSlotTakesGoldAtOnceAndOnlyShowsASword) {
    chest.AddInventoryItems(
        ItemsManager::GetFirstInfo(ItemType::Gold, ItemSubType::None, 0)->CreateData(1, ItemQuality::Common),
        25);
    chest.AddInventoryItem(NewItem(kSword));
    engine::SceneObject& object = Place("GUI/Slots/Inventory");
    object.AttachTo(*Find("TownHud"));
    auto& slot = *object.Find<GUIInventorySlot>();
    slot.Init(chest);
    const auto click_first = [&] {
        slot.SetItem(chest.GetItem(kFirstOfChest), chest.GetNumItems(kFirstOfChest), kFirstOfChest);
        Click("TownHud/Slot");
    };
    click_first();
    EXPECT_EQ(Bags().Gold(), 25u);
    EXPECT_FALSE(GameState::IsPaused());
    click_first();
    EXPECT_TRUE(Windows().itemInfo->IsOpen() && !chest.IsEmpty());
}

TEST_F(LevelChest, AShieldTakenFromTheGroundIsNoLongerLost) {
    const auto shield = NewItem(kBuckler);
    shield->SetLost(true);
    GameGUIBase::ShowItemInfo(shield);
    Settle();
    Windows().itemInfo->Hide(FromLevelToInventory);
    Settle();
    EXPECT_EQ(Bags().GetItem(kBuckler, 0), shield);
    EXPECT_FALSE(shield->IsLost());
    EXPECT_TRUE(GameGUIBase::IsHudShown());
}

}  // namespace
