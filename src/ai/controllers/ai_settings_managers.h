#pragma once

#include <string_view>

#include "core/engine_types.h"
#include "rules/ai_settings.h"

/// The curves by which the enemies grow with their level.
namespace AILevelSettingsManager {

void Reset();
/// Replaces all that was loaded before.
void Load(const XmlNode& root);

/// Null when none has this name; the miss is logged.
const AILevelSettings* GetLevelSettings(std::string_view name);

}  // namespace AILevelSettingsManager

/// How far the kinds of enemy are heard.
namespace AISignalsSettingsManager {

void Reset();
/// Replaces all that was loaded before.
void Load(const XmlNode& root);

/// The default ones when none has this name; the miss is logged.
const CharacterSignalSettings& GetSignalSettings(std::string_view name);

}  // namespace AISignalsSettingsManager
