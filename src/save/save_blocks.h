#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>

#include "core/save/binary_data.h"
#include "core/save/saved_values.h"

/// What the player keeps, as one block for each owner, in memory and in a file. An owner that has changed
/// calls its `Save...`. Who the owners are is known only to player_profile.h, which stands above them all.
namespace PlayerProfile {

/// True from the first start on. Whether the player has ever begun a game is `IsNewGame`.
bool HasSavedGame();
/// Whether there is a run to go on with.
bool HasSavedLevel();

/// For scenes that lend the player a hero: nothing reaches the file any more while the program runs.
void KeepFileUntouched();
bool IsFileUntouched();

/// Everything, the run in a dungeon included.
bool SaveGame();

// Each takes over what its owner has at this moment. The file is written only when asked for, always as a
// whole. False when that failed; the next write makes up for it. In a dungeon his bags and his purse are
// never saved without the run: what he has found would lie in its chest again.
bool SavePlayer(bool save_to_file);
bool SavePlayerStats(bool save_to_file);
bool SaveGoldAndDiamonds(bool save_to_file);
bool SaveBuy(bool save_to_file);
bool SaveStoreBuy(bool save_to_file);
bool SaveInventoryAndChest(bool save_to_file);
bool SavePotionSlots(bool save_to_file);
bool SaveMastery(bool save_to_file);
bool SaveLevelsData(bool save_to_file);
bool SaveStoresData(bool save_to_file);
bool SaveTownBuildingsLocked(bool save_to_file);
bool SaveQuests(bool save_to_file);
bool SaveTutorials(bool save_to_file);
bool SaveSalaryManager(bool save_to_file);
bool SaveDailyChallenge(bool save_to_file);
bool SaveHolidays(bool save_to_file);
bool SaveMagicChest(bool save_to_file);
bool SaveIAPStore(bool save_to_file);
bool SaveArenaManager(bool save_to_file);
bool SaveShrineCards(bool save_to_file);
bool SaveStatistics(bool save_to_file);
bool SaveLevelsStatistics(bool save_to_file);
bool SavePlayerLevelVariables(bool save_to_file);
bool SavePlayerGlobalVariables(bool save_to_file);
bool SaveDisappearItems(bool save_to_file);
/// False also outside of a dungeon. The intro is never saved.
bool SaveCurrentLevel(bool save_to_file);

std::uint8_t ResurrectionAttempts();  // left in this run
bool IsPlayerDead();
/// From the arena or from giving up a run on, until the hero is read again, no save takes over his bags: what
/// is knocked out of his hands in the arena is still his, and what he found in that run is not.
bool AreBagsLent();
/// Whether an item of this kind on the ground may vanish when it is touched: the player has had one before.
bool CheckItemCanDisappear(std::uint16_t item_id);

}  // namespace PlayerProfile

/// The blocks themselves, for the profile alone.
namespace PlayerProfile::Blocks {

/// One persistent part of the game and what its owner does with it.
struct Owner {
    BinaryUnitType type;
    void (*write)(BinaryUnit&);
    bool (*read)(BinaryUnit&);
    void (*set_default)() = nullptr;  // when it can't be read
};

/// What becomes of the dungeon when the game is saved.
enum class Run {
    Saved,
    NeverSaved,
    LeftAlone,  // it isn't there yet, or it has been given up
    Won,        // saved at its exit; so the hero stays too, until he takes his finds home
    TakenHome,  // he is saved as in the town
};

struct Setup {
    std::span<const Owner> owners;  // in the order of the file
    Run (*current_run)() = nullptr;
    bool (*write_file)(const BinaryData&) = nullptr;
};

/// What the profile keeps itself.
struct Variables {
    std::uint8_t resurrection_attempts = 0;
    bool is_player_dead = false;
    bool are_bags_lent = false;
    SavedList<std::int32_t, std::uint16_t> can_disappear_items;  // their ids
};

void Reset(const Setup& setup);
Variables& Kept();

/// Makes the file's units the blocks; the last of a type counts. From here on the file may be written.
void Take(BinaryData& file);
BinaryUnit& Unit(BinaryUnitType type);
void Clear(std::initializer_list<BinaryUnitType> types);
/// Takes over what the owners have now.
bool Save(std::initializer_list<BinaryUnitType> types, bool save_to_file);
/// Hands the block to its owner. False when he could do nothing with it and has his default state.
bool Read(BinaryUnitType type);

}  // namespace PlayerProfile::Blocks
