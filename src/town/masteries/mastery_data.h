#pragma once

#include <cstdint>

/// How far the hero has trained one mastery, which decides what its skills can become.
/// Placeholder: nothing can be trained, and it keeps no skills.
class MasteryData {
public:
    std::int32_t Level() const { return level; }
    void SetLevel(std::int32_t new_level) { level = new_level; }
    /// Those spent on its skills.
    std::uint64_t SkillPoints() const { return 0; }
    void ResetSkillPoints() {}

private:
    std::int32_t level = 0;
};
