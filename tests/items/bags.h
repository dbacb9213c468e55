#pragma once

#include <string>

#include "engine/base/enum_words.h"
#include "items/catalog.h"
#include "items/inventory/human_inventory.h"

/// Items for whatever bags do with them: 1 sword, 2 shield, 3 hat, 4 ring, 5 amulet with a place for a gem,
/// 6 key for one dungeon, 7 resource, 8 gem, 9 gold, 11 and 12 healing potions, 13 and 14 other potions.
inline void LoadBagItems() {
    LoadItems(
        "<Info id='1' type='Weapon' weaponType='Sword' address='A'><Weight>2</Weight><Price value='30'/>"
        "<WeaponInfo/></Info>"
        "<Info id='2' type='Shield' address='A'><HandItemParameters level='#ul:1-100'><Armor>3</Armor>"
        "</HandItemParameters></Info>"
        "<Info id='3' type='Clothes' address='A'><ClothesInfo type='Hat'><ClothesParameters "
        "level='#ul:1-100'><Armor>4</Armor></ClothesParameters></ClothesInfo></Info>"
        "<Info id='4' type='Clothes' subType='Ring'><ClothesInfo type='Ring'/></Info>"
        "<Info id='5' type='Clothes' subType='Neck'><NumGemSlots>1</NumGemSlots><ClothesInfo type='Neck'/>"
        "</Info>"
        "<Info id='6' type='Key' keyType='Key1'><OneLevel>true</OneLevel><Stack>9</Stack></Info>"
        "<Info id='7' type='Resource'><Stack>10</Stack></Info>"
        "<Info id='8' type='Gem'><Effects><E type='Health'/></Effects></Info>"
        "<Info id='9' type='Gold'><Stack>Inf</Stack></Info>"
        "<Info id='11' type='Potion' subType='HealPotion'><Stack>5</Stack></Info>"
        "<Info id='12' type='Potion' subType='HealPotion'><Stack>5</Stack></Info>"
        "<Info id='13' type='Potion' subType='StaminaPotion'><Stack>5</Stack></Info>"
        "<Info id='14' type='Potion' subType='DodgePotion'><Stack>5</Stack></Info>");
}

inline std::shared_ptr<ItemData> NewItem(std::uint16_t id, std::uint64_t level = 1) {
    return ItemsManager::GetInfo(id)->CreateData(level, ItemQuality::Common);
}

/// The stacks of a bag, such as "1 7x3 _ 1". Empty slots at its end are left out.
inline std::string Stacks(const Inventory& inventory, SlotType type) {
    std::string text, gap;
    for (std::int32_t i = 0; i < inventory.GetNumSlots(type); ++i) {
        const auto item = inventory.GetItem({type, i});
        if (!item) {
            gap += "_ ";
            continue;
        }
        text += gap + std::to_string(item->Info().Id());
        if (const auto count = inventory.GetNumItems({type, i}); count != 1)
            text += "x" + std::to_string(count);
        text += " ";
        gap.clear();
    }
    return text.substr(0, text.empty() ? 0 : text.size() - 1);
}

/// What an inventory tells from now on: "ItemAdded 1, SlotsNumChanged".
class Told {
public:
    explicit Told(Inventory& inventory) {
        inventory.EventInventoryChanged().Connect(
            connections, [this](const std::shared_ptr<ItemData>& item, InventoryStatus status) {
                if (!text.empty()) text += ", ";
                text += engine::EnumText(status);
                if (item) text += " " + std::to_string(item->Info().Id());
            });
    }

    /// Since the last call.
    std::string Take() { return std::exchange(text, {}); }

private:
    std::string text;
    GameEvent::EventConnections connections;
};
