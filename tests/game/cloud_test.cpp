/*
 * Checks how a local save and the copy in a shared folder are reconciled at the start and kept in
 * step later. A test makes saves with Played, lays them out with Place and starts the game; the
 * amount of gold then shows which save won and which writes arrived. The folder is written in the
 * background, so Earn waits for it before a test looks. Failures of the folder are expected to
 * leave local saving intact and to appear in the log just once.
 */
#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <optional>
#include <sstream>

#include "engine/scene/clock.h"
#include "game/shared_folder.h"
#include "platform/answers.h"
#include "save/save_blocks.h"
#include "save/save_file.h"
#include "support/calendar.h"

namespace {

namespace fs = std::filesystem;
using platform::Outcome;
using platform::Request;
namespace Answers = platform::Answers;

constexpr const char *kLocal = "Data/Save.data", *kReplaced = "Data/Save.data.replaced";

struct Cloud : testing::Test {
    /// The save of a player who has come so far. His gold tells the saves apart.
    static std::string Played(std::uint64_t gold, int seconds, bool is_intro_over = true) {
        TutorialManager::Init(MakeLessons());
        const SavedGame other;
        PlayersInventory().AddGold(gold);
        // The calendar moves before saving so that the seconds count as time played, which is what
        // the choice between saves goes by.
        Calendar::Pass(std::chrono::seconds(seconds));
        if (is_intro_over) TutorialManager::DoneTutorial(TutorialType::Intro);
        PlayerProfile::SaveGame();
        return other.folder.Read(kLocal);
    }
    static std::string NewGame(std::uint64_t gold, int seconds) { return Played(gold, seconds, false); }
    static std::string Cut(const std::string& save) { return save.substr(0, save.size() / 2); }
    static std::string EndingInZeros(std::string save) {
        // The length stays right, so unlike with Cut only the content can show the damage.
        std::fill(save.begin() + std::ssize(save) / 2, save.end(), '\0');
        return save;
    }
    static std::string Newer(const std::string& save) {
        // The first byte holds the format's version. The braces stop the build if the next version
        // no longer fits into a char.
        return char{BinaryData::Version + 1} + save.substr(1);
    }

    using File = std::optional<std::string>;
    /// This computer and the folder hold just these.
    void Place(const File& local, const File& cloud, const File& before = {}) {
        game.reset();
        game.emplace();
        SaveFile::Reset();
        fs::remove_all(game->folder.path / "Data");
        fs::create_directory(game->folder.path / "Data");
        // No value means no file, while an empty string makes an empty file.
        if (local) game->folder.Write(kLocal, *local);
        if (before) game->folder.Write("Data/Save.data.before", *before);
        // The shared folder stays the same from one Place to the next, so a copy from before has
        // to go even when no new one is given.
        fs::remove(shared.File());
        if (cloud) shared.Write(*cloud);
    }
    void Start() { shared.Start(*game); }
    /// One more coin, saved.
    static bool Earn() {
        // The coin stays in the inventory when the save is refused, so the next save that works
        // includes it.
        PlayersInventory().AddGold(1);
        const bool is_saved = PlayerProfile::SaveGoldAndDiamonds(true);
        SharedFolder::Settle();
        return is_saved;
    }

    /// But for the one about a new hero's clothes: this game has no items.
    std::vector<std::string> Errors() const {
        std::vector<std::string> errors;
        std::istringstream log(game->folder.Log());
        for (std::string line; std::getline(log, line);)
            if (line.starts_with("<div class=\"e\">") && line.find("default_dress") == line.npos)
                errors.push_back(line);
        return errors;
    }
    void ExpectOneComplaint(const std::string& reason) const {
        const std::vector<std::string> errors = Errors();
        // Several failed saves must still add up to one complaint. The assertion also guards
        // errors[0], and it leaves this function only, not the test.
        ASSERT_EQ(errors.size(), 1u);
        EXPECT_NE(errors[0].find(shared.path), std::string::npos) << errors[0];
        EXPECT_NE(errors[0].find(reason), std::string::npos) << errors[0];
    }

    // Empty until Place makes a game, so a test calls Place before Start.
    std::optional<SavedGame> game;
    SharedFolder shared;
};

}  // namespace

