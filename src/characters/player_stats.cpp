#include "characters/player_stats.h"

#include "gui/front/game_gui_base.h"
#include "rules/balance/experience_manager.h"
#include "rules/balance/game_variables.h"
#include "services/metrics.h"

std::uint64_t PlayerStats::GetStatBase(PlayerStatType stat) const {
    const Stat& wanted = stats[static_cast<std::size_t>(stat)];
    return wanted.init_value + wanted.player_value;
}

void PlayerStats::AddExperience(std::uint64_t delta) {
    current_experience += delta;
    std::uint64_t need = ExperienceManager::GetExp(level);
    while (need > 0 && current_experience >= need) {
        current_experience -= need;
        level_up();
        need = ExperienceManager::GetExp(level);
    }
    GameGUIBase::UpdateExpValue();
}

void PlayerStats::level_up() {
    ++level;
    stat_points += GameVariables::Stats.StatPointsOnLevel;
    skill_points += GameVariables::Stats.SkillPointsOnLevel;
    run_events();
    GameGUIBase::UpdatePlayerHP();
    Metrics::SendEvent(Metrics::MetricEvent::PlayerLevelUp);
}

void PlayerStats::SetStartValues() {
    stats.fill({GameVariables::Stats.StartStats, 0});
    level = 1;
    stat_points = GameVariables::Stats.StatPointsOnLevel;
    skill_points = GameVariables::Stats.SkillPointsOnLevel;
    current_experience = 0;
    run_events();
    GameGUIBase::UpdatePlayerHP();
}

void PlayerStats::SaveStats(BinaryUnit& unit) const {
    DataStream& stream = unit.Stream();
    for (const Stat& stat : stats) {
        stream.WriteUInt64(stat.init_value);
        stream.WriteUInt64(stat.player_value);
    }
    for (const std::uint64_t value :
         {level, stat_points, skill_points, current_experience, stats_reset_count})
        stream.WriteUInt64(value);
}

bool PlayerStats::LoadStats(BinaryUnit& unit) {
    DataStream& stream = unit.Stream();
    for (Stat& stat : stats)
        if (!stream.ReadUInt64(stat.init_value) || !stream.ReadUInt64(stat.player_value)) return false;
    for (std::uint64_t* value : {&level, &stat_points, &skill_points, &current_experience})
        if (!stream.ReadUInt64(*value)) return false;
    run_events();
    GameGUIBase::UpdatePlayerHP();
    return stream.ReadUInt64(stats_reset_count);
}

void PlayerStats::run_events() {
    event_level_changed.Run(level);
    event_stat_points_changed.Run(stat_points);
    event_skill_points_changed.Run(skill_points);
}
