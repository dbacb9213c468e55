#pragma once

/// The save game as a whole: it knows the owner of each block, the order in which they get theirs back, what
/// a new game clears and what a run in a dungeon leaves. Owners write their blocks through save_blocks.h;
/// what the player has bought and was asked is in player_account.h.
namespace PlayerProfile {

/// A fresh process. Managers whose events the hero listens to are reset before.
void Reset();

/// Reads the file once the game's data are there. Before that nothing is written.
void LoadGame();

/// Tells the player when his game can't be saved: once, and again only after a save has worked.
void Update();

/// For every scene with the player.
void LoadPlayer();
/// For a level's scene: continues the saved run, or begins a new one.
void LoadCurrentLevel();

/// A new game. Purchases, invitations, the player's statistics and the game's locks stay.
void ClearGameSave();

// The run in a dungeon.
void OnShrineActivated();  // saves the run
void OnPlayerDie();
void Resurrect();  // so does this
/// The player takes home what he has won.
void ApplyLevelProgress(bool save_to_file);
/// He leaves it behind.
void ClearLevelProgress(bool save_to_file);

}  // namespace PlayerProfile
