#pragma once

#include <chrono>
#include <cstdint>
#include <functional>
#include <string>

#include "core/save/binary_data.h"
#include "services/cloud/save_choice.h"

/// Keeps the save game on this device, and for a player who is signed in also in the cloud. What happens to
/// the cloud never changes what happens on this device, and nothing there is replaced unseen.
namespace GameServices {

enum class LoadResult : std::int32_t { Done, Fail };
using LoadCallback = std::function<void(LoadResult, DataStream*)>;

void Reset(const SaveChoice::Format& format);

/// Signs in and reads the cloud's copy, once in a run of the program.
void Init();
/// Gives up a cloud that doesn't answer.
void Update();
/// The player is signed in.
bool IsInit();

/// Calls back once, as soon as the cloud has been read or given up: with the copy that counts, or with Fail
/// and null. The stream ends with the call. The game's data must be loaded.
void LoadGame(LoadCallback callback);
/// True when this device has it; the cloud gets it a little later. Whoever isn't signed in yet is tried
/// again.
bool SaveGame(const BinaryData& data, double play_time_seconds);

/// For frames that take no time, as those without a window: they would use up the cloud's time at once.
void AwaitRead(std::chrono::milliseconds frame_time);
/// At the end of the program: gives the last save a moment to arrive.
void Finish();

}  // namespace GameServices
