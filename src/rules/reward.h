#pragma once

#include <cstdint>
#include <vector>

/// What a level, a quest or an event pays.
struct Reward {
    std::uint64_t Gold = 0, Diamonds = 0, Exp = 0;
    std::vector<std::uint16_t> Items{};
};
