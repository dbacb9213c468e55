#pragma once

#include <cstdint>
#include <vector>

namespace engine {
class Fields;
}

/// What the hero has in a scene that is only there to try fighting out.
struct LentThings {
    void Describe(engine::Fields& fields);

    /// He is a new hero again, and has just these.
    void Lend() const;
    /// Of each kind that he has used up.
    void RefillPotions() const;

    std::vector<std::uint16_t> wears, potions;  // ids of items
    std::uint64_t heroLevel = 1;                // also that of his things
    std::int32_t potionCount = 3;
};
