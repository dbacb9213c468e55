/*
 * Drives saving and loading of the whole game through real files in a temporary folder. The usual
 * path is to change the live state, save, perhaps damage Data/Save.data, start again and compare
 * what came back. Beside that file the tests watch its companions: ".before" is the previous save
 * to fall back on, ".bad" and ".replaced" are copies put aside, ".old" is the game that a new one
 * follows. Runs inside a level go through Dungeon, whose Enter and Restart stand for entering a
 * level and for the end of the program.
 */
#include "game/save/player_profile.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <functional>

#include "core/documents.h"
#include "core/save/game_version.h"
#include "engine/scene/scene.h"
#include "game/saved_game.h"
#include "items/bags.h"
#include "items/equipment/clothes_info.h"
#include "levels/level.h"
#include "rules/balance/game_variables.h"
#include "rules/game_state.h"
#include "save/player_account.h"
#include "save/save_blocks.h"
#include "save/save_file.h"

namespace {

using Type = BinaryUnitType;

// The order in which the blocks are written, whatever order they were read in. It is compared with
// the file one by one, so a block that is added to the save or moved in it has to change here too.
constexpr Type kFileOrder[] = {
    Type::LevelSave,
    Type::PlayerLevelInventory,
    Type::PlayerInventory,
    Type::PlayerItemsBag,
    Type::PlayerStats,
    Type::PlayerCurrency,
    Type::MasteryManager,
    Type::LevelsData,
    Type::StoresManager,
    Type::TownChest,
    Type::TownBuildingsLocked,
    Type::ActiveQuests,
    Type::TutorialManager,
    Type::PlayerLevelVariables,
    Type::PlayerGlobalVariables,
    Type::MagicChest,
    Type::IAPStore,
    Type::ShrineCards,
    Type::ArenaManager,
    Type::LevelsStatistics,
    Type::GlobalStatistics,
    Type::SalaryManager,
    Type::DailyChallenge,
    Type::HolidaysManager,
    Type::DisappearItems,
    Type::PotionSlots,
};

constexpr const char* kSave = "Data/Save.data";

/// A level that saves its id and what the player has reached in it.
class RunLevel : public Level {
public:
    void Save(BinaryUnit& unit) const override {
        // The layout is state at byte 0, a number at 1 to 4, the level's id at 5 and 6 and the
        // progress from 7 on. Load and the tests that patch this block rely on these offsets.
        unit.Stream().WriteByte(static_cast<std::uint8_t>(LevelState::InProgress));
        unit.Stream().WriteInt32(0);
        unit.Stream().WriteInt16(CurrentLevel::Id());
        unit.Stream().WriteInt32(progress);
    }
    bool Load(BinaryUnit& unit) override {
        // Skips the state, the number and the id: 1 + 4 + 2 = 7 bytes.
        unit.Stream().Seek(7);
        return unit.Stream().ReadInt32(progress);
    }

    void Begin() { levelState = LevelState::InProgress; }
    void Win() { levelState = LevelState::Win; }

    bool IsArenaLevel() const override { return false; }
    std::uint64_t LevelDifficulty() const override { return 1; }
    void PlayerDied() override {}
    void OnLevelEnd() override {}

    std::int32_t progress = 0;

private:
    // The level has no interface and no player object, so a bare scene is enough to run it.
    void loadInterface() override {}
    void loadPlayer() override {}
};

struct TestArena : RunLevel {
    bool IsArenaLevel() const override { return true; }
};

/// Levels 1, the intro, and 7 exist.
struct Dungeon : SavedGame {
    Dungeon() {
        // The levels have to be set before the start that is to find them.
        levels = "<Level id='1'/><Level id='7'/>";
        Start();
    }
    // A derived destructor runs before that of its base, so the scene and its level are gone
    // before SavedGame is taken down.
    ~Dungeon() { engine::Scene::Reset(); }

