#pragma once

#include <cstdint>
#include <string_view>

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

/// One icon in the row of buffs. Placeholder: there is no row.
class GUIBuff {
public:
    /// `Unknown` for any text that is no group's word.
    static GUIBuffType GetGUIBuffType(std::string_view text);
};
