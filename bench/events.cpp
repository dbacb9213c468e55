/*
 * Measures the running of an event against a plain vector of functions, and the connecting and
 * disconnecting of one more listener. All listeners add to one sum, which keeps their calls from
 * being optimized away.
 */
#include "events/event.h"

#include <benchmark/benchmark.h>

#include <functional>
#include <vector>

using namespace GameEvent;

namespace {

void RunEvent(benchmark::State& state) {
    EventInvoker<int> event;
    long sum = 0;
    for (int i = 0; i < state.range(0); ++i) event.Connect([&sum](int value) { sum += value; });
    for (auto _ : state) {
        event.Run(1);
        benchmark::DoNotOptimize(sum);
    }
}
BENCHMARK(RunEvent)->Arg(1)->Arg(10)->Arg(100);

/// What an event is compared with.
void RunListOfFunctions(benchmark::State& state) {
    std::vector<std::function<void(int)>> functions;
    long sum = 0;
    for (int i = 0; i < state.range(0); ++i) functions.push_back([&sum](int value) { sum += value; });
    for (auto _ : state) {
        for (const auto& function : functions) function(1);
        benchmark::DoNotOptimize(sum);
    }
}
// The same counts as for RunEvent, so that the results can be compared line by line.
BENCHMARK(RunListOfFunctions)->Arg(1)->Arg(10)->Arg(100);

void ConnectAndDisconnect(benchmark::State& state) {
    EventInvoker<int> event;
    long sum = 0;
    for (int i = 0; i < state.range(0); ++i) event.Connect([&sum](int value) { sum += value; });
    for (auto _ : state) {
        // Each pass leaves the event as it found it, so the number of listeners stays at the
        // argument.
        EventConnection connection = event.Connect([&sum](int value) { sum += value; });
        connection.Disconnect();
    }
}
// Nobody else against a hundred others shows whether the cost grows with the listeners already
// there.
BENCHMARK(ConnectAndDisconnect)->Arg(0)->Arg(100);

}  // namespace