    // The level must exist before LoadCurrentLevel, which fills it from the save, and Begin comes
    // last so that it is in progress whatever was loaded. The reference is good until the scene is
    // reset, so it must not be used after Restart.
    RunLevel& Enter(std::uint16_t id) {
        GameSystem::SetCurrentLevel(id);
        auto& level = engine::Scene::Create("Level").Add<RunLevel>();
        PlayerProfile::LoadPlayer();
        PlayerProfile::LoadCurrentLevel();
        level.Begin();
        return level;
    }
    /// The program ends and starts again.
    void Restart() {
        // The level of the ended program must not live on into the next start.
        engine::Scene::Reset();
        Start();
    }
};

}  // namespace

TEST(PlayerProfile, TheGameGoesOnAfterTheNextStart) {
    SavedGame game;
    EXPECT_EQ(PlayerProfile::GamePlayer().PlayerStats().Level(), 1u);
    PlayersInventory().AddGold(250);
    PlayerProfile::GamePlayer().PlayerStats().AddExperience(3);
    GameLock::SetLocked(GameLock::Feature::Skills, true);
    EXPECT_TRUE(PlayerProfile::SaveGame());

    int loads = 0;
    // Launch stops short of reading the save, which leaves time to connect to the event before
    // DataLoaded raises it.
    game.Launch();
    GameState::EventSaveLoaded().Connect([&] { ++loads; });
    EXPECT_FALSE(GameState::IsSaveLoaded());
    game.DataLoaded();
    EXPECT_TRUE(GameState::IsSaveLoaded());
    EXPECT_EQ(loads, 1);
    EXPECT_EQ(PlayersInventory().Gold(), 250u);
    EXPECT_EQ(PlayerProfile::GamePlayer().PlayerStats().CurrentExperience(), 3u);
    EXPECT_TRUE(GameLock::IsLocked(GameLock::Feature::Skills));

    // What isn't taken over is lost with the scene.
    PlayersInventory().AddGold(1);
    // Loading puts the saved 250 back in place of the 251 in hand.
    PlayerProfile::LoadPlayer();
    EXPECT_EQ(PlayersInventory().Gold(), 250u);
}

TEST(PlayerProfile, BlocksAreFoundInAnyOrderAndWrittenInTheirOwn) {
    SavedGame game;
    PlayersInventory().AddGold(250);
    PlayerProfile::SaveGame();
    const BinaryData saved = game.File();
    BinaryData mixed;
    mixed.CreateUnit(Type::LevelReward);  // no block of its own
    // Of two blocks of one type the later counts. This one holds no currency at all, so reading it
    // instead would lose the gold.
    mixed.CreateUnit(Type::PlayerCurrency).Stream().WriteString("replaced by the next one");
    // Going backwards puts the last block first, so a reader that counted on the written order
    // would fail.
    for (int i = saved.NumUnits() - 1; i >= 0; --i) mixed.CloneUnit(saved.GetUnit(i));
    mixed.Save(kSave);
    // With the previous save gone, the gold can come from the mixed file alone.
    std::filesystem::remove(game.folder.path / "Data/Save.data.before");

    game.Start();
    EXPECT_EQ(PlayersInventory().Gold(), 250u);
    EXPECT_TRUE(PlayerProfile::SaveGame());
    const BinaryData file = game.File();
    // The loop below indexes kFileOrder by the file's own count, so a wrong count has to end the
    // test here. It also shows that the LevelReward block was not carried over.
    ASSERT_EQ(file.NumUnits(), std::ssize(kFileOrder));
    for (int i = 0; i < file.NumUnits(); ++i) EXPECT_EQ(file.GetUnit(i).Type(), kFileOrder[i]);
}

