#pragma once

#include <cstdint>
#include <set>

class Hand;

/// Goes to the gate, or to the captain for a mission, and sets out for the hardest level that isn't called
/// very hard. Those that he has yet to win come first, since they open the map. Whoever plays safe prefers an
/// easy one that he has won and that has no boss.
void SetOut(Hand& hand, const std::set<std::uint16_t>& won, bool plays_safe);
