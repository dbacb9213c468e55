/*
 * Runs the registered benchmarks and turns logged errors into failures. The reporter compares the
 * number of printed errors before and after each report, marks the runs in between and remembers
 * that something failed. The exit code is 2 for unknown arguments, 1 after a failed run and 0
 * otherwise.
 */
#include <benchmark/benchmark.h>

#include <utility>
#include <vector>

#include "engine/base/log.h"
#include "support/calendar.h"

namespace {

/// A measurement that logs an error has measured something else, and fails.
struct StrictReporter : benchmark::ConsoleReporter {
    StrictReporter() : ConsoleReporter(OO_Tabular) {}

    void ReportRuns(const std::vector<Run>& measured) override {
        std::vector<Run> runs = measured;
        // The exchange stores the new count and yields the old one: if 3 errors were printed
        // before and 5 now, all runs of this report fail.
        const bool has_logged =
            std::exchange(errors_before, engine::log::PrintedErrors()) != engine::log::PrintedErrors();
        for (Run& run : runs) {
            // A run that already carries an error keeps its own message.
            if (has_logged && !std::exchange(run.error_occurred, true))
                run.error_message = "it logged an error";
            has_failed |= run.error_occurred;
        }
        ConsoleReporter::ReportRuns(runs);
        Calendar::Hold();
    }

    int errors_before = 0;
    bool has_failed = false;
};

}  // namespace

int main(int count, char** words) {
    benchmark::Initialize(&count, words);
    if (benchmark::ReportUnrecognizedArguments(count, words)) return 2;
    Calendar::Hold();
    StrictReporter reporter;
    benchmark::RunSpecifiedBenchmarks(&reporter);
    return reporter.has_failed;
}
