#pragma once

#include <cstdint>
#include <string_view>

#include "core/texts/words.h"

/// Effects of one group share an icon in the row of buffs.
enum class GUIBuffType : std::int32_t {
    Unknown,  // no icon
    Antidot,
    Arachnophobia,
    Necrophobia,
    Bleeding,
    Fracture,
    DarkFearing,
    Dodge,
    Strength,
    Poisoning,
    StoneSkin,
    Mastery,
    Stamina,
    Overweight,
    Accuracy,
    Count,
};

/// `Unknown` for any text that is no group's word.
inline GUIBuffType GetGUIBuffType(std::string_view text) {
    const auto type = Words::Parse<GUIBuffType>(text).value_or(GUIBuffType::Unknown);
    return type == GUIBuffType::Count ? GUIBuffType::Unknown : type;
}
