#pragma once

#include <cstdint>
#include <set>

class Hand;

/// Goes to the gate, or to the captain for a mission, and sets out for the hardest level that isn't called
/// very hard. Those that he has yet to win come first, since they open the map. With `seeks_practice` they
/// come last.
void SetOut(Hand& hand, const std::set<std::uint16_t>& won, bool seeks_practice);
