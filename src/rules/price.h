#pragma once

#include <cstdint>
#include <string_view>

#include "core/engine_types.h"

enum class CurrencyType : std::int32_t { Gold, Diamond };

/// What something costs or earns.
struct Price {
    std::uint64_t value = 0;
    CurrencyType currency = CurrencyType::Gold;

    /// From the first element "Price" in or below this one; what is missing keeps its value.
    void Load(const XmlNode& element);

    /// Gold for anything but "diamond", in any letter case.
    static CurrencyType GetCurrencyType(std::string_view text);

    bool operator==(const Price&) const = default;
};
