// play_through [SEEDS] [LEVEL...]: plays each level with the seeds from 1 to SEEDS. Each level has a process
// of its own, and as many run at a time as there are cores.

#include "support/play_through.h"

#include <cstdio>
#include <vector>

#include "core/documents.h"
#include "engine/base/numbers.h"
#include "engine/scene/frame.h"
#include "game/start/reset_game.h"
#include "support/memory.h"
#include "support/processes.h"
#include "support/running_game.h"

namespace {

constexpr int kWarmUpRuns = 3;
// This allowance adds up over the runs, while the one for resident memory below stays the same.
constexpr double kMostGrowth = 0.5;  // megabytes for each later run
constexpr double kResidentSwing = 50;

// Keeps the document's order and skips children without an id. An id that is no valid number
// throws at value().
std::vector<std::uint16_t> all_levels() {
    std::vector<std::uint16_t> ids;
    for (const engine::XmlNode& level : ShippedDocument("Levels/Levels").children)
        if (const std::string* id = level.Attribute("id"))
            ids.push_back(engine::ParseNumber<std::uint16_t>(*id).value());
    return ids;
}

// The game is a local, so it is destroyed before measure_leftovers() takes its readings.
RunReport play(std::uint16_t level_id, int seed) {
    RunningGame game;
    return PlayThrough(game, level_id, seed);
}

/// With the game gone.
struct Leftovers {
    double resident = 0, heap = 0;
};

Leftovers measure_leftovers() {
    // Both resets must come before the readings, or what they release would count as left over.
    engine::Frame::Reset();
    ResetGame();
    return {Memory::Resident(), Memory::Heap()};
}

// After run 7, four runs past the warm-up, the heap may be 4 * 0.5 = 2 megabytes above the warm
// level.
bool has_grown(Leftovers warm, Leftovers now, int later_runs) {
    return now.heap > warm.heap + kMostGrowth * later_runs || now.resident > warm.resident + kResidentSwing;
}

// A level fails through a failed run, growing memory or too many deaths. All seeds share one
// process, which makes their memory readings comparable.
bool play_level(std::uint16_t level_id, int seeds) {
    bool has_passed = true;
    int deaths = 0;
    Leftovers warm;
    for (int seed = 1; seed <= seeds; ++seed) {
        RunReport report = play(level_id, seed);
        const Leftovers size = measure_leftovers();
        if (seed <= kWarmUpRuns) {
            // The highest readings of the warm-up become the baseline. With three seeds or fewer,
            // growth is not checked at all.
            warm = {std::max(warm.resident, size.resident), std::max(warm.heap, size.heap)};
        } else if (report.failure.empty() && has_grown(warm, size, seed - kWarmUpRuns)) {
            report.outcome = RunReport::Outcome::Failed;
            report.failure = "the memory in use still grows";
        }
        has_passed &= report.outcome != RunReport::Outcome::Failed;
        // Counted after the growth check, so a run turned into a failure there is no longer a
        // death.
        deaths += report.outcome == RunReport::Outcome::Died;
        std::puts(report.Line().c_str());
        std::fflush(stdout);
    }
    // Of 5 runs, 2 deaths pass, since 4 <= 5, and 3 do not. A single death never fails a level,
    // even with one seed.
    if (deaths < 2 || 2 * deaths <= seeds) return has_passed;
    std::printf("level %d kills a careful hero more often than not\n", level_id);
    return false;
}

}  // namespace

int main(int count, char** words) {
    std::vector<std::uint16_t> numbers;
    for (int i = 1; i < count; ++i) {
        const auto number = engine::ParseNumber<std::uint16_t>(words[i]);
        if (!number) return std::fputs("usage: play_through [SEEDS] [LEVEL...]\n", stderr), 2;
        numbers.push_back(*number);
    }
    // The first number is always the count of seeds, so naming a level requires it: "3 12" plays
    // level 12 with seeds 1 to 3.
    const int seeds = numbers.empty() ? 5 : numbers.front();
    const auto levels = numbers.size() > 1 ? std::vector(numbers.begin() + 1, numbers.end()) : all_levels();

    std::puts(RunReport::Heading().c_str());
    const bool has_passed =
        InProcesses(levels.size(), [&](std::size_t number) { return play_level(levels[number], seeds); });
    std::puts(has_passed ? "All runs have passed." : "Some runs have FAILED.");
    return has_passed ? 0 : 1;
}
