#pragma once

#include <string>
#include <string_view>

#include "core/save/binary_data.h"

/// The save game on this device, `Data/Save.data`, and the copies beside it that keep it from being lost:
///
///     Save.data.before     the one that it replaced, for the start after a power cut
///     Save.data.bad        one that wasn't understood as a whole, was of an older format or never read
///     Save.data.old        the one that a new game ended
///     Save.data.replaced   the one that lost when this device and the cloud had different ones
///
/// Earlier copies of the last three kinds move aside, with a number behind their name: the higher, the newer.
namespace SaveFile {

inline constexpr const char* kPath = "Data/Save.data";

/// Also waits until what was written is on the disk.
void Reset();

// Empty when there is none, or it can't be read.
std::string Read();
std::string ReadTheOneBefore();

/// False when it failed; the old file is whole then. One that this run has neither read nor written is kept
/// as a bad one. The disk is synced meanwhile, nobody waits for it.
bool Write(std::string_view bytes);

/// The file becomes a bad one, and makes way for a whole one.
void SetAside();
/// The same, when the one before it is to count.
void GoBack();
/// For a file that does not read at all: it goes aside, and the one before it is read instead. `data` is
/// empty when that fails too.
void FallBack(BinaryData& data);
/// Copies the file that the game goes on from, once in a run of the program. Nothing is written until that
/// has worked.
void KeepNotUnderstood();
void KeepBeforeNewGame();
/// Nothing is written until that has worked; each write tries again.
void KeepReplaced(std::string bytes);
bool IsReplacedKept();

}  // namespace SaveFile
