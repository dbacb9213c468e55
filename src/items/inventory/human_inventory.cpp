#include "items/inventory/human_inventory.h"

#include <algorithm>

#include "core/math/amounts.h"
#include "core/save/saved_values.h"
#include "gui/front/game_gui_base.h"
#include "items/items_manager.h"
#include "rules/game_state.h"
#include "save/save_blocks.h"

namespace {

/// Neither gold and new gold together nor diamonds ever pass the largest number.
void add(std::uint64_t& amount, std::uint64_t count, std::uint64_t other) {
    amount += std::min(count, Amounts::kMost - other - amount);
}

void take_from_both(std::uint64_t& first, std::uint64_t& second, std::uint64_t count) {
    const std::uint64_t from_first = std::min(first, count);
    first -= from_first;
    second -= std::min(second, count - from_first);
}

}  // namespace

HumanInventory::HumanInventory(const InventoryGUISettings& settings) {
    bags.push_back(std::make_unique<ClothesSlots>(*this));
    for (const SlotType type : {SlotType::Weapons, SlotType::Items, SlotType::Gems, SlotType::Potions})
        bags.push_back(std::make_unique<InventoryBag>(*this, type, settings));
}

void HumanInventory::AddGold(std::uint64_t count) {
    if (!GameState::IsDungeon()) return AddPurchaseGold(count);
    add(new_gold, count, gold);
    event_gold_changed.Run(Gold());
}

void HumanInventory::AddDiamonds(std::uint64_t count) {
    if (!GameState::IsDungeon()) return AddPurchaseDiamonds(count);
    add(new_diamonds, count, diamonds);
    event_diamonds_changed.Run(Diamonds());
}

void HumanInventory::AddCurrency(const Price& amount) {
    amount.currency == CurrencyType::Diamond ? AddDiamonds(amount.value) : AddGold(amount.value);
}

void HumanInventory::AddPurchaseGold(std::uint64_t count) {
    add(gold, count, new_gold);
    event_gold_changed.Run(Gold());
}

void HumanInventory::AddPurchaseDiamonds(std::uint64_t count) {
    add(diamonds, count, new_diamonds);
    event_diamonds_changed.Run(Diamonds());
}

void HumanInventory::DecreaseGold(std::uint64_t count) {
    take_from_both(new_gold, gold, count);
    event_gold_changed.Run(Gold());
}

void HumanInventory::DecreaseDiamonds(std::uint64_t count) {
    take_from_both(diamonds, new_diamonds, count);
    event_diamonds_changed.Run(Diamonds());
}

bool HumanInventory::TryBuy(const Price& price) {
    const bool is_diamonds = price.currency == CurrencyType::Diamond;
    if ((is_diamonds ? Diamonds() : Gold()) < price.value) {
        GameGUIBase::ShowMessage("lack_of_resources", false);
        return false;
    }
    is_diamonds ? DecreaseDiamonds(price.value) : DecreaseGold(price.value);
    return true;
}

void HumanInventory::BuyItem(const std::shared_ptr<ItemData>& item) {
    AddInventoryItem(item);
    RunInventoryChangedEvent(item, InventoryStatus::Buy);
}

bool HumanInventory::SellItem(SlotIdentifier slot) {
    const auto item = TakeItem(slot);
    if (!item) return false;
    MoveGemsToBag(*item);
    AddCurrency(item->SellPrice());
    RunInventoryChangedEvent(item, InventoryStatus::Sell);
    PlayerProfile::SaveStoreBuy(true);
    return true;
}

void HumanInventory::AddReward(const Reward& reward) {
    AddGold(reward.Gold);
    AddDiamonds(reward.Diamonds);
    for (const std::uint16_t id : reward.Items)
        if (const ItemInfo* const info = ItemsManager::GetInfo(id))
            AddInventoryItem(info->CreateRandomData());
}

