#pragma once

#include <vector>

#include "items/item_data.h"

/// What the warriors' guild pays for each day: gold that grows with the hero's level and his days of service,
/// and a few things. What is due is settled once, when the program starts.
namespace SalaryManager {

void Reset();
/// The document "GuildSalary". Throws an AssetLoadException.
void Load(const XmlNode& root);

/// When he joins the guild. The first pay comes on a later day.
void SetSalaryEnabled();
bool NeedGetSalary();
/// Gives him all that is due, saves, and appends it to the list: the gold first, then one line for each kind.
void GetSalary(std::vector<CountedItemData>& salary);

void SaveData(BinaryUnit& unit);
bool LoadData(BinaryUnit& unit);
/// For a new game, and for a save that says nothing of it.
void SetDefaultData();

}  // namespace SalaryManager
