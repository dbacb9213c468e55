/*
 * Measures the services around the game: saving with and without a cloud folder, choosing between
 * a local and a cloud copy, writing a statistics event, and a frame with many purchases waiting.
 * The cloud is a shared folder on the disk, and the saves are made from that of a running game, so
 * a game has to be launched before one is built. Work that goes on in the background is finished
 * while the clock stands, and its answers are then taken on the main thread.
 */
#include <benchmark/benchmark.h>

#include <string>

#include "core/files/file_system.h"
#include "core/save/packed_date.h"
#include "engine/scene/clock.h"
#include "game/shared_folder.h"
#include "save/save_file.h"
#include "services/ads/game_ads.h"
#include "services/purchases/purchase_validation_client.h"
#include "services/purchases/validation_queue.h"
#include "services/statistics/metrics.h"
#include "support/running_game.h"

namespace {

using Type = BinaryUnitType;

/// The save of the running game, with 1,000 more items and their effects.
BinaryData SaveWithFullBags() {
    BinaryData save = SaveOf(SaveFile::Read());
    BinaryUnit& list = UnitOf(save, Type::TownChest).CreateChildUnit(Type::InventoryList);
    for (int i = 0; i < 1000; ++i) {
        BinaryUnit& item = list.CreateChildUnit(Type::Item);
        for (int number = 0; number < 14; ++number) item.Stream().WriteInt32(7);
        DataStream& effects = item.CreateChildUnit(Type::Effects).Stream();
        for (int number = 0; number < 5; ++number) effects.WriteInt32(7);
    }
    return save;
}

/// The processor's time is that of the main thread, the answer included.
void SaveWithACloudFolder(benchmark::State& state) {
    const bool has_folder = state.range(0) != 0;
    const SharedFolder shared;
    RunningGame game;
    // The folder is set before the relaunch, so the game starts with it already in place.
    if (has_folder) platform::SetCloudFolder(FileSystem::RootPath(), shared.path);
    game.RelaunchFrom("level_12");
    const BinaryData save = SaveWithFullBags();
    for (auto _ : state) {
        if (!GameServices::SaveGame(save, 0)) state.SkipWithError("not saved");
        state.PauseTiming();  // in the game, the disk and the folder are long done when the next save comes
        SaveFile::Reset();
        if (has_folder) platform::Outside().cloud_save->Finish(std::chrono::seconds(60));
        state.ResumeTiming();
        // The answers that arrived while the clock stood are handled here, so their cost on the
        // main thread is counted.
        engine::MainThread::RunPosted();
    }
    // Each iteration saves the same data, so after the last one the folder must hold exactly these
    // bytes.
    if (has_folder && shared.Read() != BytesOf(save)) state.SkipWithError("not in the folder");
}
BENCHMARK(SaveWithACloudFolder)->Arg(0)->Arg(1)->Iterations(300)->Unit(benchmark::kMicrosecond);

/// The cloud wins, so the loser is kept and the winner written.
void ChooseBetweenTwoCopies(benchmark::State& state) {
    const SharedFolder shared;
    RunningGame game;
    game.RelaunchFrom("level_12");
    BinaryData save = SaveWithFullBags();
    const std::string local = BytesOf(save);
    DataStream& figures = UnitOf(save, Type::GlobalStatistics).Stream();
    // Writes over the 8 bytes from offset 24 to 31, so this number has to follow the layout of the
    // block. The play time is the only difference between the two copies, and it makes the cloud's
    // the one to win.
    figures.Seek(24);  // the play time
    figures.WriteUInt64(1'000'000);
    const std::string cloud = BytesOf(save);
    shared.Write(cloud);
    platform::SetCloudFolder(FileSystem::RootPath(), shared.path);

    for (auto _ : state) {
        state.PauseTiming();
        // The last iteration has left the loser in this file and the winner in the save. Both are
        // put back, so that each choice starts from the same two copies.
        std::filesystem::remove(FileSystem::RootPath() + SaveFile::kPath + ".replaced");
        SaveFile::Write(local);
        platform::StartLocalServices(FileSystem::RootPath());
        PlayerProfile::Reset();
        GameServices::Init();
        // The start of the services comes to rest before the clock runs, which leaves only
        // LoadGame to be timed.
        for (int answers = 0; answers < 3; ++answers) SharedFolder::Settle();
        state.ResumeTiming();
        GameServices::LoadGame([](GameServices::LoadResult, DataStream*) {});
    }
    // The winner must have replaced the local save. Otherwise another path than the intended one
    // was measured.
    if (SaveFile::Read() != cloud) state.SkipWithError("the cloud hasn't won");
}
BENCHMARK(ChooseBetweenTwoCopies)->Iterations(50)->Unit(benchmark::kMicrosecond);

void WriteAStatisticsEvent(benchmark::State& state) {
    const RunningGame game;
    for (auto _ : state) Metrics::SendCurrencyWastedEvent({100}, Metrics::CurrencyWasteTarget::Training);
}
BENCHMARK(WriteAStatisticsEvent)->Unit(benchmark::kMicrosecond);

void ServicesInAFrameWith1000PurchasesWaiting(benchmark::State& state) {
    namespace Client = PurchaseValidationClient;
    RunningGame game;
    // A default sys_days is 1 January 1970, so the difference in ticks becomes whole seconds since
    // then.
    const std::int64_t now =
        (engine::Clock::UtcNow() - engine::Clock::UtcOf(std::chrono::sys_days())) / kTicksPerSecond;
    // The next attempts lie 600 seconds ahead, so during the measurement the 1,000 purchases wait
    // and none of them is due.
    Client::SaveQueue(Client::Queue(1000, {.next_attempt_unix = now + 600}));
    // Relaunched after the queue has been saved, so that the client starts with it.
    game.Relaunch();
    Client::SetServer({"https://127.0.0.1", "key"});
    for (auto _ : state) {
        GameServices::Update();
        IAPStore::Update();
        GameAds::Update();
        Client::Update();
    }
}
BENCHMARK(ServicesInAFrameWith1000PurchasesWaiting)->Unit(benchmark::kMicrosecond);

}  // namespace