TEST_F(Cloud, TheStartChoosesACopyKeepsTheLoserAndReplacesNothingUnseen) {
    // The lengths decide: 600 beats 500 and 500 beats 400. At 500 against 500 the local copy
    // stays, and a new game loses to a played one even with 900 seconds.
    const std::string here = Played(10, 500), longer = Played(20, 600), shorter = Played(30, 400),
                      as_long = Played(40, 500), fresh = NewGame(50, 900);
    // Follows means that later saves reach the folder, Stays that its content is left as it was
    // found.
    enum Folder { Follows, Stays };
    struct Case {
        const char* what;
        File local, cloud;
        std::uint64_t gold;  // of the winner
        std::string replaced{};
        Folder folder = Follows;
        File before{};
        std::string bad{};
    };
    // A local file that can't be used goes to Save.data.bad, and the one before takes its place in
    // the comparison: with 500 seconds it beats the 400 there, with 400 it loses to 600 and is
    // itself kept as replaced.
    const Case cases[] = {
        {"no copy there", here, {}, 10},
        {"an empty one there", here, "", 10},
        {"the same", here, here, 10},
        {"longer there", here, longer, 20, here},
        {"shorter there", here, shorter, 10, shorter},
        {"as long", here, as_long, 10, as_long},
        {"cut there", here, Cut(longer), 10, "", Stays},
        {"zeros there", here, EndingInZeros(longer), 10, "", Stays},
        {"a newer format there", here, Newer(longer), 10, "", Stays},
        {"a new game there", here, fresh, 10, fresh},
        {"no copy here", {}, shorter, 30},
        {"an empty one here", "", shorter, 30},
        {"cut here", Cut(here), shorter, 30, "", Follows, {}, Cut(here)},
        {"zeros here", EndingInZeros(here), shorter, 30, "", Follows, {}, EndingInZeros(here)},
        {"a newer format here", Newer(here), shorter, 30, "", Follows, {}, Newer(here)},
        {"a new game here", fresh, shorter, 30, fresh},
        {"the one before is longer", EndingInZeros(longer), shorter, 10, shorter, Follows, here,
         EndingInZeros(longer)},
        {"the one before is shorter", Cut(here), longer, 20, shorter, Follows, shorter, Cut(here)},
        {"only a new game", fresh, {}, 50, "", Stays},
        {"nothing anywhere", {}, {}, 0, "", Stays},
        {"nothing but zeros there", {}, EndingInZeros(longer), 0, "", Stays},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Place(c.local, c.cloud, c.before);
        Start();
        EXPECT_EQ(PlayersInventory().Gold(), c.gold);
        EXPECT_TRUE(game->folder.Read(kReplaced) == c.replaced);
        EXPECT_TRUE(game->folder.Read("Data/Save.data.bad") == c.bad);

        EXPECT_TRUE(Earn() && Earn());
        EXPECT_EQ(GoldIn(game->folder.Read(kLocal)), c.gold + 2);
        // A missing file reads as empty. A hero who has not finished the intro is not uploaded, so
        // in the case with only a new game the folder stays empty.
        EXPECT_TRUE(shared.Read() ==
                    (c.folder == Follows ? game->folder.Read(kLocal) : c.cloud.value_or("")));
        if (c.folder == Stays && c.cloud)
            ExpectOneComplaint("damaged or of a newer game");
        else
            EXPECT_EQ(Errors(), std::vector<std::string>());
    }
}

TEST_F(Cloud, AWinnerFromThereBecomesTheFileAndEarlierLosersMoveAside) {
    const std::string first = Played(1, 100), second = Played(2, 200), third = Played(3, 300);
    Place(first, second);
    Start();
    EXPECT_EQ(GoldIn(game->folder.Read(kLocal)), 2u);
    shared.Write(third);
    // This time the second save is the loser, so the first must move on to replaced1 to make room.
    Start();
    EXPECT_EQ(GoldIn(game->folder.Read(kLocal)), 3u);
    EXPECT_EQ(GoldIn(game->folder.Read(kReplaced)), 2u);
    EXPECT_TRUE(game->folder.Read("Data/Save.data.replaced1") == first);
}

TEST_F(Cloud, WhoGoesOnIsLaterAlsoWhenHisClockIsSetBackMeanwhile) {
    const std::string before = Played(10, 5000);
    Place(before, before);
    Start();
    // One hour back is 3600 of the 5000 seconds. The new coin's save must still count as longer
    // than 5000, because a tie would keep the local copy with 10 gold.
    Calendar::Pass(std::chrono::hours(-1));
    EXPECT_TRUE(Earn());
    Place(before, shared.Read());  // the other computer
    Start();
    EXPECT_EQ(PlayersInventory().Gold(), 11u);
}