TEST(PlayerProfile, ABrokenSaveIsKeptAsideAndTheOneBeforeItGoesOn) {
    SavedGame game;
    // The first round saves 250 gold, the second 251. Finding 250 later therefore proves that the
    // previous save was read and not the latest.
    for (const std::uint64_t gold : {250, 1}) {
        game.Start();  // the disk has the time it needs
        PlayersInventory().AddGold(gold);
        PlayerProfile::SaveGame();
    }
    // The first 200 bytes make a save that breaks off in the middle.
    const std::string broken = game.folder.Read(kSave).substr(0, 200);
    game.folder.Write(kSave, broken);
    game.Start();
    EXPECT_EQ(PlayersInventory().Gold(), 250u);
    EXPECT_EQ(game.folder.Read("Data/Save.data.bad"), broken);

    game.folder.Write(kSave, "");  // as a power cut leaves it
    game.Start();
    EXPECT_EQ(PlayersInventory().Gold(), 250u);

    game.folder.Write(kSave, "junk");
    game.folder.Write("Data/Save.data.before", "junk too");
    game.Start();
    // Neither file can be read now, so the game begins anew without gold.
    EXPECT_EQ(PlayersInventory().Gold(), 0u);
    // The newest copy has no number; the one it pushes out takes the next free number. "broken"
    // came first and moved to 1, "junk" followed and moved to 2, "junk too" came last. The empty
    // file left no copy, or there would be four.
    EXPECT_EQ(game.folder.Read("Data/Save.data.bad"), "junk too");
    EXPECT_EQ(game.folder.Read("Data/Save.data.bad2"), "junk");
    EXPECT_EQ(game.folder.Read("Data/Save.data.bad1"), broken);
}

TEST(PlayerProfile, TheOneBeforeIsCopiedTooWhenItIsOfAnOlderFormat) {
    SavedGame game;
    PlayersInventory().AddGold(250);
    PlayerProfile::SaveGame();
    // The first byte of the file belongs to its format version; 0x18 is 24, the format before the
    // present one.
    const std::string old = "\x18" + game.folder.Read(kSave).substr(1);
    std::filesystem::remove(game.folder.path / "Data/Save.data.before");
    game.folder.Write("Data/Save.data.before", old);
    game.folder.Write(kSave, "junk");
    game.Start();
    // Two saves replace both the file and the one before it, so the old format survives in its
    // copy alone.
    EXPECT_TRUE(PlayerProfile::SaveGame() && PlayerProfile::SaveGame());
    EXPECT_EQ(PlayersInventory().Gold(), 250u);
    // The junk was put aside first and moved on to number 1 when the older save was copied after
    // it.
    EXPECT_TRUE(game.folder.Read("Data/Save.data.bad") == old);
    EXPECT_EQ(game.folder.Read("Data/Save.data.bad1"), "junk");
}

