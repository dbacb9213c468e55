#pragma once

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "core/save/binary_unit.h"
#include "events/event.h"
#include "items/item_data.h"
#include "items/item_query.h"

/// The two chests that give random goods for keys or for diamonds, and every so often an epic item.
namespace MagicChest {

enum class Mode : std::int32_t { Magic, Christmas };

void Reset();
// The documents "MagicChest" and "ChristmasChest". They throw an AssetLoadException.
void LoadMagicChest(const XmlNode& root);
void LoadChristmasChest(const XmlNode& root);

/// The player gets the goods and the game is saved; they are appended to `items`. He has paid before.
void OpenChest(Mode mode, std::int32_t open_count, std::vector<CountedItemData>& items);

// Any count but that of the first button costs what the second one does.
std::int32_t GetDiamondsOpenPrice(Mode mode, std::int32_t open_count);
std::int32_t GetKeysOpenPrice(Mode mode, std::int32_t open_count);
/// The keys that fit.
ItemQuery GetKeysQuery(Mode mode);
// Those that the hero carries.
std::int32_t KeysOwned(Mode mode);
void TakeKeys(Mode mode, std::int32_t count);
/// The epic one included.
std::int32_t GetOpensBeforeEpic(Mode mode);

// What may be inside, the likeliest first.
std::int32_t GetNumChestItems(Mode mode);
std::pair<std::string, float> GetChestItemTitleChance(Mode mode, std::int32_t index);

// With the number of opens.
GameEvent::Event<std::int32_t>& EventMagicChestOpened();
GameEvent::Event<std::int32_t>& EventChristmasChestOpened();

void Save(BinaryUnit& unit);
/// False when the unit holds too little; what was read till then stays.
bool Load(BinaryUnit& unit);
/// For a new game.
void ClearData();

}  // namespace MagicChest
