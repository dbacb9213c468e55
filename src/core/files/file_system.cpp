/*
 * Keeps the one folder that the game's files live in and answers questions about paths below it.
 * The start calls SetPersistentPath, then Lock, then Init; the root and data paths are empty until
 * Init, and the queries give false. Init also opens the way for the log, which needs the root
 * path. Failures of the disk come back as false or are passed over, not thrown.
 */
#include "core/files/file_system.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <atomic>
#include <cerrno>
#include <filesystem>
#include <stdexcept>
#include <utility>

#include "core/files/game_log.h"
#include "engine/base/log.h"

namespace FileSystem {
namespace {

std::string persistent_path;
bool has_persistent_path = false;  // the root folder leaves no name
int lock_file = -1;
std::string root_path, data_path;
std::atomic<bool> is_init = false;  // worker threads log

}  // namespace

// Closing the descriptor also gives up the claim on the folder, so another copy can take it.
void Reset() {
    is_init = has_persistent_path = false;
    if (lock_file >= 0) close(std::exchange(lock_file, -1));
    persistent_path = root_path = data_path = "";
    GameLog::Reset();
}

// For the root folder "/" the loop leaves an empty text, which is why has_persistent_path is set
// before it.
void SetPersistentPath(std::string_view path) {
    persistent_path = path;
    has_persistent_path = !path.empty();
    // Platforms name their folders with a separator behind them.
    while (persistent_path.ends_with('/') || persistent_path.ends_with('\\')) persistent_path.pop_back();
}

// Runs before Init, so it makes the folder itself. Only a lock held elsewhere gives false; when
// the lock file can't be opened, or locking fails for another reason, the game may start. The
// descriptor stays open on purpose, since the system drops the lock with it.
bool Lock() {
    std::error_code failure;
    std::filesystem::create_directories(persistent_path + "/", failure);
    lock_file = open((persistent_path + "/game.lock").c_str(), O_RDONLY | O_CREAT | O_CLOEXEC, 0644);
    return lock_file < 0 || flock(lock_file, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK;
}

void Init() {
    if (is_init) return;
    if (!has_persistent_path) throw std::logic_error("FileSystem::Init: no persistent path");
    root_path = persistent_path + "/";
    data_path = persistent_path + "/data/";
    std::error_code failure;  // without the folder the game still runs, it only keeps nothing
    std::filesystem::create_directories(root_path, failure);
    // The log would lie there too, so this line goes the engine's way.
    if (access(root_path.c_str(), W_OK) != 0)
        engine::log::Error("nothing can be written to " + persistent_path + ": this game will not be saved");
    // Set after the paths, since other threads take it as the sign that these can be used, and
    // before the messages below, since the log drops lines until then.
    is_init = true;

    GameLog::TakeEngineLines();
    GameLog::Message("---- File System ----");
    GameLog::Message("\tData path: " + data_path);
    GameLog::Message("\tRoot path: " + root_path);
    GameLog::Message("");
}

bool IsInit() {
    return is_init;
}
const std::string& RootPath() {
    return root_path;
}
const std::string& DataPath() {
    return data_path;
}

bool IsFile(std::string_view path) {
    std::error_code failure;
    return is_init && std::filesystem::is_regular_file(root_path + std::string(path), failure);
}

bool IsDir(std::string_view path) {
    std::error_code failure;
    return is_init && std::filesystem::is_directory(root_path + std::string(path), failure);
}

bool MKDir(std::string_view path) {
    if (!is_init) return false;
    std::error_code failure;
    std::filesystem::create_directories(root_path + std::string(path), failure);
    // Asks anew, because create_directories also returns false for a folder that was there
    // already.
    return IsDir(path);
}

}  // namespace FileSystem
