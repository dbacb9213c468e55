#pragma once

#include <chrono>
#include <cstdint>
#include <optional>

/// The times of the current frame. They stand still between frames, and tests can set all of them.
namespace engine::Clock {

void Reset();

/// Seconds since the last frame, scaled (0 while the game is paused) and real. In a physics step `Delta` is
/// the length of that step.
float Delta();
float RealDelta();
/// Seconds since the start, added up frame by frame.
double Time();
double RealTime();
std::uint64_t FrameCount();

void SetTimeScale(float scale);  // acts from the next frame on
/// Scaled time stands still for whatever covers the game without being a part of it. The scale stays the
/// game's own. Every Hold needs its Release.
void Hold();
void Release();

/// In ticks of 100 ns since the first day of year 1.
std::int64_t UtcNow();
/// Holds UTC at this moment; from then on it advances with the real time of the frames. Empty: the device's
/// clock.
void SetUtcNow(std::optional<std::int64_t> ticks);
bool IsUtcHeld();
/// Between those ticks and the calendar.
std::int64_t UtcOf(std::chrono::sys_seconds moment);
std::chrono::year_month_day DateOf(std::int64_t ticks);

/// Called by the frame only.
void Advance(float real_seconds);
void SetDelta(float seconds);

}  // namespace engine::Clock
