/*
 * Writes each save to this device and then offers it to the cloud, and at the start reads the
 * cloud's copy so that SaveChoice can pick the one to go on with. The read is a chain of
 * callbacks, from sign_in over on_signed_in and on_opened to on_read, with load_status as its
 * progress; fail_read can end it at each step. LoadGame leaves its callback in the shared state,
 * and answer_load runs it once the chain has ended, whichever of the two comes last. Reset has to
 * pass the format in first, because the choice calls its functions.
 */
#include "services/cloud/game_services.h"

#include <optional>
#include <utility>

#include "core/files/data_file.h"
#include "core/files/file_system.h"
#include "core/files/game_log.h"
#include "core/files/outside_text.h"
#include "engine/base/enum_words.h"
#include "engine/scene/clock.h"
#include "platform/services.h"
#include "save/save_file.h"

namespace GameServices {
namespace {

using GameLog::FromOutside;
using platform::CloudStatus;

constexpr float kReadPatience = 5;  // seconds
constexpr std::chrono::seconds kEndPatience(2);
constexpr const char* kDescription = "Crypt Of Wyrmfen Save Data";

// Only InProgress lets answers of the read count. Done and Failed last until Reset, so a later
// sign-in can send saves but never starts a second read.
enum class ClaudLoadStatus { None, InProgress, Done, Failed };

struct Commit {
    std::string bytes;
    double play_time_seconds = 0;
};

struct State {
    SaveChoice::Format format;
    bool is_signing_in = false, is_authenticated = false;
    std::string file_name = "0000_cowf.data";  // in the cloud
    ClaudLoadStatus load_status = ClaudLoadStatus::None;
    float read_time = 0;      // seconds waited so far
    std::string cloud_bytes;  // as they were read, until the choice is made
    LoadCallback load_callback;
    std::optional<Commit> unsent;  // the newest save, while he isn't signed in
    bool has_complained = false;
};
State state;

/// Null while the player has named no folder.
platform::CloudSave* cloud() {
    return platform::Outside().cloud_save.get();
}

std::string name_of(CloudStatus status) {
    return std::string(engine::EnumText(status));
}

// Needs a cloud: it is not checked for null here.
std::string cloud_file() {
    return FromOutside(cloud()->Place()) + "/" + FromOutside(state.file_name);
}

/// Every save would repeat it, so only the first of a run is logged.
void complain(const std::string& line) {
    if (!std::exchange(state.has_complained, true)) GameLog::Error(line);
}

/// Whatever the file holds: the profile makes the best of it.
void load_local(const LoadCallback& callback) {
    // Lives only as long as this call, and so does the pointer that the callback gets. A missing
    // file is normal and goes unlogged; one that is there but can't be opened is logged. Both end
    // in Fail.
    DataFile file;
    if (!FileSystem::IsFile(SaveFile::kPath)) return callback(LoadResult::Fail, nullptr);  // a first start
    if (file.Open(SaveFile::kPath, DataFileMode::Read)) return callback(LoadResult::Done, &file);
    GameLog::Error("GameServices::load_local: can't open save file");
    callback(LoadResult::Fail, nullptr);
}

// Gives the bytes of the winner, or nothing when no copy is whole, and then answer_load turns to
// load_local. The cloud's bytes are taken out of the state, so a second load in the same run sees
// none. The cloud's file is released for replacing only with the bytes that were understood here.
std::optional<std::string> resolve_save() {
    std::string cloud_bytes = std::exchange(state.cloud_bytes, {});
    SaveChoice::Result choice = SaveChoice::Resolve(cloud_bytes, state.format);
    if (choice.is_cloud_whole)
        cloud()->AllowReplacing(state.file_name, std::move(cloud_bytes));
    else if (!cloud_bytes.empty())
        complain("GameServices::resolve_save: " + cloud_file() +
                 " is damaged or of a newer game, and is left as it is");
    return std::move(choice.bytes);
}

bool is_reading() {
    return state.load_status == ClaudLoadStatus::InProgress;
}

void answer_load() {
    // Two things must have come together: the read is over, and somebody waits for the result.
    // That is why both LoadGame and the end of the read call this.
    if (is_reading() || !state.load_callback) return;
    // Taken out first, so that it runs once and may itself ask for another load.
    const LoadCallback callback = std::exchange(state.load_callback, nullptr);
    const std::optional<std::string> bytes = resolve_save();
    if (!bytes) return load_local(callback);
    DataStream stream = SaveChoice::StreamOf(*bytes);
    callback(LoadResult::Done, &stream);
}

void fail_read(const std::string& line) {
    complain(line);
    // Set before answer_load, which does nothing while the read is in progress. No bytes have been
    // stored at this point, so the choice is left with this device's copies.
    state.load_status = ClaudLoadStatus::Failed;
    answer_load();
}

void on_read(CloudStatus status, const std::string& bytes) {
    if (!is_reading()) return;
    GameLog::Message("GameServices::Init: read data status: " + name_of(status));
    if (status != CloudStatus::Success)
        return fail_read("GameServices::Init: read data failed: " + name_of(status) + ", " + cloud_file());
    GameLog::Message("GameServices::Init: read data Success: " + std::to_string(bytes.size()) + " bytes");
    state.cloud_bytes = bytes;
    state.load_status = ClaudLoadStatus::Done;
    answer_load();
}

void on_opened(CloudStatus status, const std::string& description) {
    // An answer may arrive after Update has given up. The game may already go on from another copy
    // by then, so neither this step nor on_read may bring the cloud's in.
    if (!is_reading()) return;
    if (status != CloudStatus::Success)
        return fail_read("GameServices::Init: can't open save file: " + cloud_file() +
                         ", reason: " + name_of(status));
    GameLog::Message("\tGoogle Cloud Save opened: " + FromOutside(state.file_name) + ", " +
                     FromOutside(description));
    cloud()->Read(state.file_name, on_read);
}

void on_committed(CloudStatus status) {
    if (status == CloudStatus::Success) return GameLog::Message("Game Save: " + name_of(status));
    complain("GameServices::SaveGame: can't save game: " + cloud_file() + ", reason: " + name_of(status));
}

void commit_unsent() {
    // Emptied as it is taken, so a save is sent once. With nothing waiting, as after most first
    // sign-ins, nothing is written.
    if (std::optional<Commit> save = std::exchange(state.unsent, {}))
        cloud()->Write({state.file_name, kDescription, save->play_time_seconds}, std::move(save->bytes),
                       on_committed);
}

void on_signed_in(bool is_signed_in) {
    // Cleared on failure too, so that the next save can try to sign in again.
    state.is_signing_in = false;
    if (!is_signed_in)
        return fail_read("GameServices::Init: Authenticate failed: the folder " +
                         FromOutside(cloud()->Place()) + " isn't there");
    GameLog::Message("Google Play Services authentication successful:");
    GameLog::Message("\tUser Name: " + FromOutside(cloud()->UserName()));
    GameLog::Message("\tUser ID: " + FromOutside(cloud()->UserId()));
    state.is_authenticated = true;
    // The name must be set before Open and commit_unsent, which both use it. Open is skipped when
    // the read has been given up, while a waiting save is still sent. When both are due, the read
    // is asked for before the write to the same file.
    state.file_name = cloud()->UserId() + "_cowf.data";
    if (is_reading()) cloud()->Open(state.file_name, on_opened);
    commit_unsent();
}

void sign_in() {
    // One attempt at a time. Saves made meanwhile replace each other in `unsent`, and on_signed_in
    // sends the last.
    if (!std::exchange(state.is_signing_in, true)) cloud()->SignIn(on_signed_in);
}

// Turned into bytes once, so this device and the cloud get identical copies, which
// SaveChoice::Resolve recognises by comparing them.
std::string bytes_of(const BinaryData& data) {
    DataStream stream;
    data.Save(stream);
    const auto bytes = stream.GetBytes();
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

}  // namespace

void Reset(const SaveChoice::Format& format) {
    state = {};
    state.format = format;
}

void Init() {
    if (state.load_status != ClaudLoadStatus::None) return;
    if (!cloud()) {
        // Failed rather than None, so that the read counts as over and LoadGame is answered at
        // once from this device.
        state.load_status = ClaudLoadStatus::Failed;
        return GameLog::Message("GameServices::Init: Authenticate failed: no cloud folder is set");
    }
    state.load_status = ClaudLoadStatus::InProgress;
    sign_in();
}

void Update() {
    // One patience covers the whole chain, not each step: a sign-in that takes 3 seconds leaves 2
    // for opening and reading. Time counts only while the read is in progress.
    if (!is_reading() || (state.read_time += engine::Clock::RealDelta()) < kReadPatience) return;
    fail_read("GameServices::Init: read data failed: no answer from " +
              (state.is_authenticated ? cloud_file() : FromOutside(cloud()->Place())));
}

bool IsInit() {
    return state.is_authenticated;
}

void LoadGame(LoadCallback callback) {
    // Must come before answer_load, which takes None for a read that is over and would answer
    // without having asked the cloud. If the read fails or ends inside Init, no callback is stored
    // yet, and answer_load below runs it.
    Init();
    state.load_callback = std::move(callback);
    answer_load();
}

bool SaveGame(const BinaryData& data, double play_time_seconds) {
    std::string bytes = bytes_of(data);
    const bool is_written = SaveFile::Write(bytes);
    // Three cases keep the save from the cloud: there is none, a copy that lost has not been kept
    // yet, or the game is still in its intro and would replace a longer one. The result tells only
    // about this device.
    if (!cloud() || !SaveFile::IsReplacedKept() || !SaveChoice::IsIntroOver(data)) return is_written;
    state.unsent = {std::move(bytes), play_time_seconds};
    state.is_authenticated ? commit_unsent() : sign_in();  // the share may have been connected meanwhile
    return is_written;
}

void AwaitRead(std::chrono::milliseconds frame_time) {
    if (is_reading()) cloud()->Finish(frame_time);
}

void Finish() {
    // Waits only for a player who is signed in, and at most kEndPatience. A save still in `unsent`
    // is not sent here.
    if (state.is_authenticated && !cloud()->Finish(kEndPatience))
        complain("GameServices::SaveGame: can't save game: no answer from " + cloud_file());
}

}  // namespace GameServices
