#pragma once

#include <cstdint>
#include <span>
#include <string_view>
#include <variant>
#include <vector>

#include "core/engine_types.h"
#include "core/texts/ranges.h"

/// The names that the document "GameVariables" may use, and what each of them sets.
namespace GameVariables {

struct ValueElement {
    std::string_view name;
    std::variant<std::uint64_t*, std::int32_t*, std::uint16_t*, std::uint8_t*, float*, double*, RangeInt*,
                 RangeUlong*, RangeFloat*, Color*>
        value;
    enum { BecomesZero, Keeps } unreadable_number = BecomesZero;  // unreadable ranges always keep their value

    /// False when the text can't be read.
    bool Read(const XmlNode& element) const;
};

struct GroupElement {
    std::string_view name;
    std::vector<ValueElement> values;
};

std::span<const GroupElement> DocumentGroups();

}  // namespace GameVariables
