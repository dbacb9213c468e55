/*
 * Measures the skills: opening their window for the first time and again, learning a skill with
 * the save that follows, and the cost of a running training in each frame. Each benchmark works in
 * a town visit of its own. Opening counts until the interface is arranged and painted, so the work
 * isn't put off to a later frame.
 */
#include <benchmark/benchmark.h>

#include <optional>

#include "characters/game_player.h"
#include "characters/skills/skill_data.h"
#include "engine/interface/interface.h"
#include "save/save_blocks.h"
#include "support/town_visit.h"
#include "town/masteries/mastery_manager.h"
#include "windows/windows_scene.h"

namespace {

MasteryData& swords() {
    return *MasteryManager::GetMasteryData(MasteryType::Swords);
}

/// Until it is laid out and ready to be drawn.
void open_skills(GameWindowsManager& windows) {
    windows.ShowSkillsWindow();
    // Makes the window opaque at once, so that Paint has all of it to draw, whatever alpha it
    // opened with.
    windows.skillsWindow->Object().Find<engine::CanvasGroup>()->SetAlpha(1);
    engine::Interface::Arrange();
    benchmark::DoNotOptimize(engine::Interface::Paint());
}

}  // namespace

static void OpenSkillsFirstTime(benchmark::State& state) {
    // The optional lets a new visit be made in the loop while the clock stands, so the window
    // hasn't been opened in it before.
    std::optional<TownVisit> visit;
    for (auto _ : state) {
        state.PauseTiming();
        visit.emplace();
        engine::Interface::Paint();  // the town has been seen
        GameWindowsManager& windows = Windows();
        state.ResumeTiming();
        open_skills(windows);
    }
}
BENCHMARK(OpenSkillsFirstTime)->Unit(benchmark::kMillisecond)->Iterations(1);

static void OpenSkillTreeAgain(benchmark::State& state) {
    TownVisit visit;
    GameWindowsManager& windows = Windows();
    // The window and the tree of swords are opened once here, so the loop measures only their
    // return.
    visit.Press("SkillsButton");
    visit.Press("SwordsButton");
    for (auto _ : state) {
        state.PauseTiming();
        windows.skillsWindow->Hide();
        // The hiding has to be over before the clock starts, or part of it would be counted as
        // opening.
        Screen::Settle();
        state.ResumeTiming();
        open_skills(windows);
    }
}
BENCHMARK(OpenSkillTreeAgain)->Unit(benchmark::kMillisecond)->Iterations(100);

/// With the file written.
static void LearnSkill(benchmark::State& state) {
    const TownVisit visit;
    swords().SetLevel(1);
    for (auto _ : state) {
        swords().RootSkill()->IncreaseLevel(1);
        PlayerProfile::SavePlayer(true);
        state.PauseTiming();
        // Takes the point back, so that the next iteration raises the same skill from the same
        // level.
        swords().ResetSkillPoints();
        state.ResumeTiming();
    }
}
BENCHMARK(LearnSkill)->Unit(benchmark::kMillisecond)->Iterations(200);

/// What it adds to each frame.
static void RunningTraining(benchmark::State& state) {
    const TownVisit visit;
    PlayerProfile::GamePlayer().PlayerInventory().AddGold(1000);
    // Without a running training, Update would have next to nothing to do and the number would say
    // little.
    if (!MasteryManager::TryStartTraining(swords())) return state.SkipWithError("it doesn't start");
    for (auto _ : state) MasteryManager::Update();
}
BENCHMARK(RunningTraining);