TEST(PlayerProfile, ASaveThatIsNotUnderstoodAsAWholeIsCopiedAndIsNoNewGame) {
    // Turns a change of the parsed file into a damage to the file on disk: read, change, write
    // back. The inner lambda captures by value because it outlives this call.
    const auto changed = [](void (*change)(BinaryData&)) {
        return [=](SavedGame& game) {
            BinaryData file = game.File();
            change(file);
            file.Save(kSave);
        };
    };
    // Being static, it can be used by the lambdas below without a capture, and they need to have
    // none to convert to the plain function pointer that "changed" takes.
    static constexpr auto account = [](BinaryData& file) -> BinaryUnit& {
        return UnitOf(file, Type::PlayerGlobalVariables);
    };
    struct Case {
        const char* what;
        std::function<void(SavedGame&)> damage;
        bool is_copied = true;
    };
    const Case cases[] = {
        {"whole", [](SavedGame&) {}, false},
        {"bytes left over", [](SavedGame& game) { game.folder.Write(kSave, game.folder.Read(kSave) + "x"); }},
        {"a newer format",
         [](SavedGame& game) { game.folder.Write(kSave, "c" + game.folder.Read(kSave).substr(1)); }},
        {"the format before",
         [](SavedGame& game) { game.folder.Write(kSave, "\x18" + game.folder.Read(kSave).substr(1)); }},
        {"an unknown type", changed([](BinaryData& file) { account(file).CreateChildUnit(Type{999}); })},
        {"something else in a bag", changed([](BinaryData& file) {
             // A door is a type the game knows, but one that has no place in a bag.
             UnitOf(file, Type::PlayerItemsBag).GetChild(0).CreateChildUnit(Type::Door);
         })},
        {"something else among the levels",
         changed([](BinaryData& file) { UnitOf(file, Type::LevelsData).CreateChildUnit(Type::Door); })},
        {"something else among the quests",
         changed([](BinaryData& file) { UnitOf(file, Type::ActiveQuests).CreateChildUnit(Type::Door); })},
        {"a doubled block", changed([](BinaryData& file) { file.CloneUnit(account(file)); })},
        {"a missing block", changed([](BinaryData& file) { account(file) = BinaryUnit(Type::Item); })},
        {"a refused block", changed([](BinaryData& file) {
             // The block is present and of the right type, but one byte is too little for it to be
             // accepted.
             account(file).Clear();
             account(file).Stream().WriteByte(0);
         })},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        SavedGame game;
        PlayersInventory().AddGold(250);
        // The account block holds this flag, and some of the cases below destroy that very block.
        PlayerProfile::SetGameIsNotNew();
        PlayerProfile::SaveGame();
        c.damage(game);
        // The gold has to come out of the damaged file itself, not out of the save before it.
        std::filesystem::remove(game.folder.path / "Data/Save.data.before");
        // Has to be read before the start and the save, which put another file in its place.
        const std::string damaged = game.folder.Read(kSave);

        game.Start();
        EXPECT_TRUE(PlayerProfile::SaveGame());
        EXPECT_EQ(PlayersInventory().Gold(), 250u);
        // Holds even where the account block is missing or refused: a save that was found means
        // that this is no new game, whatever the reset flag would say.
        EXPECT_FALSE(PlayerProfile::IsNewGame());
        // A whole save leaves no copy, so reading it gives an empty string. Comparing inside
        // EXPECT_TRUE keeps the binary content out of the failure message.
        EXPECT_TRUE(game.folder.Read("Data/Save.data.bad") == (c.is_copied ? damaged : ""));
    }
}

TEST(PlayerProfile, ASaveThatTheRunHasNotReadIsKeptBeforeAnotherTakesItsPlace) {
    SavedGame game;
    PlayersInventory().AddGold(250);
    PlayerProfile::SaveGame();
    PlayerProfile::SaveGame();
    const std::string hero = game.folder.Read(kSave);
    const std::filesystem::path data = game.folder.path / "Data", away = game.folder.path / "Away";
    const auto bad = [&game](const std::string& number) {
        return game.folder.Read("Data/Save.data.bad" + number);
    };
    // A run that replaces its own saves makes no copies.
    EXPECT_EQ(bad(""), "");

    std::filesystem::rename(data, away);  // a share that isn't connected yet
    // A plain file now has the folder's name, so neither reading nor creating the folder can work
    // and the run begins without the hero.
    game.folder.Write("Data", "");
    game.Start();
    EXPECT_FALSE(PlayerProfile::SaveGame());
    std::filesystem::remove(data);
    std::filesystem::rename(away, data);
    // The folder is back with a save this run never read. It must be put aside before the new game
    // is written over it.
    EXPECT_TRUE(PlayerProfile::SaveGame());
    EXPECT_TRUE(bad("") == hero);

    game.folder.Write("another", "another computer's");
    std::filesystem::rename(game.folder.path / "another", game.folder.path / kSave);
    // Two saves, but one copy: the first finds a foreign file, the second finds the run's own. The
    // hero's copy moves on to number 1 and number 2 stays free.
    EXPECT_TRUE(PlayerProfile::SaveGame() && PlayerProfile::SaveGame());
    EXPECT_EQ(bad(""), "another computer's");
    EXPECT_TRUE(bad("1") == hero);
    EXPECT_EQ(bad("2"), "");
}

