/*
 * Measures the save game at a realistic size: writing a small change to a real file, and reading
 * an old save together with its migration. The first works through the static file system and
 * player profile, so a temporary folder has to be set up and the save put there before the game
 * loads it. The second stays in memory.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "characters/game_player.h"
#include "core/files/file_system.h"
#include "game/save/migration/migration_manager.h"
#include "game/save/player_profile.h"
#include "game/start/reset_game.h"
#include "rules/game_state.h"
#include "save/save_blocks.h"

namespace {

/// The save of somebody who has played for weeks: 1,000 items with their effects.
BinaryData FullSave() {
    BinaryData save;
    const auto add_list = [](BinaryUnit& parent, int count) {
        BinaryUnit& list = parent.CreateChildUnit(BinaryUnitType::InventoryList);
        for (int i = 0; i < count; ++i) {
            BinaryUnit& item = list.CreateChildUnit(BinaryUnitType::Item);
            for (int number = 0; number < 14; ++number) item.Stream().WriteInt32(7);
            DataStream& effects = item.CreateChildUnit(BinaryUnitType::Effects).Stream();
            for (int number = 0; number < 5; ++number) effects.WriteInt32(7);
        }
    };
    BinaryUnit& inventory = save.CreateUnit(BinaryUnitType::PlayerInventory);
    // Three lists of 200 and the 400 in the chest make the 1,000 items. Each has 14 numbers and 5
    // in its effects, which is 56 + 20 = 76 bytes.
    for (int i = 0; i < 3; ++i) add_list(inventory, 200);
    add_list(save.CreateUnit(BinaryUnitType::TownChest), 400);
    return save;
}

/// An owner has changed a little and wants it on the disk.
void SaveTheGame(benchmark::State& state) {
    std::string folder = std::filesystem::temp_directory_path() / "measure_XXXXXX";
    // mkdtemp replaces the six X in place, so the string must be writable and holds the real path
    // from here on.
    if (!mkdtemp(folder.data())) return state.SkipWithError("no folder");
    FileSystem::Reset();
    FileSystem::SetPersistentPath(folder);
    FileSystem::Init();
    FileSystem::MKDir("Data");
    FullSave().Save("Data/Save.data");

    ResetGame();
    PlayerProfile::LoadGame();
    GameState::OnDataLoaded();
    for (auto _ : state) {
        // One more piece of gold makes the data differ from what the last iteration wrote.
        PlayerProfile::GamePlayer().PlayerInventory().AddGold(1);
        if (!PlayerProfile::SaveGoldAndDiamonds(true)) state.SkipWithError("not saved");
    }
    // Read before the folder is removed. The file system is reset first as well, so that it no
    // longer works in a folder that is gone.
    state.counters["size"] = static_cast<double>(std::filesystem::file_size(folder + "/Data/Save.data"));
    FileSystem::Reset();
    std::filesystem::remove_all(folder);
}
BENCHMARK(SaveTheGame)->Unit(benchmark::kMicrosecond);

void ReadASaveOfVersion2(benchmark::State& state) {
    const BinaryData full = FullSave();
    DataStream file;
    // The file is put together by hand so that it can carry the version number 2: first the
    // version, then the number of units, then the units themselves.
    file.WriteInt32(2);
    file.WriteInt32(full.NumUnits());
    for (int i = 0; i < full.NumUnits(); ++i) full.GetUnit(i).Save(file);
    MigrationManager::MigrationContent content;
    // Each item passes for a level item, so the migration can run without a loaded catalog.
    content.is_level_item = [](std::uint16_t) { return true; };
    for (auto _ : state) {
        file.Seek(0);
        BinaryData save;
        // The migration changes the save it is given, so each iteration loads a new one, and
        // migrates it only if the loading worked.
        if (!save.Load(file) || !MigrationManager::Migrate(save, content)) state.SkipWithError("not read");
    }
}
BENCHMARK(ReadASaveOfVersion2)->Unit(benchmark::kMicrosecond);

}  // namespace
