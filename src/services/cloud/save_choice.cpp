/*
 * Decides between the save of this device and that of the cloud, and moves the device's files to
 * match. Resolve takes the device's copy from local_copy, parses the cloud's only when the bytes
 * differ, and lets cloud_wins compare the two. The files change along the way, and the loser is
 * put aside before the winner is written. Both functions of the format must be set, since they are
 * called unchecked.
 */
#include "services/cloud/save_choice.h"

#include <cstdint>
#include <utility>
#include <vector>

#include "core/files/game_log.h"
#include "core/files/muted_log.h"
#include "save/global_statistics.h"
#include "save/save_file.h"
#include "town/tutorials/tutorial_manager.h"

namespace SaveChoice {
namespace {

// Migration changes only the data. The bytes stay as they were read, and it is they that are
// compared, kept and handed on.
struct WholeCopy {
    std::string bytes;
    BinaryData data;
};

std::optional<WholeCopy> whole_copy(std::string bytes, const Format& format) {
    const GameLog::Muted quietly;  // whoever goes on with a damaged one tells of it
    DataStream stream = StreamOf(bytes);
    BinaryData data;
    if (!format.read_whole(stream, data)) return {};
    return WholeCopy{std::move(bytes), std::move(data)};
}

std::optional<WholeCopy> local_copy(const Format& format) {
    // The older file is tried only when the last isn't whole, and counts only when it is whole
    // itself. With neither whole, the files stay as they are.
    if (auto last = whole_copy(SaveFile::Read(), format)) return last;
    auto before = whole_copy(SaveFile::ReadTheOneBefore(), format);
    if (before) SaveFile::GoBack();
    return before;
}

std::uint64_t play_time(BinaryData& data) {
    for (int i = 0; i < data.NumUnits(); ++i)
        if (data.GetUnit(i).Type() == BinaryUnitType::GlobalStatistics)
            return GlobalStatistics::ReadPlayTimeSecondsFromBinaryUnit(data.GetUnit(i));
    return 0;
}

/// Saves within one second bear the same time, and the later of them is here: the cloud loses a tie.
bool cloud_wins(WholeCopy& cloud, std::optional<WholeCopy>& local, const Format& format) {
    format.migrate(cloud.data);
    if (!IsIntroOver(cloud.data)) return false;
    if (!local) return true;
    format.migrate(local->data);
    // Strictly more: with 3600 seconds on both sides this device wins, with 3601 in the cloud the
    // cloud does. A local game still in its intro loses whatever its time.
    return !IsIntroOver(local->data) || play_time(cloud.data) > play_time(local->data);
}

}  // namespace

Result Resolve(const std::string& cloud_bytes, const Format& format) {
    std::optional<WholeCopy> local = local_copy(format);
    // Equal bytes need no second parsing: the local copy is whole, so the cloud's is too.
    if (local && local->bytes == cloud_bytes) return {cloud_bytes, true};
    std::optional<WholeCopy> cloud = whole_copy(cloud_bytes, format);

    if (cloud && cloud_wins(*cloud, local, format)) {
        GameLog::Message("SaveChoice: the game goes on from the save in the cloud");
        if (local)
            SaveFile::KeepReplaced(std::move(local->bytes));
        else
            SaveFile::SetAside();
        SaveFile::Write(cloud_bytes);
        return {cloud_bytes, true};
    }

    // A whole cloud copy that lost is kept here, as later saves may replace it there. Without a
    // local copy there is then no winner, yet the cloud's still counts as whole.
    if (cloud) SaveFile::KeepReplaced(cloud_bytes);
    if (!local) return {{}, cloud.has_value()};
    return {std::move(local->bytes), cloud.has_value()};
}

// Data without a tutorial unit counts as a new game.
bool IsIntroOver(const BinaryData& data) {
    for (int i = 0; i < data.NumUnits(); ++i)
        if (data.GetUnit(i).Type() == BinaryUnitType::TutorialManager)
            return TutorialManager::IsDoneIn(data.GetUnit(i), TutorialType::Intro);
    return false;
}

DataStream StreamOf(std::string_view bytes) {
    return DataStream(std::vector<std::uint8_t>(bytes.begin(), bytes.end()));
}

}  // namespace SaveChoice
