#pragma once

#include "core/save/binary_data.h"

/// The save game on this device, `Data/Save.data`, and the copies beside it that keep it from being lost:
///
///     Save.data.before   the one that it replaced, for the start after a power cut
///     Save.data.bad      one that was not understood as a whole
///     Save.data.old      the one that a new game ended
///
/// Earlier copies of the last two kinds move aside, with a number behind their name.
namespace SaveFile {

inline constexpr const char* kPath = "Data/Save.data";

/// Also waits until what was written is on the disk.
void Reset();

/// False when it failed; the old file is whole then. The disk is synced meanwhile, nobody waits for it.
bool Write(const BinaryData& data);

/// For a file that does not read at all: it goes aside, and the one before it is read instead. `data` is
/// empty when that fails too.
void FallBack(BinaryData& data);
/// Copies the file as it is now, once in a run of the program. Nothing is written until that has worked.
void KeepNotUnderstood();
void KeepBeforeNewGame();

}  // namespace SaveFile
