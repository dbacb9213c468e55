#pragma once

/// The game as in a fresh process: no scene, no data, no player; the engine knows the game's components and
/// layers. The program begins with this, and so does every test. Files and log are left as they are.
void ResetGame();
