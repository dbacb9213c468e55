#pragma once

#include <cstdint>
#include <vector>

#include "core/save/binary_unit.h"
#include "events/event.h"
#include "levels/aids/shrine_card.h"

/// The cards that the player draws at shrines. Each choice raises one by a level, and they help him until the
/// run ends.
namespace ShrineCardsManager {

inline constexpr std::int32_t kMaxCardLevel = 3;

void Reset();
/// The document "ShrineCards". Throws an AssetLoadException.
void Load(const XmlNode& root);

/// Null when the data don't have it.
const ShrineCard* GetCard(ShrineCardType type);
std::int32_t GetCardLevel(ShrineCardType type);

/// Different ones that can still rise. When there are too few, that is logged and all of them come.
std::vector<const ShrineCard*> GetRandomCards(std::int32_t count);
void IncreaseCardLevel(ShrineCardType type);
GameEvent::Event<>& EventCardRaised();
/// All are at level 0 again.
void ClearEffects();

void Save(BinaryUnit& unit);
/// Changes nothing when the unit holds too little.
bool Load(BinaryUnit& unit);

}  // namespace ShrineCardsManager