TEST(PlayerProfile, OfTooManyCopiesTheOldestMakesWay) {
    const SavedGame game;
    const auto lose = [](int first, int last) {
        for (int i = first; i <= last; ++i) SaveFile::KeepReplaced(std::to_string(i));
    };
    const auto copy = [&game](const std::string& number) {
        return game.folder.Read("Data/Save.data.replaced" + number);
    };
    // There is room for 100 copies: one without a number and 1 to 99. The 101st drops copy 1 and
    // moves the others down, so number 1 holds 2, number 99 holds 100 and the newest is 101.
    lose(1, 101);
    EXPECT_EQ(copy("") + " " + copy("99") + " " + copy("1"), "101 100 2");
    std::filesystem::remove(game.folder.path / "Data/Save.data.replaced50");  // the player has tidied up
    // The gap at 50 takes up the move, so nothing is dropped. The numbers above it go down by one,
    // which brings 52 to number 50, while number 1 still holds 2.
    lose(102, 102);
    EXPECT_EQ(copy("") + " " + copy("99") + " " + copy("50") + " " + copy("1"), "102 101 52 2");
    std::filesystem::remove(game.folder.path / "Data/Save.data.replaced7");
    std::filesystem::remove(game.folder.path / "Data/Save.data.replaced99");
    // Number 99 is free, so 102 goes straight there and nothing moves: 98 still holds 100 and the
    // gap at 7 remains.
    lose(103, 103);
    EXPECT_EQ(copy("") + " " + copy("99") + " " + copy("98") + " " + copy("7"), "103 102 100 ");
}

TEST(PlayerProfile, ASecondCopyOfTheGameGetsNoLockWhileTheFirstLives) {
    const TemporaryFolder folder;
    FileSystem::SetPersistentPath(folder.path.string());
    ASSERT_TRUE(FileSystem::Lock());
    // The statement runs in a child process. A refused lock is false and so exit code 0. Using
    // _exit skips the destructors and exit handlers, so the child can't clean up what its parent
    // still uses.
    EXPECT_EXIT(_exit(FileSystem::Lock()), testing::ExitedWithCode(0), "");
    // Lets the lock go as the end of the first copy would; the path has to be set again
    // afterwards.
    FileSystem::Reset();
    FileSystem::SetPersistentPath(folder.path.string());
    EXPECT_TRUE(FileSystem::Lock()) << "the file that is left does not count";
    FileSystem::Reset();
}

TEST(PlayerProfile, APurchaseSavesWhatBelongsTogether) {
    LoadBagItems();
    Dungeon game;
    PlayerProfile::GamePlayer().TownChest().AddInventoryItem(NewItem(1));
    PlayerProfile::SaveBuy(true);
    game.Restart();
    EXPECT_FALSE(PlayerProfile::GamePlayer().TownChest().IsEmpty());

    // Inside a run the purchase has to take the level along. If the item were saved without the
    // progress, or the other way round, the next start would put together two different moments.
    game.Enter(7).progress = 42;
    PlayersInventory().AddInventoryItem(NewItem(6));
    PlayerProfile::SaveBuy(true);
    game.Restart();
    EXPECT_EQ(game.Enter(7).progress, 42);
    EXPECT_EQ(Stacks(PlayersInventory(), SlotType::Items), "6");
}

TEST(PlayerProfile, NothingTouchesTheFileBeforeItIsRead) {
    SavedGame game;
    PlayersInventory().AddGold(250);
    PlayerProfile::SaveGame();
    const std::string saved = game.folder.Read(kSave);

    game.Launch();
    // The hero in hand is an empty one until DataLoaded. Writing him now would replace the 250
    // gold, so SaveGame has to refuse.
    PlayerProfile::LoadPlayer();
    EXPECT_FALSE(PlayerProfile::SaveGame());
    EXPECT_FALSE(GameState::IsSaveLoaded());
    EXPECT_EQ(game.folder.Read(kSave), saved);
    game.DataLoaded();
    EXPECT_EQ(PlayersInventory().Gold(), 250u);
}

