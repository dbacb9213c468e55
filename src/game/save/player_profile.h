#pragma once

#include <cstdint>

#include "core/save/binary_unit.h"
#include "events/event.h"

class GamePlayer;

/// The save game. It holds what the player keeps as one block for each owner, in memory and in a file. Owners
/// that have changed call their `Save...`; a new scene gets the player back from the blocks.
/// What he has bought and was asked also belongs here: player_account.h.
namespace PlayerProfile {

/// A fresh process. Managers whose events the hero listens to are reset before.
void Reset();

/// Reads the file once the game's data are there.
void LoadGame();
/// From then on the player is complete; before that nothing is written.
bool IsLoaded();
/// Also after each `LoadPlayer` and for a new game.
GameEvent::Event<>& EventSaveLoaded();

::GamePlayer& GamePlayer();

/// For every scene with the player.
void LoadPlayer();
/// For a level's scene: continues the saved run, or begins a new one.
void LoadCurrentLevel();

/// A new game. Purchases, invitations, the player's statistics and the game's locks stay.
void ClearGameSave();
/// True from the first start on. Whether the player has ever begun a game is `IsNewGame`.
bool HasSavedGame();
/// Whether there is a run to go on with.
bool HasSavedLevel();

/// Everything, the run in a dungeon included.
bool SaveGame();

// Each takes over what its owner has at this moment. The file is written only when asked for, always as a
// whole. False when that failed; the next write makes up for it.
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

// The run in a dungeon.
void OnShrineActivated();  // saves the run
void OnPlayerDie();
void Resurrect();
std::uint8_t ResurrectionAttempts();  // left in this run
bool IsPlayerDead();
/// The player takes home what he has won.
void ApplyLevelProgress(bool save_to_file);
/// He leaves it behind.
void ClearLevelProgress(bool save_to_file);

/// Whether an item of this kind on the ground may vanish when it is touched: the player has had one before.
bool CheckItemCanDisappear(std::uint16_t item_id);

}  // namespace PlayerProfile
