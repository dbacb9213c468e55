#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "core/save/binary_data.h"

/// Which copy of the save game the player goes on with: that of this device, or that of the cloud. Only a
/// whole copy counts, a new game never wins, and a whole copy that loses is kept.
namespace SaveChoice {

/// What only the save game as a whole knows about its file.
struct Format {
    /// True when all of the stream is read into the data, and every block is known and there.
    bool (*read_whole)(DataStream& stream, BinaryData& data) = nullptr;
    bool (*migrate)(BinaryData& data) = nullptr;
};

struct Result {
    std::optional<std::string> bytes;  // nothing when no copy is whole
    bool is_cloud_whole = false;
};

/// Leaves the files of this device so that the winner is the save. `cloud_bytes` is empty without a copy
/// there.
Result Resolve(const std::string& cloud_bytes, const Format& format);

bool IsIntroOver(const BinaryData& data);

DataStream StreamOf(std::string_view bytes);

}  // namespace SaveChoice
