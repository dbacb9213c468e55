#pragma once

#include "core/engine_types.h"
#include "rules/balance/assist_parameters.h"

/// How much a struggling player is helped in his first runs, from the document "AdaptiveAssistParameters".
namespace AdaptiveAssistManager {

void Reset();
/// Replaces what is there. Throws an AssetLoadException.
void Load(const XmlNode& root);

/// No help at all for a difficulty that the data don't have.
const AssistParameters& GetParameters(LevelDifficulty difficulty);
/// Never in the intro and in the arena, and no longer after his first victories.
bool IsAssistAllowed();

}  // namespace AdaptiveAssistManager