TEST(PlayerProfile, AWriteThatFailsCostsNothing) {
    SavedGame game;
    const std::filesystem::path data = game.folder.path / "Data";
    struct Case {
        const char* what;
        std::function<void()> spoil, repair;
        const char* logged;
    };
    // A save is first written to Save.data.new, which is why spoiling that name must leave
    // Save.data as it was. The first case repairs nothing: the next save has to cope with what is
    // left there.
    const Case cases[] = {
        {"full disk", [&] { std::filesystem::create_symlink("/dev/full", data / "Save.data.new"); }, [] {},
         "No space left on device"},
        {"no way to write",
         [&] { std::filesystem::create_directories(data / "Save.data.new" / "in the way"); },
         [&] { std::filesystem::remove_all(data / "Save.data.new"); },
         "GameServices::save_local: can't save"},
        {"no folder",
         [&] {
             std::filesystem::rename(data, game.folder.path / "Away");
             game.folder.Write("Data", "");
         },
         [&] {
             std::filesystem::remove(data);
             std::filesystem::rename(game.folder.path / "Away", data);
         },
         "GameServices::save_local: can't create directory"},
    };
    std::uint64_t gold = 0;
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        const std::string saved = game.folder.Read(kSave);
        c.spoil();
        PlayersInventory().AddGold(1);
        // The save fails, but the gold stays with the running game.
        EXPECT_FALSE(PlayerProfile::SaveGoldAndDiamonds(true));
        c.repair();
        EXPECT_EQ(game.folder.Read(kSave), saved);
        EXPECT_NE(game.folder.Log().find(c.logged), std::string::npos);

        // This saves another part of the game, yet the gold of the failed save must go along with
        // it. So the total after the start grows by one per case: 1, 2, 3.
        EXPECT_TRUE(PlayerProfile::SaveStatistics(true));
        game.Start();
        EXPECT_EQ(PlayersInventory().Gold(), ++gold);
    }
}

TEST(PlayerProfile, ANewGameKeepsLocksAndStatistics) {
    SavedGame game;
    PlayersInventory().AddGold(250);
    GameLock::SetLocked(GameLock::Feature::Skills, true);
    GlobalStatistics::OnPlayerDie();
    PlayerProfile::SaveGame();

    const std::string old_game = game.folder.Read(kSave);
    // Puts the old game aside and drops the hero's things. What belongs to the player rather than
    // to the hero, the locks and the death count, stays.
    PlayerProfile::ClearGameSave();
    EXPECT_TRUE(game.folder.Read("Data/Save.data.old") == old_game);
    game.Start();
    EXPECT_EQ(PlayersInventory().Gold(), 0u);
    EXPECT_TRUE(GameLock::IsLocked(GameLock::Feature::Skills));
    EXPECT_EQ(GlobalStatistics::DeathCount(), 1);
}

TEST(PlayerProfile, ItemsThatMayDisappearAreKnownOnceThePlayerHadThem) {
    ClothesInfo bone, ring;
    bone.Load(
        ParseDocument("<Info id='301' type='Clothes' subType='Ring'>"
                      "<DisappearChance>0.5</DisappearChance><ClothesInfo type='Ring'/></Info>"));
    ring.Load(
        ParseDocument("<Info id='1601' type='Clothes' subType='Ring'><ClothesInfo type='Ring'/></Info>"));
    SavedGame game;
    const auto change = [](const ItemInfo& info, InventoryStatus status) {
        PlayersInventory().RunInventoryChangedEvent(std::make_shared<ItemData>(info), status);
    };
    // Putting an item on doesn't count as having received it; that takes ItemAdded.
    change(bone, InventoryStatus::Dressed);
    EXPECT_FALSE(PlayerProfile::CheckItemCanDisappear(301));
    change(bone, InventoryStatus::ItemAdded);
    change(bone, InventoryStatus::ItemAdded);
    // The ring has no DisappearChance, so it must not be recorded although it was added.
    change(ring, InventoryStatus::ItemAdded);
    PlayerProfile::ApplyLevelProgress(true);

    game.Start();
    EXPECT_TRUE(PlayerProfile::CheckItemCanDisappear(301));
    EXPECT_FALSE(PlayerProfile::CheckItemCanDisappear(1601));
    BinaryData file = game.File();
    // A count of four bytes and one id of two. A second entry for the bone added twice, or one for
    // the ring, would make it 8.
    EXPECT_EQ(UnitOf(file, Type::DisappearItems).Stream().Length(), 4 + 2);
}

