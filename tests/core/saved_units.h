/*
 * Gives tests the raw bytes of a saved unit, a shortened payload, or a new unit filled by a
 * callable.
 */
#pragma once

#include <cstdint>
#include <vector>

#include "core/save/binary_unit.h"

/// With its children.
inline std::vector<std::uint8_t> BytesOf(const BinaryUnit& unit) {
    DataStream stream;
    unit.Save(stream);
    return stream.GetBytes();
}

/// Keeps only the beginning of its payload.
inline void Cut(BinaryUnit& unit, int length) {
    std::vector<std::uint8_t> bytes = unit.Stream().GetBytes();
    // A length above the current size would append zeros instead of cutting.
    bytes.resize(static_cast<std::size_t>(length));
    unit.Stream() = DataStream(std::move(bytes));
}

template <class Save>
BinaryUnit SavedBy(Save save) {
    BinaryUnit unit;
    save(unit);
    return unit;
}
