#pragma once

#include "core/engine_types.h"
#include "rules/effect_type.h"

/// How much one unit of each effect counts, so that effects of all kinds can be compared.
namespace EffectsPowerCoeffsManager {

void Reset();
/// Every effect counts 1.
void Init();
void Load(const XmlNode& root);
bool IsLoaded();

/// 1 for an effect that changes no parameter.
float GetCoeff(EffectType type);

}  // namespace EffectsPowerCoeffsManager