TEST(PlayerProfile, ARunGoesOnWhereItWasSaved) {
    Dungeon game;
    RunLevel& level = game.Enter(7);
    EXPECT_EQ(PlayerProfile::ResurrectionAttempts(), GameVariables::Resurrection.LevelAttempts);
    level.progress = 42;
    PlayersInventory().AddDiamonds(3);
    // Activating a shrine is what saves the run here; no other save is asked for before the
    // restart.
    PlayerProfile::OnShrineActivated();

    game.Restart();
    EXPECT_TRUE(PlayerProfile::HasSavedLevel());
    EXPECT_EQ(CurrentLevel::Id(), 7);
    EXPECT_EQ(game.Enter(7).progress, 42);
    // Diamonds found in a run are kept apart as new ones until the run is applied.
    EXPECT_EQ(PlayersInventory().NewDiamonds(), 3u);

    // Ends the run: the 3 new diamonds become the player's own and the saved level is gone.
    PlayerProfile::ApplyLevelProgress(true);
    game.Restart();
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
    EXPECT_EQ(PlayersInventory().Diamonds(), 3u);
    EXPECT_EQ(PlayersInventory().NewDiamonds(), 0u);
}

TEST(PlayerProfile, ANewRunBeginsWithWhatWasBoughtInTown) {
    LoadBagItems();
    Dungeon game;
    game.Enter(1);
    PlayerProfile::SaveGame();  // keeps what he has in the intro, but no run to go on with
    game.Restart();
    // Bought after the intro's save, so a run that began with what the intro had left behind would
    // lack item 1.
    PlayersInventory().BuyItem(NewItem(1));
    PlayerProfile::SaveBuy(true);
    game.Enter(7);
    EXPECT_EQ(Stacks(PlayersInventory(), SlotType::Weapons), "1");
}

TEST(PlayerProfile, WhoClosesTheGameOverTheVictoryInTheIntroKeepsHisFinds) {
    LoadBagItems();
    Dungeon game;
    RunLevel& intro = game.Enter(1);
    PlayersInventory().AddInventoryItem(NewItem(1));
    // The level is won, but ApplyLevelProgress is not called before the program ends. The next
    // start has to hand over the finds from the saved level.
    intro.Win();
    PlayerProfile::SaveGame();  // by the lesson, whose end is not repeated
    game.Restart();
    EXPECT_EQ(Stacks(PlayersInventory(), SlotType::Weapons), "1");
}

