#pragma once

#include <cstdint>
#include <functional>
#include <string>

#include "core/save/binary_data.h"

/// Keeps the save game on this device, and for a player who is signed in also in the cloud.
/// Placeholder: nobody is signed in.
namespace GameServices {

enum class LoadResult : std::int32_t { Done, Fail };

inline void Init() {}

/// Calls back once with the whole save file, or with Fail and null. The stream ends with the call.
void LoadGame(const std::function<void(LoadResult, DataStream*)>& callback);
/// The cloud keeps the save with the longer play time. True when this device has it.
bool SaveGame(const BinaryData& data, double play_time_seconds);

/// Empty while nobody is signed in.
inline std::string UserId() {
    return {};
}

}  // namespace GameServices
