#include "ai/enemies/rat_boss/rat_boss_rat_pipe_spawn_controller.h"

#include <algorithm>

#include "ai/ai_manager.h"
#include "ai/controllers/ai_base.h"
#include "ai/enemies/rat_boss/rat_boss_ai.h"
#include "ai/enemies/rat_boss/rat_boss_room_controller.h"
#include "ai/enemies/rat_boss/rat_pipe_spawner.h"
#include "core/math/game_random.h"
#include "engine/scene/clock.h"
#include "engine/templates/fields.h"
#include "levels/level_events.h"

namespace {

constexpr int kMaxLiveRats = 3;
constexpr int kMaxInitialRats = 2;
constexpr int kMaxTotalRats = 12;

void lower(int& count) {
    count = std::max(count - 1, 0);
}

struct RatCount {
    int all = 0;
    int initial = 0;  // of them, those that open the fight

    void Add(bool is_initial) {
        ++all;
        if (is_initial) ++initial;
    }
    void Remove(bool is_initial) {
        lower(all);
        if (is_initial) lower(initial);
    }
};

/// Of both sides.
struct {
    RatCount live, pending;
    int total_spawned = 0;
} rats;

/// One that was asked for has come, or won't. Gives whether it counts as an initial one.
bool end_pending() {
    const bool is_initial = rats.pending.initial > 0;
    rats.pending.Remove(is_initial);
    return is_initial;
}

void on_rat_spawn_failed() {
    end_pending();
    lower(rats.total_spawned);
}

}  // namespace

void RatBossRatPipeSpawnController::Describe(engine::Fields& fields) {
    fields("side", side);
    fields("pipes", pipes);
    fields("spawnCheckInterval", spawnCheckInterval);
}

void RatBossRatPipeSpawnController::Created() {
    rats = {};
    LevelEvents::ConnectToBoth(connections, [this](std::string_view name) { on_level_event(name); });
    AIManager::EventCharacterCreated().Connect(connections, [this](AIBase* ai) {
        if (!boss) boss = dynamic_cast<RatBossAI*>(ai->CurrentCharacter());
    });
    for (const auto& pipe : pipes) {
        if (!pipe) continue;
        pipe->EventRatSpawned().Connect(connections,
                                        [this](RatPipeSpawner*, AIBase* rat) { on_rat_spawned(*rat); });
        pipe->EventRatSpawnFailed().Connect(connections, on_rat_spawn_failed);
    }
}

void RatBossRatPipeSpawnController::Update() {
    if (!has_living_boss()) is_spawn_active = false;
    if (!is_spawn_active) return;
    spawn_timer += engine::Clock::Delta();
    if (spawn_timer < std::max(spawnCheckInterval, 0.1f)) return;
    spawn_timer = 0;
    try_spawn(Rat::Later);
}

void RatBossRatPipeSpawnController::on_level_event(std::string_view name) {
    using namespace LevelTriggerEvents;
    const bool is_left = side == SpawnSide::Left;
    if (name == RatBossGasFadeStop) is_spawn_active = false;
    if (!has_living_boss()) return;
    if (name == (is_left ? RatBossInitialSpawnRatsLeft : RatBossInitialSpawnRatsRight))
        try_spawn(Rat::Initial);
    if (name == (is_left ? RatBossSpawnRatsLeft : RatBossSpawnRatsRight)) {
        is_spawn_active = true;
        spawn_timer = 0;
    }
}

bool RatBossRatPipeSpawnController::has_living_boss() const {
    return boss && !boss->IsDead();
}

void RatBossRatPipeSpawnController::try_spawn(Rat rat) {
    const bool is_initial = rat == Rat::Initial;
    if (rats.total_spawned >= kMaxTotalRats || rats.live.all + rats.pending.all >= kMaxLiveRats) return;
    if (is_initial && rats.live.initial + rats.pending.initial >= kMaxInitialRats) return;
    RatPipeSpawner* const pipe = draw_pipe();
    if (!pipe) return;

    // Counted first: the pipe may answer inside the call.
    rats.pending.Add(is_initial);
    ++rats.total_spawned;
    if (pipe->SpawnRat()) return;
    rats.pending.Remove(is_initial);
    lower(rats.total_spawned);
}

RatPipeSpawner* RatBossRatPipeSpawnController::draw_pipe() const {
    const auto count = static_cast<std::int32_t>(pipes.size());
    for (std::int32_t i = 0; i < count; ++i)
        if (const auto& pipe = pipes[static_cast<std::size_t>(GameRandom::Rand(0, count, GameRandom::Main))])
            return pipe;
    return nullptr;
}

void RatBossRatPipeSpawnController::on_rat_spawned(AIBase& rat) {
    const bool is_initial = end_pending();
    if (rat.IsDead() || !RatBossRoomController::IsFightActive()) return;
    rats.live.Add(is_initial);
    rat.CurrentCharacter()->GetEvent(CharacterCallback::Die).Connect(connections, [is_initial] {
        rats.live.Remove(is_initial);
    });
}
