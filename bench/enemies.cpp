#include <benchmark/benchmark.h>

#include <chrono>

#include "ai/ai_manager.h"
#include "characters/player.h"
#include "core/math/directions.h"
#include "engine/ground/ground.h"
#include "engine/scene/scene.h"
#include "fresh_game.h"
#include "support/enemies.h"

namespace {

using Watch = std::chrono::steady_clock;

constexpr std::uint16_t kKinds[] = {100, 200, 300};  // rat, undead, bandit
constexpr int kCrowd = 100;

/// One before and one behind all other components: between them lie the steps of the fighters and of their
/// minds, but neither simulation nor animators.
Watch::duration time_in_steps;
template <int Rank>
struct StepClock : engine::Component {
    static constexpr int kRank = Rank;

    void PhysicsUpdate() override { Update(); }
    void Update() override { time_in_steps += (Rank < 0 ? -1 : 1) * Watch::now().time_since_epoch(); }
    void LateUpdate() override { Update(); }
};

/// A hall of 40 by 40 m with pillars and crates, and in its middle a hero who can't die.
struct Hall : FreshGame {
    Hall() {
        AddFloor(42);
        for (const float side : {-20.f, 20.f}) {
            AddWall({side, 0, 0}, {1, 3, 40});
            AddWall({0, 0, side}, {40, 3, 1});
        }
        for (const float x : {-14.f, -5.f, 5.f, 14.f})
            for (const float z : {-14.f, -5.f, 5.f, 14.f}) AddWall({x, 0, z}, {1, x == z ? 3 : 1, 1});
        AddHero().SetGodModeState(true);
        engine::SceneObject& clocks = engine::Scene::Create("Clocks");
        clocks.Add<StepClock<-100000>>();
        clocks.Add<StepClock<100000>>();
    }

    /// On a spiral around the hero.
    static void AddCrowd(float nearest, float furthest) {
        for (int i = 0; i < kCrowd; ++i) {
            const float distance = nearest + (furthest - nearest) * static_cast<float>(i) / kCrowd;
            const Vec3 place = UtilsMath::Turned(engine::kForward, 137.5f * static_cast<float>(i)) * distance;
            AddEnemy(kKinds[i % 3], engine::Ground::Nearest(place, 2, 1).value());
        }
    }

    static void MeasureFrames(benchmark::State& state) {
        Run(8);
        for (auto _ : state) {
            time_in_steps = {};
            Step();
            state.SetIterationTime(std::chrono::duration<double>(time_in_steps).count());
        }
        int fighting = 0;
        for (std::uint16_t id = 1; id <= kCrowd; ++id)
            fighting += AIManager::GetCharacterCurrentBehavior(id) == "fight";
        state.counters["fighting"] = fighting;
    }
};

void HundredEnemiesFight(benchmark::State& state) {
    const Hall hall;
    Hall::AddCrowd(2, 9);
    AIManager::Signal(Player::Current(), AISignalType::Agro, Vec3(0), 30);
    Hall::MeasureFrames(state);
}
BENCHMARK(HundredEnemiesFight)->UseManualTime()->Iterations(1200)->Unit(benchmark::kMillisecond);

/// The hero stands in a closet, so those who are near enough look for him in vain in every frame.
void HundredEnemiesOnTheLookOut(benchmark::State& state) {
    const Hall hall;
    for (const float side : {-3.f, 3.f}) {
        Hall::AddWall({side, 0, 0}, {0.4f, 3, 6.4f});
        Hall::AddWall({0, 0, side}, {6.4f, 3, 0.4f});
    }
    Hall::AddCrowd(7.5f, 14);
    Hall::MeasureFrames(state);
}
BENCHMARK(HundredEnemiesOnTheLookOut)->UseManualTime()->Iterations(1200)->Unit(benchmark::kMillisecond);

/// With its model, its trees and what it carries, whose files have been read before.
void OneMoreEnemy(benchmark::State& state) {
    const Hall hall;
    const auto kind = static_cast<std::uint16_t>(state.range(0));
    for (int i = 0; i < 20; ++i) AddEnemy(kind, {15, 0, 0});
    for (auto _ : state) {
        state.PauseTiming();
        AIManager::DestroyAllAIs();
        Hall::Step();
        state.ResumeTiming();
        AddEnemy(kind, {15, 0, 0});
    }
}
BENCHMARK(OneMoreEnemy)->Arg(100)->Arg(200)->Arg(300)->Iterations(200)->Unit(benchmark::kMillisecond);

}  // namespace
