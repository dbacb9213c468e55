#pragma once

#include "core/engine_types.h"
#include "rules/item_type.h"

class Inventory;

/// What a fighter must hold or wear for an effect to count. `Unknown` asks for nothing.
struct EquipmentCondition {
    WeaponType weapon = WeaponType::Unknown;
    ArmorType armor = ArmorType::Unknown;
    ItemType item = ItemType::Unknown;

    /// From the attributes of an effect's element.
    void Load(const XmlNode& element);

    /// By his main hand, or, when nothing is asked of that, by the armour on his body.
    bool IsMetByHandOrBody(const Inventory* inventory) const;
    /// By what he blocks with, in all three points. Never when he has nothing to block with.
    bool IsMetByGuard(const Inventory* inventory) const;
    /// Whether the other asks for all that this one asks for.
    bool IsMetBy(const EquipmentCondition& other) const;

    bool operator==(const EquipmentCondition&) const = default;
};