TEST_F(Cloud, NothingIsWrittenUntilTheLoserIsKept) {
    const std::string winner = Played(10, 500), loser = Played(20, 400);
    for (const auto& [local, cloud] : {std::pair(winner, loser), std::pair(loser, winner)}) {
        Place(local, cloud);
        // A directory with something in it blocks the name under which the loser is first written,
        // so the loser can't be kept and both files must stay as they are.
        const fs::path in_the_way = game->folder.path / "Data/Save.data.replaced.new";
        fs::create_directories(in_the_way / "full");
        Start();
        EXPECT_FALSE(Earn());
        EXPECT_TRUE(game->folder.Read(kLocal) == local);
        EXPECT_TRUE(shared.Read() == cloud);

        fs::remove_all(in_the_way);
        EXPECT_TRUE(Earn());
        EXPECT_TRUE(game->folder.Read(kReplaced) == loser);
        EXPECT_EQ(GoldIn(shared.Read()), 12u);
    }
}

TEST_F(Cloud, AFileThatArrivesWhileTheGameRunsIsLeftForTheNextStart) {
    const std::string here = Played(10, 500), elsewhere = Played(20, 600);
    for (const bool has_saved_there : {false, true}) {
        Place(here, {});
        Start();
        // In the second round the folder already holds this game's own file when the other one
        // replaces it.
        if (has_saved_there) Earn();
        shared.Write(elsewhere);
        EXPECT_TRUE(Earn() && Earn());
        EXPECT_TRUE(shared.Read() == elsewhere);
        ExpectOneComplaint("WrittenElsewhere");
        Start();
        EXPECT_EQ(PlayersInventory().Gold(), 20u);
    }
}

TEST_F(Cloud, AReadThatFailsOrComesLateLetsTheGameBeginAndTheFileStay) {
    const std::string here = Played(10, 500), there = Played(20, 600);
    for (const bool fails : {true, false}) {
        SCOPED_TRACE(fails);
        Place(here, there);
        shared.Launch(*game);
        game->DataLoaded();
        SharedFolder::Settle();
        platform::Outside().cloud_save->Finish(std::chrono::seconds(60));
        Answers::HoldBack();
        // The request goes out here and stays unanswered, so the test decides when and how it is
        // answered.
        engine::MainThread::RunPosted();
        ASSERT_EQ(Answers::Asked(Request::ReadSavedGame), "local_player_cowf.data");

        if (fails) Answers::Give(Request::ReadSavedGame, Outcome::Failure);
        int tenths = 0;
        // Each round is a tenth of a second: after a failure the game goes on in about one,
        // without an answer after about 50, which is 5 seconds.
        for (; !GameState::IsSaveLoaded(); ++tenths) {
            engine::MainThread::RunPosted();
            engine::Clock::Advance(0.1f);
            GameServices::Update();
        }
        EXPECT_NEAR(tenths, fails ? 1 : 50, 1);
        // By now the hero is in play, so this longer save must neither replace him nor be
        // overwritten: he ends with 11 gold, not 21.
        Answers::Give(Request::ReadSavedGame, Outcome::Success, there);
        Answers::Reset();
        engine::MainThread::RunPosted();

        EXPECT_TRUE(Earn());
        EXPECT_EQ(PlayersInventory().Gold(), 11u);
        EXPECT_TRUE(shared.Read() == there);
        ExpectOneComplaint(fails ? "Unreachable" : "no answer");
    }
}

TEST_F(Cloud, AFolderThatFailsCostsTheLocalSaveNothingAndIsNeverCreated) {
    const std::string here = Played(10, 500);
    Place(here, {});
    fs::remove(shared.path);
    Start();
    EXPECT_TRUE(Earn());
    EXPECT_FALSE(GameServices::IsInit());
    EXPECT_FALSE(fs::exists(shared.path));
    ExpectOneComplaint("isn't there");

    fs::create_directory(shared.path);
    Place(here, {});
    Start();
    fs::remove_all(shared.path);
    EXPECT_TRUE(Earn() && Earn());
    EXPECT_FALSE(fs::exists(shared.path));
    ExpectOneComplaint("Unreachable");
    fs::create_directory(shared.path);
    // 10 and three coins make 13: the two that couldn't be uploaded are part of the save that
    // arrives with the third.
    EXPECT_TRUE(Earn());
    EXPECT_EQ(GoldIn(shared.Read()), 13u) << "the share is back";

    Place(here, here);
    Start();
    const std::string device = game->folder.Read("Outside/device_id.txt");
    game->folder.Write("diary.txt", "dear diary");
    fs::remove(shared.File() + ".txt");
    // Links stand at the names of the note and of the temporary file. A write that followed them
    // would end up in the diary.
    for (const std::string& written : {std::string(".txt"), "." + device + ".new"})
        fs::create_symlink(game->folder.path / "diary.txt", shared.File() + written);
    EXPECT_TRUE(Earn());
    EXPECT_EQ(GoldIn(game->folder.Read(kLocal)), 11u);
    EXPECT_EQ(GoldIn(shared.Read()), 10u);
    ExpectOneComplaint("Unwritable");
    EXPECT_TRUE(Earn());
    EXPECT_EQ(GoldIn(shared.Read()), 12u) << "the link is gone";
    EXPECT_EQ(game->folder.Read("diary.txt"), "dear diary");

    const std::string no_save(5 << 20, '\0');
    Place(here, no_save);
    Start();
    EXPECT_TRUE(Earn());
    EXPECT_TRUE(shared.Read() == no_save);
    ExpectOneComplaint("Unreadable");
}

