#pragma once

#include <cstdint>

enum class CurrencyType : std::int32_t { Gold, Diamond };

/// What something costs or earns.
struct Price {
    std::uint64_t value = 0;
    CurrencyType currency = CurrencyType::Gold;
};
