#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>

#include <cstdlib>
#include <filesystem>
#include <string>

#include "game/shared_folder.h"

namespace {

/// The real program, with the player's files of one computer.
struct Computer : TemporaryFolder {
    /// Stands in the town for two seconds and closes. Gives the exit code.
    int Play(const std::string& options = "") const {
        const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "game";
        const std::string command = "timeout 60 '" + program +
                                    "' --headless --scene town --frames 120 --date 2026-07-15" + " --save '" +
                                    path.string() + "' " + options;
        const int status = std::system(command.c_str());
        return WIFEXITED(status) ? WEXITSTATUS(status) : -1;
    }

    std::string Save() const { return platform::LocalFiles::Read(path / "Data/Save.data"); }
    void SetSave(const std::string& bytes) const {
        platform::LocalFiles::Write(path / "Data/Save.data", bytes);
    }
    void SetGold(std::uint64_t gold) const {
        BinaryData save = SaveOf(Save());
        UnitOf(save, BinaryUnitType::PlayerCurrency).Stream().WriteUInt64(gold);
        SetSave(BytesOf(save));
    }
};

}  // namespace

TEST(TwoComputers, TakeTurnsWithOneHero) {
    const SharedFolder shared;
    const std::string cloud = "--cloud '" + shared.path.string() + "'";
    const Computer desk, laptop;
    desk.SetSave(platform::LocalFiles::Read("tests/saves/level_12.data"));
    ASSERT_EQ(desk.Play(cloud), 0);
    EXPECT_TRUE(shared.Read() == desk.Save()) << "the save at the end arrives";

    ASSERT_EQ(laptop.Play(cloud), 0);
    EXPECT_EQ(GoldIn(laptop.Save()), GoldIn(desk.Save()));
    laptop.SetGold(70'000);
    ASSERT_EQ(laptop.Play(), 0) << "the folder is remembered";
    ASSERT_EQ(desk.Play(), 0);
    EXPECT_EQ(GoldIn(desk.Save()), 70'000u);

    const std::string last_shared = shared.Read();
    EXPECT_EQ(desk.Play("--cloud '" + shared.File() + "'"), 2) << "no folder";
    ASSERT_EQ(desk.Play("--cloud off"), 0);
    ASSERT_EQ(desk.Play(), 0);
    EXPECT_TRUE(shared.Read() == last_shared);
}

TEST(TwoComputers, AFolderThatHangsDoesNotKeepTheProgramFromEnding) {
    const SharedFolder shared;
    const Computer desk;
    desk.SetSave(platform::LocalFiles::Read("tests/saves/level_12.data"));
    ASSERT_EQ(mkfifo((shared.File() + ".txt").c_str(), 0600), 0);  // whoever writes it waits for a reader
    const std::string errors = desk.path / "errors.txt";
    EXPECT_EQ(desk.Play("--cloud '" + shared.path.string() + "' >'" + errors + "' 2>&1"), 0);
    EXPECT_NE(platform::LocalFiles::Read(errors).find("can't save game: no answer"), std::string::npos);
}
