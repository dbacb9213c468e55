#include "windows/items/item_choices.h"

namespace {

ItemChoice get_rid_of_it(const ItemSituation& situation) {
    if (!situation.is_in_town) return {ItemWord::Delete, WindowAction::DeleteItem};
    if (situation.is_town_chest_locked) return {};
    return {ItemWord::ToChest, WindowAction::InventoryToTownChest};
}

}  // namespace

ItemChoices GetItemChoices(const ItemSituation& situation) {
    const bool is_clothes = situation.type == ItemType::Clothes;
    const ItemWord put_on = is_clothes ? ItemWord::Dress : ItemWord::Take;
    const ItemChoice take_off{is_clothes ? ItemWord::Undress : ItemWord::ToInventory,
                              WindowAction::YesClicked};

    switch (situation.state) {
        case ItemState::World:
        case ItemState::Chest: {
            const ItemChoice dress{put_on, WindowAction::Dress};
            if (situation.is_inventory_locked) return {dress, {}};
            return {situation.is_marked ? dress : ItemChoice{},
                    {ItemWord::ToInventory, WindowAction::FromLevelToInventory}};
        }
        case ItemState::Inventory:
            return {{put_on, WindowAction::YesClicked}, get_rid_of_it(situation)};
        case ItemState::Dressed:
            if (situation.type == ItemType::Shield)
                return {take_off, {ItemWord::ToBack, WindowAction::ShieldToBack}};
            return {take_off, get_rid_of_it(situation)};
        case ItemState::OnBack:
            return {take_off, {ItemWord::Take, WindowAction::ShieldFromBack}};
        case ItemState::TownChest:
            return {{}, {ItemWord::ToInventory, WindowAction::FromTownChestToInventory}};
        default:
            return {{}, {ItemWord::Close, WindowAction::Closed}};
    }
}