void HumanInventory::AddInventoryItems(const std::shared_ptr<ItemData>& item, std::int32_t count) {
    if (!item || count <= 0) return;
    const ItemType type = item->ItemType();
    if (type != ItemType::Gold && type != ItemType::Diamond) return Inventory::AddInventoryItems(item, count);
    const auto amount = static_cast<std::uint64_t>(count);
    type == ItemType::Gold ? AddGold(amount) : AddDiamonds(amount);
    RunInventoryChangedEvent(item, InventoryStatus::ItemAdded);
}

void HumanInventory::AddClothes(const std::shared_ptr<ItemData>& item) {
    const auto index = item ? clothes().FindEmptyOrFirstClothesSlot(*item) : std::nullopt;
    if (!index) return;
    AddInventoryItem(TakeItem({SlotType::Cloth, *index}));
    clothes().AddItems(*index, item, 1);
}

std::optional<SlotIdentifier> HumanInventory::ToClothSlot(SlotIdentifier from) {
    const auto item = GetItem(from);
    const auto index = item ? clothes().FindEmptyOrFirstClothesSlot(*item) : std::nullopt;
    if (!index) return {};
    const SlotIdentifier to{SlotType::Cloth, *index};
    ReplaceItems(from, to, 1);
    return to;
}

std::vector<std::shared_ptr<ItemData>> HumanInventory::FindClothesOfType(
    ClothesSlotType type, std::optional<ClothesSlotsIndex> ignored) const {
    std::vector<std::shared_ptr<ItemData>> found;
    for (std::int32_t i = 0; i < clothes().Count(); ++i) {
        const auto index = static_cast<ClothesSlotsIndex>(i);
        const auto item = worn(index);
        if (item && item->DressInfo().ClothesType() == type && index != ignored) found.push_back(item);
    }
    return found;
}

std::shared_ptr<DressItemData> HumanInventory::worn(ClothesSlotsIndex index) const {
    return std::dynamic_pointer_cast<DressItemData>(clothes().Slot(static_cast<std::int32_t>(index)).item);
}

std::shared_ptr<ItemData> HumanInventory::LeftHandItem() const {
    return clothes().ShieldPosition() == ShieldPosition::InHand ? worn(ClothesSlotsIndex::Shield) : nullptr;
}

std::shared_ptr<ItemData> HumanInventory::BackItem() const {
    return clothes().ShieldPosition() == ShieldPosition::OnBack ? worn(ClothesSlotsIndex::Shield) : nullptr;
}

std::shared_ptr<HandItemData> HumanInventory::BlockingWeapon() const {
    const auto left = LeftHandItem();
    return std::dynamic_pointer_cast<HandItemData>(left ? left : RightHandItem());
}

std::shared_ptr<ItemData> HumanInventory::TakeRightHandItem() {
    return TakeItem(SlotOf(ClothesSlotsIndex::Weapon));
}

std::shared_ptr<ItemData> HumanInventory::TakeLeftHandItem() {
    return IsShieldInHand() ? TakeItem(SlotOf(ClothesSlotsIndex::Shield)) : nullptr;
}

std::uint64_t HumanInventory::ClothesArmor() const {
    std::uint64_t armor = 0;
    for (std::int32_t i = 0; i < clothes().Count(); ++i)
        if (const auto item = worn(static_cast<ClothesSlotsIndex>(i))) armor += item->Armor();
    return armor;
}

std::uint64_t HumanInventory::HelmetArmor() const {
    const auto hat = worn(ClothesSlotsIndex::Hat);
    return hat ? hat->Armor() : 0;
}

ArmorType HumanInventory::GetArmorType() const {
    const auto body = worn(ClothesSlotsIndex::Body);
    return body ? body->DressInfo().ArmorType() : ::ArmorType::None;
}

bool HumanInventory::AddGem(ClothesSlotsIndex index, const std::shared_ptr<GemData>& gem) {
    const auto item = worn(index);
    if (!gem || !item || !item->InsertGem(gem)) return false;
    event_gem_changed.Run(item, gem, GemInventoryStatus::GemInserted);
    return true;
}

