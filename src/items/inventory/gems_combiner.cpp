#include "items/inventory/gems_combiner.h"

#include "rules/balance/game_variables.h"

namespace GemsCombiner {
namespace {

std::shared_ptr<ItemData> chosen_gem(const HumanInventory& inventory, SlotIdentifier slot) {
    if (slot.Type == SlotType::Cloth) return inventory.GetGem(ClothesSlotsIndex::Neck, 0);
    auto item = inventory.GetItem(slot);
    return item && item->ItemType() == ItemType::Gem ? item : nullptr;
}

}  // namespace

std::int32_t FindCombinationCount(const HumanInventory& inventory, SlotIdentifier slot) {
    const auto gem = chosen_gem(inventory, slot);
    if (!gem) return 0;
    const auto neck_gem = inventory.GetGem(ClothesSlotsIndex::Neck, 0);
    const bool is_neck_equal =
        neck_gem && &neck_gem->Info() == &gem->Info() && neck_gem->Level() == gem->Level();
    return (is_neck_equal ? 1 : 0) +
           inventory.GetNumItems(SlotType::Gems, {.Id = gem->Info().Id()}, gem->Level());
}

std::shared_ptr<ItemData> TryCombine(HumanInventory& inventory, SlotIdentifier slot) {
    const std::int32_t count = GameVariables::Item.GemCombineCount;
    const auto gem = chosen_gem(inventory, slot);
    if (!gem || FindCombinationCount(inventory, slot) < count) return nullptr;

    const bool is_neck_gem = slot.Type == SlotType::Cloth;
    if (is_neck_gem)
        inventory.TakeGem(ClothesSlotsIndex::Neck, 0);
    else
        inventory.TakeItem(slot);
    const std::int32_t num_taken =
        inventory.TakeItems(SlotType::Gems, {.Id = gem->Info().Id()}, gem->Level(), count - 1);
    if (!is_neck_gem && num_taken < count - 1) inventory.TakeGem(ClothesSlotsIndex::Neck, 0);

    auto better = gem->Info().CreateData(gem->Level() + 1, gem->ItemQuality());
    if (!is_neck_gem ||
        !inventory.AddGem(ClothesSlotsIndex::Neck, std::dynamic_pointer_cast<GemData>(better)))
        inventory.AddInventoryItem(better);
    return better;
}

}  // namespace GemsCombiner
