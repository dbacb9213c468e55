#pragma once

#include <string>
#include <string_view>

#include "characters/effects/equipment_condition.h"
#include "rules/character_parameter_type.h"

/// Each skill has a line of its own for what it does. It is known by the parameter that the skill changes and
/// by the conditions under which it does.
namespace SkillLines {

/// Behind a line's key it names the line about the next level.
inline constexpr std::string_view kNextLevel = "_short";

// Empty when no skill has such an effect.
std::string OfParameter(CharacterParameterType parameter, const EquipmentCondition& condition, float value,
                        std::string_view key_end = {});
std::string OfBlocking(CharacterParameterType parameter, const EquipmentCondition& condition, float value,
                       std::string_view key_end = {});

}  // namespace SkillLines
