#pragma once

/// The cards that the player draws at shrines; they help him until the run ends. Placeholder: there are none.
namespace ShrineCardsManager {

inline void ClearEffects() {}

}  // namespace ShrineCardsManager
