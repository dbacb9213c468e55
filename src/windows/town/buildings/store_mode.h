#pragma once

#include <cstdint>

/// Whether a store's list shows its goods or the hero's own.
enum class StoreMode : std::int32_t { Buy, Sell };
