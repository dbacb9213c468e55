#pragma once

#include <cstdint>
#include <random>
#include <vector>

#include "support/campaign/belongings.h"

/// Kills the program at random moments, and knows what the hero may have afterwards. In the town that is
/// what he had, but for what he has rearranged in a window of his own that is still open; below, what he had
/// at some moment since the last shrine.
class PowerCuts {
public:
    /// Thrown out of the frame.
    struct Cut {};

    explicit PowerCuts(std::int32_t seed) : dice(static_cast<unsigned>(seed)) {}

    /// After each frame, while cuts are to come.
    void NoteFrame();
    /// So many come from now on, sooner or later.
    void Add(std::int32_t count) { cuts_left += count; }
    /// What he has now against what he may have; empty when all is well.
    std::string Damage() const;

private:
    void remember();

    std::minstd_rand dice;
    std::int32_t cuts_left = 0;
    std::vector<Belongings::List> past;
    std::int32_t shrines = 0;
    bool has_fallen = false;
};
