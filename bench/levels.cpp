/*
 * Measures one dungeon level in its stages: its ground alone, the whole building, a continued
 * save, the first played frame, a fight and a save. Each benchmark works on a RunningGame and
 * enters the same level. Where only some frames count, the game reports the length of its frames
 * to on_frame, and the benchmark passes the chosen time to SetIterationTime; those are the ones
 * registered with UseManualTime. The others use the library's own clock and pause it around the
 * work that isn't meant.
 */
#include <benchmark/benchmark.h>

#include <optional>

#include "ai/ai_manager.h"
#include "ai/controllers/ai_base.h"
#include "characters/game_player.h"
#include "characters/player.h"
#include "engine/ground/ground.h"
#include "idle_window.h"
#include "items/items_manager.h"
#include "levels/level.h"
#include "save/save_blocks.h"
#include "support/running_game.h"

using namespace engine;

namespace {

constexpr std::uint16_t kLibrary = 2;

/// Seconds of work from the level's first step until the hero stands in it.
template <class Enter>
double TimeOfBuilding(RunningGame& game, Enter enter) {
    double total = 0;
    bool is_building = false;
    game.on_frame = [&](double seconds) {
        // The flag still tells the state after the previous frame, so the frame in which the level
        // appears is left out and the one that completes it is counted. With frames of 5, 8, 9 and
        // 4 ms, where the first brings the level and the third completes it, the total is 8 + 9 =
        // 17 ms.
        if (is_building) total += seconds;
        is_building = Level::Instance() && !Level::Instance()->IsGenerationComplete();
    };
    // The frames of the building have to run inside this call, for the total is returned right
    // after it.
    enter();
    // The callback refers to the locals above and must be gone before they are.
    game.on_frame = {};
    return total;
}

/// Around the hero, and after him.
void AddEnemies(RunningGame& game, int count, bool are_dead) {
    constexpr std::uint16_t kinds[] = {100, 200, 300};
    for (int i = 0; i < count; ++i) {
        // The places form a circle of radius 2.5 around the hero at equal angles: six enemies
        // stand at 0, 60, 120, 180, 240 and 300 degrees. The float factor keeps the division from
        // being cut to whole degrees, as with seven enemies, where the step is about 51.4.
        const Vec3 place =
            Player::Current()->Position() + FromEuler({0, 360.0f * i / count, 0}) * kForward * 2.5f;
        // The kinds take turns: seven enemies are three of kind 100 and two each of 200 and 300.
        // The callback copies the place, since it may run when this pass of the loop is long over.
        AIManager::CreateCharacterAsync(kinds[i % 3], AIManager::GenerateId(), 1, nullptr, nullptr,
                                        [=](LoadResult, AIBase* ai) {
                                            ai->Teleport(place, kForward, true);
                                            if (are_dead) ai->ForceDie();
                                        });
    }
    // The creation is asynchronous, so the game runs on until the enemies are there, and dead if
    // wanted, before the caller measures or saves.
    game.Run(2);
}

void DungeonGroundAlone(benchmark::State& state) {
    RunningGame game;
    auto& surface = *game.Enter(kLibrary).Object().Find<GroundSurface>();
    for (auto _ : state) surface.Build();
}
BENCHMARK(DungeonGroundAlone)->Iterations(10)->Unit(benchmark::kMillisecond)->UseRealTime();

void DungeonBuilt(benchmark::State& state) {
    RunningGame game;
    // Entered once before the measurement, so what stays loaded between two levels isn't part of
    // the time. DungeonFromNothing measures the opposite case.
    game.Enter(kLibrary);
    for (auto _ : state) state.SetIterationTime(TimeOfBuilding(game, [&] { game.Enter(kLibrary); }));
}
BENCHMARK(DungeonBuilt)->Iterations(10)->Unit(benchmark::kMillisecond)->UseManualTime();

void DungeonContinued(benchmark::State& state) {
    RunningGame game;
    game.Enter(kLibrary);
    AddEnemies(game, 7, true);
    // Saved after the enemies have died, so that each Continue has the seven dead to restore.
    PlayerProfile::SaveGame();
    for (auto _ : state) state.SetIterationTime(TimeOfBuilding(game, [&] { game.Continue(); }));
}
BENCHMARK(DungeonContinued)->Iterations(10)->Unit(benchmark::kMillisecond)->UseManualTime();

/// From the main menu, with the scene, the interface, the pieces and their models still on the disk.
void DungeonFromNothing(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        // The optional lets the game be built and destroyed by hand while the clock stands, which
        // a plain local in the loop wouldn't allow.
        std::optional<RunningGame> game(std::in_place);
        state.ResumeTiming();
        game->Enter(kLibrary);
        state.PauseTiming();
        game.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(DungeonFromNothing)->Iterations(3)->Unit(benchmark::kMillisecond)->UseRealTime();

/// The first frame in which the level is played. Its models are new to the driver, and its map is drawn.
void DungeonFirstFrame(benchmark::State& state) {
    const IdleWindow window(state);
    if (!window.is_open) return;
    for (auto _ : state) {
        RunningGame game;
        // The flag lives in the mutable lambda and is new for each game. The exchange yields false
        // just once, so later played frames don't overwrite the time of the first.
        game.on_frame = [&, was_played = false](double seconds) mutable {
            const bool is_played =
                Level::Instance() && Level::Instance()->State() != Level::LevelState::Loading;
            if (is_played && !std::exchange(was_played, true)) state.SetIterationTime(seconds);
        };
        game.Enter(kLibrary);
    }
}
BENCHMARK(DungeonFirstFrame)->Iterations(3)->Unit(benchmark::kMillisecond)->UseManualTime();

/// Ten rooms, the hero and six enemies.
void DungeonFight(benchmark::State& state) {
    // Declared before the game, so that it is destroyed after it. With the argument 0 it stays
    // empty and no window is opened.
    std::optional<IdleWindow> window;
    if (state.range(0) && !window.emplace(state).is_open) return;
    RunningGame game;
    game.SkipLessons();
    game.Enter(kLibrary);
    // The hero has to outlast all 600 frames, or the later ones would no longer show a fight.
    Player::Current()->SetGodModeState(true);
    Player::Current()->Teleport({1, 0, 0}, kForward);
    AddEnemies(game, 6, false);
    for (auto _ : state) game.Step();
}
BENCHMARK(DungeonFight)->ArgName("drawn")->Arg(0)->Arg(1)->Iterations(600)->Unit(benchmark::kMillisecond);

/// With 14 dead and 60 things in the bags, the file included.
void DungeonSaved(benchmark::State& state) {
    RunningGame game;
    game.Enter(kLibrary);
    AddEnemies(game, 14, true);
    const auto weapons = ItemsManager::GetInfoList(ItemType::Weapon);
    // The weapons are taken in turn and start over when the list is shorter than 60.
    for (std::size_t i = 0; i < 60; ++i)
        PlayerProfile::GamePlayer().PlayerInventory().AddInventoryItem(
            weapons[i % weapons.size()]->CreateData(5, ItemQuality::Rare));
    for (auto _ : state) PlayerProfile::SaveGame();
}
BENCHMARK(DungeonSaved)->Iterations(100)->Unit(benchmark::kMillisecond)->UseRealTime();

}  // namespace
