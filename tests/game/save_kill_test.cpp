#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <random>
#include <thread>

#include "game/shared_folder.h"
#include "save/save_blocks.h"
#include "save/save_file.h"

namespace {

/// Earns gold and saves it as fast as it can; tells of each amount once it is said to be written.
[[noreturn]] void EarnAndSave(SavedGame& game, const SharedFolder* cloud, int report) {
    if (cloud)
        cloud->Start(game);
    else
        game.Start();
    for (;;) {
        PlayersInventory().AddGold(1);
        const std::uint64_t gold = PlayersInventory().Gold();
        if (!PlayerProfile::SaveGoldAndDiamonds(true) || write(report, &gold, sizeof gold) < 0) _exit(1);
    }
}

/// tools/kill_saves asks for more kills.
void KillWhileSaving(const SharedFolder* cloud) {
    const char* const wanted = std::getenv("KILLS");
    const int kills = wanted ? std::atoi(wanted) : 10;
    std::mt19937 random(std::random_device{}());

    TutorialManager::Init(MakeLessons());
    SavedGame game;
    TutorialManager::DoneTutorial(TutorialType::Intro);
    BinaryData file = game.File();  // with as much in it as after weeks of play
    for (int i = 0; i < 20'000; ++i) UnitOf(file, BinaryUnitType::TownChest).Stream().WriteInt32(i);
    ASSERT_TRUE(file.Save("Data/Save.data"));

    SaveFile::Reset();  // its worker would be missing in the children
    std::uint64_t written = 0;
    for (int i = 0; i < kills; ++i) {
        int ends[2];
        ASSERT_EQ(pipe(ends), 0);
        const pid_t child = fork();
        ASSERT_GE(child, 0);
        if (child == 0) EarnAndSave(game, cloud, ends[1]);
        close(ends[1]);

        // Somewhere in the start, or some saves later.
        std::uint64_t gold = 0;
        for (unsigned saves = random() % 4; saves > 0 && read(ends[0], &gold, sizeof gold) > 0; --saves)
            written = gold;
        std::this_thread::sleep_for(std::chrono::microseconds(random() % 3000));
        kill(child, SIGKILL);
        int status = 0;
        waitpid(child, &status, 0);
        ASSERT_TRUE(WIFSIGNALED(status)) << "it ended by itself";
        while (read(ends[0], &gold, sizeof gold) > 0) written = gold;
        close(ends[0]);

        BinaryData saved;
        ASSERT_TRUE(saved.Load("Data/Save.data")) << "after kill " << i;
        ASSERT_TRUE(UnitOf(saved, BinaryUnitType::PlayerCurrency).Stream().ReadUInt64(gold));
        ASSERT_GE(gold, written) << "after kill " << i;
        ASSERT_EQ(UnitOf(saved, BinaryUnitType::TownChest).Stream().Length(), 80'000);
        if (!cloud || !std::filesystem::exists(cloud->File())) continue;
        BinaryData shared = SaveOf(cloud->Read());
        ASSERT_EQ(shared.NumUnits(), saved.NumUnits()) << "after kill " << i;
        ASSERT_TRUE(BytesOf(shared) == cloud->Read()) << "after kill " << i;
    }
    EXPECT_GT(written, 0u);
    if (!cloud) return;

    cloud->Start(game);
    EXPECT_GE(PlayersInventory().Gold(), written);
    PlayerProfile::SaveGame();
    SharedFolder::Settle();
    EXPECT_EQ(GoldIn(cloud->Read()), PlayersInventory().Gold()) << "no kill has blocked the folder";
}

}  // namespace

TEST(SaveGame, NothingSavedIsLostWhenTheGameIsKilled) {
    KillWhileSaving(nullptr);
}

TEST(SaveGame, NothingSavedIsLostWithACloudFolderEither) {
    const SharedFolder cloud;
    KillWhileSaving(&cloud);
}
