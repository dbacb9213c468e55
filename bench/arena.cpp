/*
 * Measures the arena from four sides: the scripted player's wins, the price of placing a bet, the
 * manager's update and a drawn fight. Except for the update, each first gives the hero money and a
 * level through PrepareGambler. A fight needs TryStartFight before EnterArena, while OnArenaEnd
 * books a result without anyone fighting.
 */
#include <benchmark/benchmark.h>

#include "characters/game_player.h"
#include "characters/player.h"
#include "core/math/game_random.h"
#include "idle_window.h"
#include "support/arena_fight.h"
#include "support/play_through.h"
#include "town/arena/arena_manager.h"

using ArenaManager::FightDifficulty;

namespace {

/// He can pay any stake.
void PrepareGambler(RunningGame& game, std::int64_t level) {
    game.SkipLessons();
    PlayerProfile::GamePlayer().PlayerInventory().AddReward({.Gold = 1'000'000, .Diamonds = 100'000});
    PrepareHero(static_cast<std::uint64_t>(level));
}

/// How often the scripted player wins a fight, in common gear of his level and after so many wins of its
/// kind.
void ArenaOdds(benchmark::State& state, FightDifficulty kind) {
    // Kept outside the loop, since each pass makes a new game but needs the next seed and adds to
    // the same sum.
    int fights = 0, wins = 0;
    for (auto _ : state) {
        RunningGame game;
        PrepareGambler(game, state.range(0));
        // Books earlier wins without playing them, so the next bet meets the same record as after
        // real fights.
        for (int i = 0; i < state.range(1); ++i) {
            ArenaManager::TryStartFight(kind);
            ArenaManager::OnArenaEnd(Level::LevelState::Win);
        }
        ArenaManager::TryStartFight(kind);
        state.counters["foe_level"] = static_cast<double>(ArenaManager::LevelDifficulty());
        // Each pass gets its own seed, 7919, 15838 and so on, so the fights differ from each other
        // but repeat from run to run.
        GameRandom::SetSeed(++fights * 7919, GameRandom::Main);
        game.EnterArena();
        wins += FightInTheRing(game);
    }
    state.counters["wins"] = wins;
}

// With the passes fixed at 20, the wins counter reads directly as wins out of twenty.
void OfTwentyFights(benchmark::internal::Benchmark* odds) {
    odds->ArgNames({"level", "won"})->Iterations(20)->Unit(benchmark::kMillisecond);
}
BENCHMARK_CAPTURE(ArenaOdds, Warmup, FightDifficulty::Warmup)
    ->Apply(OfTwentyFights)
    ->ArgsProduct({{5, 15}, {0, 4}});
BENCHMARK_CAPTURE(ArenaOdds, Competition, FightDifficulty::Competition)
    ->Apply(OfTwentyFights)
    ->Args({5, 0})
    ->Args({15, 0})
    ->Args({15, 10});
BENCHMARK_CAPTURE(ArenaOdds, Unequal, FightDifficulty::Unequal)
    ->Apply(OfTwentyFights)
    ->ArgsProduct({{5, 15}, {0, 1, 2}});

/// With the file written.
void ArenaBet(benchmark::State& state) {
    RunningGame game;
    PrepareGambler(game, 5);
    for (auto _ : state) ArenaManager::TryStartFight(FightDifficulty::Competition);
}
BENCHMARK(ArenaBet)->Iterations(100)->Unit(benchmark::kMillisecond);

void ArenaBooksInAFrame(benchmark::State& state) {
    const RunningGame game;
    for (auto _ : state) ArenaManager::Update();
}
BENCHMARK(ArenaBooksInAFrame);

/// The crowd and three opponents.
void ArenaFightDrawn(benchmark::State& state) {
    // Declared before the game, so that the window closes only after the game is gone.
    const IdleWindow window(state);
    if (!window.is_open) return;
    RunningGame game;
    PrepareGambler(game, 5);
    ArenaManager::TryStartFight(FightDifficulty::Unequal);
    game.EnterArena();
    // Keeps the hero alive, so that his death can't end the fight during the 600 measured frames.
    Player::Current()->SetGodModeState(true);
    game.Run(3);
    for (auto _ : state) game.Step();
}
BENCHMARK(ArenaFightDrawn)->Iterations(600)->Unit(benchmark::kMillisecond);

}  // namespace
