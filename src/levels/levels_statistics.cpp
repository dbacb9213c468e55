/*
 * Counts events for the current run and for each level over all runs, and reads and writes both
 * sets. The functions that record something go through add_to_run, count_for_level or both. Run
 * figures are dropped while no run has begun, and level counters while CurrentLevel has no info.
 * OnNewLevel starts the run's figures afresh, and OnLevelEnd closes them with the level's state.
 */
#include "levels/levels_statistics.h"

#include <algorithm>
#include <limits>
#include <optional>

#include "core/math/ordered_map.h"
#include "core/save/binary_unit.h"
#include "core/save/saved_values.h"
#include "engine/scene/clock.h"
#include "levels/level.h"
#include "levels/map/current_level.h"
#include "levels/map/level_info.h"
#include "save/save_blocks.h"

namespace LevelsStatistics {
namespace {

struct CurrentLevelStats {
    std::uint64_t LevelExperience = 0;
    std::int32_t Killed = 0;
    std::uint64_t DamageDealed = 0, DamageRecieved = 0, DamageBlocked = 0, Healed = 0;
    std::int32_t PotionsUsed = 0;
    float LevelTime = 0;
    std::int32_t ShrineActivated = 0, Resurrections = 0, SecretsFound = 0;
    Level::LevelState LevelState = Level::LevelState::InProgress;
};
using Run = CurrentLevelStats;
using Counters = GlobalLevelStatistics;

struct State {
    std::optional<Run> current_level_stats;
    OrderedMap<std::uint16_t, Counters> levels_stats;
};
State state;

// Serves both SaveWriter and SaveReader, so one list fixes the order for both directions. Moving,
// adding or removing a value changes the save format.
bool list_values(const auto& save, Run& r) {
    return save(r.LevelExperience, r.Killed, r.DamageDealed, r.DamageRecieved, r.DamageBlocked, r.Healed,
                r.PotionsUsed, r.LevelTime, r.ShrineActivated, r.Resurrections, r.SecretsFound, r.LevelState);
}

// The id is a template parameter because the writer passes the map's key and the reader a variable
// to be filled.
bool list_values(const auto& save, auto& level_id, Counters& c) {
    return save(level_id, c.Starts, c.Completes, c.Loses, c.LeavesFromStartDoor, c.LeavesFromMenu,
                c.Continues, c.Death, c.Ressurections, c.Retries, c.ShrineActivations, c.LoseStreak);
}

/// Figures stop at their limit.
template <class T>
void add(T& figure, T amount) {
    // Compares against the limit minus the amount, since adding first could overflow. An int32
    // figure at 2147483647 plus 1 is above 2147483646, so it stays at the limit. The amount must
    // not be negative, or the subtraction itself would overflow.
    figure =
        figure > std::numeric_limits<T>::max() - amount ? std::numeric_limits<T>::max() : figure + amount;
}

template <class T>
void add_to_run(T Run::*figure, T amount = 1) {
    if (state.current_level_stats) add(*state.current_level_stats.*figure, amount);
}

void count_for_level(std::int32_t Counters::*counter) {
    if (Counters* const counters = GetLevelStatistics()) add(counters->*counter, 1);
}

// Before the first run this gives a zeroed one, so the getters below return 0 instead of needing a
// check.
Run run() {
    return state.current_level_stats.value_or(Run{});
}

}  // namespace

void Reset() {
    state = {};
}

void GlobalLevelStatistics::IncrementLoseStreak() {
    add(LoseStreak, 1);
}

GlobalLevelStatistics* GetLevelStatistics() {
    const LevelInfo* const info = CurrentLevel::Info();
    // Asking is enough to create a zeroed entry for the level, which Save then writes too.
    return info ? &state.levels_stats[info->Id()] : nullptr;
}

std::int32_t TotalCompletes() {
    std::int32_t total = 0;
    // A negative count, which a loaded file could hold, is taken as 0; it would lower the total
    // and break the rule of add.
    for (const auto& [id, counters] : state.levels_stats) add(total, std::max(counters.Completes, 0));
    return total;
}

// Replaces the figures of the run before, which have stayed readable until now.
void OnNewLevel() {
    state.current_level_stats.emplace();
}
void Update() {
    add_to_run(&Run::LevelTime, engine::Clock::Delta());
}
void AddExperience(std::uint64_t experience) {
    add_to_run(&Run::LevelExperience, experience);
}
void AddKill() {
    add_to_run(&Run::Killed);
}
void AddDamageDealed(std::uint64_t damage) {
    add_to_run(&Run::DamageDealed, damage);
}
void AddDamageRecieved(std::uint64_t damage) {
    add_to_run(&Run::DamageRecieved, damage);
}
void AddDamageBlocked(std::uint64_t damage) {
    add_to_run(&Run::DamageBlocked, damage);
}
void AddHealed(std::uint64_t health) {
    add_to_run(&Run::Healed, health);
}
void AddPotionUse() {
    add_to_run(&Run::PotionsUsed);
}
void AddSecretFound() {
    add_to_run(&Run::SecretsFound);
}

void OnNewLevelStart() {
    count_for_level(&Counters::Starts);
}
void OnLevelContinue() {
    count_for_level(&Counters::Continues);
    // Saved after counting, so that the file includes this continue.
    PlayerProfile::SaveLevelsStatistics(true);
}
void OnLeaveFromStartDoor() {
    count_for_level(&Counters::LeavesFromStartDoor);
}
void OnLeaveFromMenu() {
    count_for_level(&Counters::LeavesFromMenu);
}
void OnRetry() {
    count_for_level(&Counters::Retries);
}
void OnPlayerDie() {
    count_for_level(&Counters::Death);
}

void OnRessurect() {
    add_to_run(&Run::Resurrections);
    count_for_level(&Counters::Ressurections);
}

void AddShrineActivation() {
    add_to_run(&Run::ShrineActivated);
    count_for_level(&Counters::ShrineActivations);
}

// The level must have its final state before this call. A loss adds to Loses but leaves the lose
// streak alone; a victory clears the streak and adds to Completes. In any other state only the
// run's copy of the state changes.
void OnLevelEnd() {
    const Level* const level = Level::Instance();
    if (!level) return;
    if (level->State() == Level::LevelState::Lose) count_for_level(&Counters::Loses);
    if (Counters* const counters = GetLevelStatistics();
        counters && level->State() == Level::LevelState::Win) {
        counters->ResetLoseStreak();
        add(counters->Completes, 1);
    }
    if (state.current_level_stats) state.current_level_stats->LevelState = level->State();
}

std::uint64_t Experience() {
    return run().LevelExperience;
}
std::int32_t Killed() {
    return run().Killed;
}
std::uint64_t DamageDealed() {
    return run().DamageDealed;
}
std::uint64_t DamageRecieved() {
    return run().DamageRecieved;
}
std::uint64_t DamageBlocked() {
    return run().DamageBlocked;
}
std::uint64_t Healed() {
    return run().Healed;
}
std::int32_t PotionsUsed() {
    return run().PotionsUsed;
}
std::int32_t Resurrections() {
    return run().Resurrections;
}
float LevelTime() {
    return run().LevelTime;
}
std::int32_t ShrineActivations() {
    return run().ShrineActivated;
}
std::int32_t SecretsFound() {
    return run().SecretsFound;
}

// The run goes into the unit's own stream and each level into a child unit. Without a run the own
// stream gets nothing.
void Save(BinaryUnit& unit) {
    if (state.current_level_stats) list_values(SaveWriter(unit.Stream()), *state.current_level_stats);
    for (auto& [id, counters] : state.levels_stats)
        list_values(SaveWriter(unit.CreateChildUnit(BinaryUnitType::LevelStats).Stream()), id, counters);
}

bool Load(BinaryUnit& unit) {
    Reset();
    unit.Stream().Seek(0);
    // A failed read is no error here: it means that no run was saved, and the run stays empty
    // after Reset. The values go into a local first, so a partly read run is never kept.
    if (Run saved; list_values(SaveReader(unit.Stream()), saved)) state.current_level_stats = saved;
    for (int i = 0; i < unit.NumChildren(); ++i) {
        DataStream& stream = unit.GetChild(i).Stream();
        stream.Seek(0);
        std::uint16_t id;
        Counters counters;
        // The entry is stored only after a complete read, so a level that is cut short leaves
        // nothing behind.
        if (!list_values(SaveReader(stream), id, counters)) return false;
        state.levels_stats[id] = counters;
    }
    return true;
}

}  // namespace LevelsStatistics
