#include "engine/scene/clock.h"

namespace engine::Clock {
namespace {

using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
constexpr std::int64_t kTicksAt1970 = 621'355'968'000'000'000;

struct State {
    float delta = 0, real_delta = 0, scale = 1;
    double time = 0, real_time = 0;
    std::uint64_t frames = 0;
    int holders = 0;
    std::optional<std::int64_t> utc;
};
State state;

}  // namespace

void Reset() {
    state = {};
}

void Advance(float real_seconds) {
    state.real_delta = real_seconds;
    state.delta = state.holders > 0 ? 0 : real_seconds * state.scale;
    state.time += state.delta;
    state.real_time += real_seconds;
    ++state.frames;
    if (state.utc) *state.utc += static_cast<std::int64_t>(static_cast<double>(real_seconds) * 1e7);
}

void SetDelta(float seconds) {
    state.delta = seconds;
}

float Delta() {
    return state.delta;
}
float RealDelta() {
    return state.real_delta;
}
double Time() {
    return state.time;
}
double RealTime() {
    return state.real_time;
}
std::uint64_t FrameCount() {
    return state.frames;
}
void SetTimeScale(float scale) {
    state.scale = scale;
}

void Hold() {
    ++state.holders;
}
void Release() {
    --state.holders;
}

std::int64_t UtcNow() {
    if (state.utc) return *state.utc;
    const auto now = std::chrono::system_clock::now().time_since_epoch();
    return kTicksAt1970 + std::chrono::duration_cast<Ticks>(now).count();
}

void SetUtcNow(std::optional<std::int64_t> ticks) {
    state.utc = ticks;
}

bool IsUtcHeld() {
    return state.utc.has_value();
}

std::int64_t UtcOf(std::chrono::sys_seconds moment) {
    return kTicksAt1970 + Ticks(moment.time_since_epoch()).count();
}

std::chrono::year_month_day DateOf(std::int64_t ticks) {
    return std::chrono::floor<std::chrono::days>(std::chrono::sys_time<Ticks>(Ticks(ticks - kTicksAt1970)));
}

}  // namespace engine::Clock