TEST(PlayerProfile, ARunThatCannotGoOnIsDroppedAtTheStart) {
    struct Case {
        const char* what;
        std::function<void(BinaryData&)> change;  // of the file
    };
    const Case cases[] = {
        {"the player died",
         [](BinaryData& file) {
             DataStream& variables = UnitOf(file, Type::PlayerLevelVariables).Stream();
             // Byte 1 of this block tells that the player has died.
             variables.Seek(1);
             variables.WriteBool(true);
         }},
        {"a level that is gone",
         [](BinaryData& file) {
             DataStream& run = UnitOf(file, Type::LevelSave).Stream();
             // The id follows the state byte and a four-byte number, as RunLevel::Save writes
             // them. No level 99 exists.
             run.Seek(5);
             run.WriteInt16(std::uint16_t{99});
         }},
        {"only its state was saved",
         [](BinaryData& file) {
             BinaryUnit& run = UnitOf(file, Type::LevelSave);
             run.Clear();
             // Just a state, without the id that would tell which level to enter.
             run.Stream().WriteByte(3);
         }},
    };
    // 10 diamonds are saved before the run and 3 more within it. Dropping the run costs those 3
    // and leaves the 10.
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Dungeon game;
        PlayersInventory().AddDiamonds(10);
        PlayerProfile::SaveGame();
        game.Enter(7);
        PlayersInventory().AddDiamonds(3);
        PlayerProfile::SaveGame();
        BinaryData file = game.File();
        c.change(file);
        file.Save(kSave);

        game.Restart();
        EXPECT_FALSE(PlayerProfile::HasSavedLevel());
        EXPECT_FALSE(PlayerProfile::IsPlayerDead());
        EXPECT_EQ(PlayersInventory().Diamonds(), 10u);
        // The start itself must have rewritten the file with an empty level block, or the dead run
        // would be found again next time.
        file = game.File();
        EXPECT_EQ(UnitOf(file, Type::LevelSave).Stream().Length(), 0);
    }
}

TEST(PlayerProfile, ASaveOfAnotherBuildLosesOnlyItsRun) {
    struct Case {
        const char* what;
        std::size_t at;  // of the byte that is changed in the file's head
        char value;
    };
    // Byte 0 lies in the format version, where 24 is the format before, and byte 4 in the build's
    // hash. Either change costs the run, but not the gold.
    const Case cases[] = {{"another build", 4, 0}, {"the format before", 0, 24}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        Dungeon game;
        PlayersInventory().AddGold(250);
        PlayerProfile::SaveGame();
        game.Enter(7);
        PlayerProfile::SaveGame();
        std::string file = game.folder.Read(kSave);
        file[c.at] = c.value;
        game.folder.Write(kSave, file);

        game.Restart();
        EXPECT_FALSE(PlayerProfile::HasSavedLevel());
        EXPECT_EQ(PlayersInventory().Gold(), 250u);
        // The start has saved the game again, so the file now bears the present format and build.
        EXPECT_EQ(game.File().LoadVersion(), BinaryData::Version);
        EXPECT_EQ(game.File().LoadBuildVersionHash(), GameVersion::BuildVersionHash);
    }
}

TEST(PlayerProfile, DeathEndsTheRunUnlessThePlayerRises) {
    Dungeon game;
    game.Enter(7);
    PlayerProfile::SaveGame();
    PlayerProfile::OnPlayerDie();
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
    // Rising makes the run one to go on with again and uses up the attempts.
    PlayerProfile::Resurrect();
    EXPECT_TRUE(PlayerProfile::HasSavedLevel());
    EXPECT_EQ(PlayerProfile::ResurrectionAttempts(), 0);
    // With no attempt left the count must stay at 0 and not go below.
    PlayerProfile::Resurrect();
    EXPECT_EQ(PlayerProfile::ResurrectionAttempts(), 0);
    PlayerProfile::ClearLevelProgress(true);
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
}

TEST(PlayerProfile, IntroAndArenaAreNeverContinued) {
    Dungeon game;
    EXPECT_FALSE(PlayerProfile::SaveCurrentLevel(false));
    game.Enter(1);
    // True says that saving went well, not that there is a run to continue: the intro is saved
    // without becoming one.
    EXPECT_TRUE(PlayerProfile::SaveCurrentLevel(false));
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
    // Clears away the intro so that the arena is the level that is found.
    engine::Scene::Reset();
    engine::Scene::Create("Arena").Add<TestArena>();
    EXPECT_FALSE(PlayerProfile::SaveCurrentLevel(false));
    EXPECT_FALSE(PlayerProfile::HasSavedLevel());
}