TEST_F(Cloud, AFolderThatIsConnectedAfterTheStartGetsTheSaveUnlessItHasOne) {
    const std::string here = Played(10, 500), elsewhere = Played(20, 600);
    for (const bool has_one : {false, true}) {
        Place(here, {});
        fs::remove_all(shared.path);
        Start();
        EXPECT_TRUE(Earn());
        fs::create_directory(shared.path);
        // The game has not seen this file, so it must survive: 20 there, against 12 if the folder
        // was empty.
        if (has_one) shared.Write(elsewhere);
        EXPECT_TRUE(Earn());
        SharedFolder::Settle();  // signing in came first
        EXPECT_EQ(GoldIn(shared.Read()), has_one ? 20u : 12u);
        ExpectOneComplaint("isn't there");
    }
}

TEST_F(Cloud, AFolderThatCanOnlyBeReadGivesItsHeroAndStaysAsItIs) {
    const std::string here = Played(10, 500), there = Played(20, 600);
    Place(here, there);
    Start();
    // No new file can be made. Permissions would not show that: they don't hold for an administrator.
    fs::create_directories(shared.File() + "." + game->folder.Read("Outside/device_id.txt") +
                           ".new/in_the_way");
    // The hero from there earns two coins, which makes 22 here, while the copy stays at 20.
    EXPECT_TRUE(Earn() && Earn());
    EXPECT_EQ(GoldIn(game->folder.Read(kLocal)), 22u);
    EXPECT_EQ(GoldIn(shared.Read()), 20u);
    ExpectOneComplaint("Unwritable");
}

TEST_F(Cloud, AFolderThatHangsStopsNoSaveAndGetsTheNewestWhenItWakes) {
    Place(Played(10, 500), {});
    Start();
    const std::string note = shared.File() + ".txt";
    fs::remove(note);
    ASSERT_EQ(mkfifo(note.c_str(), 0600), 0);  // whoever writes it waits for a reader
    const auto commits = [this] {
        const std::string log = game->folder.Log();
        int count = 0;
        for (auto at = log.find("Game Save"); at != log.npos; at = log.find("Game Save", at + 1)) ++count;
        return count;
    };
    const int commits_before = commits();

    for (int i = 0; i < 20; ++i) {
        // Not Earn, which would wait for the hanging folder after each coin.
        PlayersInventory().AddGold(1);
        EXPECT_TRUE(PlayerProfile::SaveGoldAndDiamonds(true));
    }
    EXPECT_FALSE(platform::Outside().cloud_save->Finish(std::chrono::milliseconds(1)));
    // A reader lets the writer go on. O_NONBLOCK keeps this open from waiting for a writer, and
    // the reader is closed only after all is written.
    const int reader = open(note.c_str(), O_RDONLY | O_NONBLOCK);
    SharedFolder::Settle();
    close(reader);
    EXPECT_EQ(GoldIn(shared.Read()), 30u);
    // There is room for the write that hung and one with the newest save, not for one per coin.
    EXPECT_LE(commits() - commits_before, 2);
}

TEST_F(Cloud, WithoutOneASaveThatEndsInZerosGivesWayToTheOneBefore) {
    const std::string before = Played(10, 500), damaged = EndingInZeros(Played(20, 600));
    Place(damaged, {}, before);
    game->Start();
    EXPECT_EQ(PlayersInventory().Gold(), 10u);
    EXPECT_TRUE(PlayerProfile::SaveGame());
    EXPECT_TRUE(game->folder.Read("Data/Save.data.bad") == damaged);
    // The save that worked is still there and was not pushed out by the damaged one.
    EXPECT_EQ(GoldIn(game->folder.Read("Data/Save.data.before")), 10u);
    EXPECT_EQ(Errors(), std::vector<std::string>());
}
