#pragma once

/// The four potions at hand in a fight. Placeholder: there are no potions to put there.
namespace PotionSlotManager {

inline void Init() {}

}  // namespace PotionSlotManager