std::shared_ptr<GemData> HumanInventory::GetGem(ClothesSlotsIndex index, std::int32_t number) const {
    const auto item = worn(index);
    return item && number < item->NumGems() ? item->GetGem(number) : nullptr;
}

std::shared_ptr<GemData> HumanInventory::TakeGem(ClothesSlotsIndex index, std::int32_t number) {
    if (!GetGem(index, number)) return nullptr;
    const auto item = worn(index);
    auto gem = item->ExtractGem(number);
    event_gem_changed.Run(item, gem, GemInventoryStatus::GemExtracted);
    return gem;
}

std::vector<CountedItemData> HumanInventory::MoveGemsToBag(ItemData& doomed) {
    std::vector<CountedItemData> gems;
    auto* const dress = dynamic_cast<DressItemData*>(&doomed);
    while (dress && dress->NumGems() > 0) {
        gems.push_back({dress->ExtractGem(0), 1});
        AddInventoryItem(gems.back().Item);
    }
    return gems;
}

void HumanInventory::Clear() {
    Inventory::Clear();
    gold = diamonds = new_gold = new_diamonds = 0;
}

void HumanInventory::ApplyNewItems() {
    Inventory::ApplyNewItems();
    gold = Gold();
    diamonds = Diamonds();
    new_gold = new_diamonds = 0;
    run_currency_events();
}

void HumanInventory::DeleteNewItemsFromItemsList() {
    bag(SlotType::Items)->DeleteNewItems();
}

void HumanInventory::ClearNewCurrency() {
    new_gold = new_diamonds = 0;
    run_currency_events();
}

void HumanInventory::save_bags(BinaryUnit& unit, std::initializer_list<SlotType> types) const {
    for (const SlotType type : types) bag(type)->Save(unit.CreateChildUnit(BinaryUnitType::InventoryList));
}

bool HumanInventory::load_bags(BinaryUnit& unit, std::initializer_list<SlotType> types) {
    if (unit.NumChildren() != std::ssize(types)) return false;
    int number = 0;
    for (const SlotType type : types) {
        BinaryUnit& child = unit.GetChild(number++);
        if (child.Type() != BinaryUnitType::InventoryList) return false;
        bag(type)->Load(child);
    }
    return true;
}

void HumanInventory::SaveInventory(BinaryUnit& unit) const {
    save_bags(unit, {SlotType::Cloth, SlotType::Weapons, SlotType::Gems});
    unit.Stream().WriteUInt64(new_gold);
}

bool HumanInventory::LoadInventory(BinaryUnit& unit) {
    if (!load_bags(unit, {SlotType::Cloth, SlotType::Weapons, SlotType::Gems})) return false;
    unit.Stream().ReadUInt64(new_gold);  // a block that was cut costs no more than that
    return true;
}

void HumanInventory::SaveItemsBag(BinaryUnit& unit) const {
    save_bags(unit, {SlotType::Items, SlotType::Potions});
}

bool HumanInventory::LoadItemsBag(BinaryUnit& unit) {
    return load_bags(unit, {SlotType::Items, SlotType::Potions});
}

bool HumanInventory::list_purse(const auto& save, auto& self) {
    return save(self.gold, self.diamonds, self.new_diamonds);
}

void HumanInventory::SaveGoldAndDiamonds(BinaryUnit& unit) const {
    list_purse(SaveWriter(unit.Stream()), *this);
}

bool HumanInventory::LoadGoldAndDiamonds(BinaryUnit& unit) {
    if (!list_purse(SaveReader(unit.Stream()), *this)) return false;
    new_gold = std::min(new_gold, Amounts::kMost - gold);
    new_diamonds = std::min(new_diamonds, Amounts::kMost - diamonds);
    run_currency_events();
    return true;
}

void HumanInventory::run_currency_events() {
    event_gold_changed.Run(Gold());
    event_diamonds_changed.Run(Diamonds());
}
