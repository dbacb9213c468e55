#pragma once

#include <cstdint>
#include <string_view>

#include "core/engine_types.h"

/// The tables that turn a weapon's class into numbers: a "Low" speed into four animation speeds. The classes
/// number the rows.
namespace ItemParametersManager {

enum class ItemParameterType : std::int32_t { WeaponSpeed, StaminaWaste, WeaponRange };

void Reset();
void Load(const XmlNode& root);
bool IsLoaded();

/// 0 when there is no such table, which is logged. Throws an AssetLoadException when it has no such row or
/// key.
float GetFloatValue(ItemParameterType type, std::int32_t row, std::string_view key);
/// No table holds whole numbers yet.
std::int32_t GetIntValue(ItemParameterType type, std::int32_t row, std::string_view key);

// Of the fastest class; 1 before the load.
float MaxBaseSpeed();
float MaxTiredSpeed();
float MaxPowerBaseSpeed();
float MaxPowerTiredSpeed();
// Of the class that tires least.
float MinStaminaWasteFirst();
float MinStaminaWastePower();

}  // namespace ItemParametersManager
