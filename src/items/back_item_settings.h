#pragma once

#include <cstdint>
#include <string_view>

#include "core/engine_types.h"

/// How shields of one shape hang on the back.
enum class BackItemType : std::int32_t {
    Unknown,
    SmallShield,
    MediumShield,
    MediumEpicShield,
    BigShield,
    BigEpicShield,
    ZizurezShield,
};

/// Relative to the bone of the back.
struct BackItemSettings {
    Vec3 Position{0, 0, 0};
    Vec3 Rotation{0, 0, 0};  // degrees about each axis
    Vec3 Scale{1, 1, 1};

    void Load(const XmlNode& element);
};

namespace BackItemSettingsManager {

void Reset();
void Load(const XmlNode& root);

/// Null when the data have none for this type, which is logged.
const BackItemSettings* GetBackItemSettings(BackItemType type);

/// In any letter case; `Unknown` for any other text.
BackItemType GetBackItemType(std::string_view text);

}  // namespace BackItemSettingsManager
