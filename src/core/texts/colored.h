#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "core/engine_types.h"
#include "engine/base/numbers.h"

/// The text between the tags that give it a colour of its own. The channels are cut, never rounded.
inline std::string Colored(const Color& color, std::string_view text) {
    std::string code;
    for (const float channel : {color.r, color.g, color.b, color.a}) {
        constexpr char digits[] = "0123456789ABCDEF";
        const auto value = engine::ToInteger<std::uint8_t>(channel * 255).value_or(0);
        code += digits[value >> 4];
        code += digits[value & 15];
    }
    return "<color=#" + code + ">" + std::string(text) + "</color>";
}
