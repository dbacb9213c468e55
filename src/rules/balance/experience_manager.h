#pragma once

#include <cstdint>

#include "core/engine_types.h"

/// How much experience the player needs to leave a level behind.
namespace ExperienceManager {

void Reset();
void Load(const XmlNode& root);

/// From the table, or by the formula for a level that it leaves out.
std::uint64_t GetExp(std::uint64_t level);

}  // namespace ExperienceManager
