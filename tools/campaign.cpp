// Plays one campaign for each seed and temper, each in a process of its own.

#include "support/campaign/campaign.h"

#include <cstdio>
#include <fstream>
#include <map>

#include "engine/base/numbers.h"
#include "support/processes.h"

namespace {

constexpr const char* kUsage = R"(usage: campaign [SEED...] [careful] [bold] [lazy] [OPTION...]
Without any, the seeds 1 to 5 with all three tempers.
  --runs N       ends after so many runs
  --kills N      kills the program at so many random moments
  --no-blocking  he never blocks
  --one-sitting  the program keeps running at night: for its memory
  --jobs N       so many campaigns at a time
)";

using Kind = Temper::Kind;
// The keys are the words accepted on the command line, and play() looks a temper up again with
// at(), so only keys of this map may enter Options::tempers.
const std::map<std::string, Kind> kTempers = {
    {"careful", Kind::Careful}, {"bold", Kind::Bold}, {"lazy", Kind::Lazy}};

struct Options {
    std::vector<std::int32_t> seeds;
    std::vector<std::string> tempers;
    // The keys double as the list of accepted options. play() and main() fetch them with at(),
    // which throws on a missing key, so a renamed option must change there too.
    std::map<std::string, std::uint16_t> numbers = {{"--runs", 0}, {"--kills", 0}, {"--jobs", 0}};
    std::map<std::string, bool> switches = {{"--no-blocking", false}, {"--one-sitting", false}};
};

// Takes the words in any order. An unknown word, an option without its number or a number that
// cannot be parsed gives an empty result.
std::optional<Options> read_options(const std::vector<std::string>& words) {
    Options options;
    for (auto word = words.begin(); word != words.end(); ++word) {
        if (const auto seed = engine::ParseNumber<std::int32_t>(*word)) {
            options.seeds.push_back(*seed);
        } else if (kTempers.contains(*word)) {
            options.tempers.push_back(*word);
        } else if (options.switches.contains(*word)) {
            options.switches[*word] = true;
        } else if (options.numbers.contains(*word) && word + 1 != words.end()) {
            const auto number = engine::ParseNumber<std::uint16_t>(word[1]);
            if (!number) return {};
            // The key is the option itself, then the iterator moves on to its value and the loop
            // steps past that. So "--runs 3 7" sets the runs to 3 and leaves 7 as a seed.
            options.numbers[*word++] = *number;
        } else {
            return {};
        }
    }
    // Each list gets its default separately: "bold" alone plays the bold temper with seeds 1 to 5.
    if (options.seeds.empty()) options.seeds = {1, 2, 3, 4, 5};
    if (options.tempers.empty()) options.tempers = {"careful", "bold", "lazy"};
    return options;
}

// Pads to fixed widths, so that the heading, the running lines and the sums share their columns.
std::string labelled(const std::string& temper, const std::string& seed) {
    char label[40];
    std::snprintf(label, sizeof label, "%-7s %4s ", temper.c_str(), seed.c_str());
    return label;
}

/// Leaves its sum in the file.
bool play(const Options& options, const std::string& temper, std::int32_t seed,
          const std::filesystem::path& file) {
    Campaign::Plan plan{.seed = seed,
                        .temper = Temper::Of(kTempers.at(temper)),
                        .kills = options.numbers.at("--kills"),
                        .ends_the_program = !options.switches.at("--one-sitting")};
    const std::uint16_t runs = options.numbers.at("--runs");
    // Zero leaves the plan's own limit in place.
    if (runs > 0) plan.most_runs = runs;
    if (options.switches.at("--no-blocking")) plan.temper.style.blocks_below = 0;

    const std::string label = labelled(temper, std::to_string(seed));
    Campaign campaign(plan);
    campaign.on_line = [&label](const std::string& line) {
        std::puts((label + line).c_str());
        // Without the flush, lines sent to a pipe or file would wait in the buffer and be lost if
        // the process died.
        std::fflush(stdout);
    };
    const Diary& diary = campaign.Play();
    // The temporary stream closes at the end of this statement, so the file is complete before the
    // process ends. main() reads back just one line of it.
    std::ofstream(file) << label << diary.Sum() << (diary.is_finished ? "" : " (not to the end)");
    // A campaign cut short passes only if --runs set a limit.
    return diary.faults.empty() && (diary.is_finished || runs > 0);
}

}  // namespace

int main(int count, char** words) {
    const auto options = read_options({words + 1, words + count});
    if (!options) return std::fputs(kUsage, stderr), 2;

    const TemporaryFolder sums;
    const std::size_t seeds = options->seeds.size(), campaigns = seeds * options->tempers.size();
    const std::string heading = labelled("temper", "seed");
    std::puts((heading + DiaryEntry::Heading()).c_str());
    const bool has_passed = InProcesses(
        campaigns,
        [&](std::size_t number) {
            // The number counts through all seeds of one temper before the next. With the
            // defaults, 7 gives temper 7 / 5 = 1, bold, and seed index 7 % 5 = 2, seed 3.
            return play(*options, options->tempers[number / seeds], options->seeds[number % seeds],
                        sums.path / std::to_string(number));
        },
        options->numbers.at("--jobs"));

    std::puts(('\n' + Diary::Legend() + '\n' + heading + Diary::Heading()).c_str());
    // Reading by number keeps the table in order, whichever campaign ended first. One that left no
    // sum gets no row.
    for (std::size_t number = 0; number < campaigns; ++number)
        if (std::string sum; std::getline(std::ifstream(sums.path / std::to_string(number)), sum))
            std::puts(sum.c_str());
    std::puts(has_passed ? "All campaigns have passed." : "Some campaigns have FAILED.");
    return has_passed ? 0 : 1;
}
