/*
 * Counts how often, how long and how successfully the game is played, and stores this in the save
 * game. The On functions raise their counters at once, whereas plays, play days and play time are
 * brought up to date by Save just before writing. Play time is the stored total plus the time
 * since period_start_time, so the two must change together. Reset starts a new record, and Load
 * reads an older one over it.
 */
#include "game/save/global_statistics.h"

#include <algorithm>

#include "engine/scene/clock.h"
#include "game/save/packed_date.h"
#include "game/start/game_system.h"
#include "levels/level.h"
#include "levels/level_data.h"

namespace GlobalStatistics {
namespace {

/// In the order of the save game.
struct Figures {
    // The order and widths are the file format, shared by write and read. The fields up to
    // levels_completed fill 40 bytes, which is where Migrate_6_7 puts the three that follow. A
    // change here needs a new version and a migration step.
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
    // Starts at 1 for the running session. The first Save adds it and sets it to 0, so further
    // saves don't count the session again; Load leaves it alone.
    int additional_plays_count = 1;      // not yet in the figures
    std::int64_t period_start_time = 0;  // of the play time that is not yet in the figures
    bool is_inited = false;
};
State state;

void write(DataStream& stream, const Figures& figures) {
    stream.WriteInt64(figures.first_play);
    stream.WriteInt64(figures.last_play_day);
    stream.WriteInt32(figures.plays_count);
    stream.WriteInt32(figures.play_days_count);
    stream.WriteUInt64(figures.play_time_seconds);
    stream.WriteInt32(figures.death_count);
    stream.WriteInt32(figures.levels_completed);
    stream.WriteInt32(figures.levels_started);
    stream.WriteInt32(figures.levels_left);
    stream.WriteInt16(figures.last_level_id);
}

bool read(DataStream& stream, Figures& figures) {
    // Stops at the first value that can't be read; the fields before it have been filled by then.
    return stream.ReadInt64(figures.first_play) && stream.ReadInt64(figures.last_play_day) &&
           stream.ReadInt32(figures.plays_count) && stream.ReadInt32(figures.play_days_count) &&
           stream.ReadUInt64(figures.play_time_seconds) && stream.ReadInt32(figures.death_count) &&
           stream.ReadInt32(figures.levels_completed) && stream.ReadInt32(figures.levels_started) &&
           stream.ReadInt32(figures.levels_left) && stream.ReadInt16(figures.last_level_id);
}

// Whole days, so that two times on the same UTC day compare equal.
std::int64_t day(std::int64_t packed_date) {
    return UnpackDate(packed_date) / kTicksPerDay;
}

void bring_up_to_date() {
    Figures& figures = state.figures;
    figures.plays_count += state.additional_plays_count;
    state.additional_plays_count = 0;

    // The total must be taken before the period starts anew, or the time since the last save would
    // be lost.
    figures.play_time_seconds = GlobalPlayTimeSeconds();
    state.period_start_time = engine::Clock::UtcNow();

    const std::int64_t now = PackDate(engine::Clock::UtcNow());
    // Any other day counts, also an earlier one after the clock was set back.
    if (day(now) != day(figures.last_play_day)) {
        figures.last_play_day = now;
        ++figures.play_days_count;
    }
}

}  // namespace

void Reset() {
    state = {};
    state.period_start_time = engine::Clock::UtcNow();
    // A new record takes this moment as both its first and its last day of play.
    state.figures.first_play = state.figures.last_play_day = PackDate(state.period_start_time);
}

void OnPlayerDie() {
    ++state.figures.death_count;
}

void OnNewLevelStart() {
    ++state.figures.levels_started;
    if (const LevelData* level = GameSystem::CurrentLevelData())
        state.figures.last_level_id = level->info->id;
}

void OnLevelLeave() {
    ++state.figures.levels_left;
}

void OnLevelEnd() {
    const Level* const level = Level::Instance();
    // The level must still exist and be won at the time of the call; otherwise nothing is counted.
    if (level && level->levelState == Level::LevelState::Win) ++state.figures.levels_completed;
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
    const std::uint64_t played = state.figures.play_time_seconds;
    const std::int64_t added = (engine::Clock::UtcNow() - state.period_start_time) / kTicksPerSecond;
    if (added >= 0) return played + static_cast<std::uint64_t>(added);
    // With 100 seconds stored and a clock that is 30 behind the start of the period, the result is
    // 70; with 150 behind it is 0, since an unsigned total can't go below that.
    return played - std::min(played, static_cast<std::uint64_t>(-added));  // the clock was set back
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
    write(unit.Stream(), state.figures);
}

bool Load(BinaryUnit& unit) {
    // Set before reading, so it tells that a load was tried, not that it succeeded.
    state.is_inited = true;
    return read(unit.Stream(), state.figures);
}

bool IsInited() {
    return state.is_inited;
}

// Looks into a save game without touching the running statistics, and puts the stream back where
// it was. The play time is the fifth value, so a unit that breaks off after it still yields it. A
// unit of another type gives 0.
std::uint64_t ReadPlayTimeSecondsFromBinaryUnit(BinaryUnit& unit) {
    if (unit.Type() != BinaryUnitType::GlobalStatistics) return 0;
    DataStream& stream = unit.Stream();
    const int position = stream.Carret();
    Figures figures;
    stream.Seek(0);
    read(stream, figures);
    stream.Seek(position);
    return figures.play_time_seconds;
}

}  // namespace GlobalStatistics
