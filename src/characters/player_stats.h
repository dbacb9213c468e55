#pragma once

#include <array>
#include <cstdint>

#include "characters/character_stats.h"
#include "core/save/binary_unit.h"
#include "events/event.h"

class HumanInventory;

/// The hero's level, his experience and what he made of it. It outlives his figure in the scene.
/// Placeholder: the numbers for the fight that follow from all this are missing.
class PlayerStats : public CharacterStats {
public:
    explicit PlayerStats(HumanInventory&) {}

    std::uint64_t Level() const override { return level; }
    std::uint64_t CurrentExperience() const { return current_experience; }
    std::uint64_t StatPoints() const { return stat_points; }
    std::uint64_t SkillPoints() const { return skill_points; }
    /// With the points that the player has spent on it.
    std::uint64_t GetStatBase(PlayerStatType stat) const override;
    std::uint64_t GetStat(PlayerStatType stat) const override { return GetStatBase(stat); }

    // Placeholder: all parameters are 0.
    CharacterParameterValueType GetParameterValueType(CharacterParameterType) const override {
        return CharacterParameterValueType::Float;
    }
    std::uint64_t GetTotalUlongParameterValue(CharacterParameterType) const { return 0; }
    std::uint64_t GetUlongParameterBase(CharacterParameterType) const override { return 0; }
    float GetFloatParameterBase(CharacterParameterType) const override { return 0; }
    float GetFloatParameterValue(CharacterParameterType) const override { return 0; }
    void IncParameter(CharacterParameterType, std::uint64_t) override {}
    void IncParameter(CharacterParameterType, float) override {}
    void DecParameter(CharacterParameterType, std::uint64_t) override {}
    void DecParameter(CharacterParameterType, float) override {}

    /// Raises as many levels as it is enough for.
    void AddExperience(std::uint64_t delta);
    /// Of a new game.
    void SetStartValues();

    void SaveStats(BinaryUnit& unit) const;
    bool LoadStats(BinaryUnit& unit);

    // With the new value.
    GameEvent::Event<std::uint64_t>& EventLevelChanged() { return event_level_changed; }
    GameEvent::Event<std::uint64_t>& EventStatPointsChanged() { return event_stat_points_changed; }
    GameEvent::Event<std::uint64_t>& EventSkillPointsChanged() { return event_skill_points_changed; }

private:
    struct Stat {
        std::uint64_t init_value = 0;
        std::uint64_t player_value = 0;
    };

    void level_up();
    void run_events();

    std::array<Stat, 4> stats;  // by PlayerStatType
    std::uint64_t level = 1;
    std::uint64_t current_experience = 0;  // since the last level
    std::uint64_t stat_points = 0, skill_points = 0;
    std::uint64_t stats_reset_count = 0;
    GameEvent::EventInvoker<std::uint64_t> event_level_changed, event_stat_points_changed,
        event_skill_points_changed;
};
