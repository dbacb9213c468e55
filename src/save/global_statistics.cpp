/*
 * Counts plays, days, deaths, levels and play time for the save game. The level and death counters
 * change as things happen, while plays, days and play time are brought up to date only in `Save`.
 * Until then the running time is the distance between the clock and the start of the period.
 * `Reset` has to come before the first `Save`, as it sets that start.
 */
#include "save/global_statistics.h"

#include <algorithm>
#include <limits>

#include "core/save/packed_date.h"
#include "core/save/saved_values.h"
#include "engine/scene/clock.h"

namespace GlobalStatistics {
namespace {

/// In the order of the save game.
struct Figures {
    std::int64_t first_play = 0;  // dates as in the save game
    std::int64_t last_play_day = 0;
    std::int32_t plays_count = 0;
    std::int32_t play_days_count = 0;
    std::uint64_t play_time_seconds = 0;
    std::int32_t death_count = 0;
    std::int32_t levels_completed = 0;
    std::int32_t levels_started = 0;
    std::int32_t levels_left = 0;
    std::uint16_t last_level_id = 0;
};

struct State {
    Figures figures;
    int additional_plays_count = 1;      // not yet in the figures
    std::int64_t period_start_time = 0;  // of the play time that is not yet in the figures
    std::uint64_t least_play_time = 0;   // or the save that the player goes on from would count as the later
    bool is_inited = false;
};
State state;

// Writing, loading and peeking at a save all use this one list, so its order is the format.
bool list_values(const auto& save, Figures& f) {
    return save(f.first_play, f.last_play_day, f.plays_count, f.play_days_count, f.play_time_seconds,
                f.death_count, f.levels_completed, f.levels_started, f.levels_left, f.last_level_id);
}

/// Stops at the largest number.
void count(std::int32_t& counter, std::int32_t amount = 1) {
    // Lowers the counter before adding, so the sum can't overflow: at the maximum, min(max, max -
    // 1) + 1 is the maximum again.
    counter = std::min(counter, std::numeric_limits<std::int32_t>::max() - amount) + amount;
}

std::int64_t day(std::int64_t packed_date) {
    return UnpackDate(packed_date) / kTicksPerDay;
}

/// Since the period began; negative when the clock was set back.
std::int64_t whole_seconds_passed() {
    return (engine::Clock::UtcNow() - state.period_start_time) / kTicksPerSecond;
}

std::uint64_t play_time_with(std::int64_t added) {
    const std::uint64_t played = state.figures.play_time_seconds;
    if (added >= 0) return played + static_cast<std::uint64_t>(added);
    // With 100 seconds played, -30 added and a least time of 101, the result is max(70, 101) =
    // 101. The inner `min` keeps the unsigned subtraction from going below zero.
    return std::max(played - std::min(played, static_cast<std::uint64_t>(-added)), state.least_play_time);
}

void bring_up_to_date() {
    Figures& figures = state.figures;
    count(figures.plays_count, state.additional_plays_count);
    // The running game is thus counted by its first save and not again by later ones.
    state.additional_plays_count = 0;

    const std::int64_t passed = whole_seconds_passed();
    figures.play_time_seconds = play_time_with(passed);
    // After 90.4 seconds, 90 are counted and the start moves on by 90, leaving 0.4. After a clock
    // set back, the start moves back with it.
    state.period_start_time += passed * kTicksPerSecond;  // the fraction counts for the next save

    const std::int64_t now = PackDate(engine::Clock::UtcNow());
    // Any other day counts, an earlier one too. `Reset` enters the current day, so that one adds
    // nothing.
    if (day(now) != day(figures.last_play_day)) {
        figures.last_play_day = now;
        count(figures.play_days_count);
    }
}

}  // namespace

void Reset() {
    state = {};
    state.period_start_time = engine::Clock::UtcNow();
    state.figures.first_play = state.figures.last_play_day = PackDate(state.period_start_time);
}

void OnPlayerDie() {
    count(state.figures.death_count);
}

void OnNewLevelStart(std::optional<std::uint16_t> level_id) {
    count(state.figures.levels_started);
    // Without an id the start is counted, but the last level stays.
    if (level_id) state.figures.last_level_id = *level_id;
}

void OnLevelLeave() {
    count(state.figures.levels_left);
}

void OnLevelEnd(bool is_won) {
    if (is_won) count(state.figures.levels_completed);
}

int PlaysCount() {
    return state.figures.plays_count;
}
int PlayDaysCount() {
    return state.figures.play_days_count;
}
std::uint64_t PlayTimeSeconds() {
    return state.figures.play_time_seconds;
}

std::uint64_t GlobalPlayTimeSeconds() {
    // Adds the running period without touching the figures, unlike `Save`.
    return play_time_with(whole_seconds_passed());
}

int DeathCount() {
    return state.figures.death_count;
}
int LevelsCompleted() {
    return state.figures.levels_completed;
}
int LevelsStarted() {
    return state.figures.levels_started;
}
int LevelsLeft() {
    return state.figures.levels_left;
}
std::uint16_t LastLevelId() {
    return state.figures.last_level_id;
}

void Save(BinaryUnit& unit) {
    bring_up_to_date();
    list_values(SaveWriter(unit.Stream()), state.figures);
}

bool Load(BinaryUnit& unit) {
    state.is_inited = true;
    const bool is_read = list_values(SaveReader(unit.Stream()), state.figures);
    // After loading 500 seconds, a clock set back can't bring the total below 501.
    state.least_play_time = state.figures.play_time_seconds + 1;
    return is_read;
}

bool IsInited() {
    return state.is_inited;
}

std::uint64_t ReadPlayTimeSecondsFromBinaryUnit(BinaryUnit& unit) {
    if (unit.Type() != BinaryUnitType::GlobalStatistics) return 0;
    DataStream& stream = unit.Stream();
    // The position is restored afterwards, because `Load` reads from wherever the stream stands.
    const int position = stream.Carret();
    Figures figures;
    stream.Seek(0);
    list_values(SaveReader(stream), figures);
    stream.Seek(position);
    return figures.play_time_seconds;
}

}  // namespace GlobalStatistics
