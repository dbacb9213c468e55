/*
 * Measures the container of the save file without any disk: writing it to a stream, reading it
 * back and cloning it. All three work on the same nested units, built before the clock starts.
 */
#include "core/save/binary_data.h"

#include <benchmark/benchmark.h>

namespace {

/// About 100 KB in 2,000 units, nested as inventories are.
BinaryData FullSave() {
    BinaryData save;
    // Each block has 1 unit for itself, 9 lists and 90 items, so 20 blocks make 2,000 units. The
    // 1,800 items hold 40 bytes of numbers each, 72,000 bytes in all; the rest of the size comes
    // from the container.
    for (int block = 0; block < 20; ++block) {
        BinaryUnit& inventory = save.CreateUnit(BinaryUnitType::PlayerInventory);
        for (int list = 0; list < 9; ++list) {
            BinaryUnit& items = inventory.CreateChildUnit(BinaryUnitType::InventoryList);
            for (int item = 0; item < 10; ++item) {
                DataStream& stream = items.CreateChildUnit(BinaryUnitType::Item).Stream();
                for (int i = 0; i < 10; ++i) stream.WriteInt32(i);
            }
        }
    }
    return save;
}

void WriteSave(benchmark::State& state) {
    const BinaryData save = FullSave();
    for (auto _ : state) {
        DataStream stream;
        save.Save(stream);
        state.counters["size"] = stream.Length();
    }
}
BENCHMARK(WriteSave)->Unit(benchmark::kMicrosecond);

void ReadSave(benchmark::State& state) {
    DataStream stream;
    FullSave().Save(stream);
    for (auto _ : state) {
        // The stream stands at its end after the writing and after each load, so it is wound back
        // before the next.
        stream.Seek(0);
        BinaryData save;
        if (!save.Load(stream)) state.SkipWithError("not read");
    }
}
BENCHMARK(ReadSave)->Unit(benchmark::kMicrosecond);

/// Every write of the save game copies its blocks first.
void CopySave(benchmark::State& state) {
    const BinaryData save = FullSave();
    for (auto _ : state) benchmark::DoNotOptimize(save.Clone());
}
BENCHMARK(CopySave)->Unit(benchmark::kMicrosecond);

}  // namespace
