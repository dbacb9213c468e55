#include "save/save_file.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <system_error>
#include <thread>
#include <utility>

#include "core/files/file_system.h"
#include "core/files/game_log.h"
#include "engine/base/replace_file.h"

namespace SaveFile {
namespace {

namespace fs = std::filesystem;

constexpr const char* kFolder = "Data";
constexpr const char *kBefore = ".before", *kBad = ".bad", *kOld = ".old";
constexpr int kMostEarlierCopies = 9;

/// Brings the file to the disk behind the game's back.
class Syncer {
public:
    void Ask(const fs::path& file) {
        const std::lock_guard lock(mutex);
        is_due = true;
        if (std::exchange(is_running, true)) return;
        worker = std::jthread([this, file] {
            while (take_due()) {
                sync(file);
                sync(file.parent_path());
            }
        });
    }
    bool IsDone() {
        const std::lock_guard lock(mutex);
        return !is_running;
    }

private:
    static void sync(const fs::path& path) {
        const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
        if (file < 0) return;
        fsync(file);
        close(file);
    }
    bool take_due() {
        const std::lock_guard lock(mutex);
        return is_running = std::exchange(is_due, false);
    }

    std::mutex mutex;
    bool is_due = false, is_running = false;
    std::jthread worker;  // last, so that it ends first
};

struct State {
    std::set<std::string> copies_due;  // by their ending
    bool is_bad_kept = false;
    Syncer syncer;
};
std::optional<State> state{std::in_place};

fs::path path(const std::string& ending = "") {
    return FileSystem::RootPath() + kPath + ending;
}

/// An empty file is all that a power cut may leave; there is nothing to keep of it.
bool has_content(const fs::path& file) {
    std::error_code failure;
    return fs::is_regular_file(file, failure) && !fs::is_empty(file, failure);
}

/// Files are replaced, never changed, so a second name is as good as a copy. Not every disk has such names.
void copy_to(const fs::path& target) {
    fs::remove(target);
    std::error_code failure;
    fs::create_hard_link(path(), target, failure);
    if (failure) fs::copy_file(path(), target);
}

void make_room(const std::string& ending) {
    if (!has_content(path(ending)) || fs::equivalent(path(ending), path())) return;
    int number = 1;
    while (number < kMostEarlierCopies && fs::exists(path(ending + std::to_string(number)))) ++number;
    fs::rename(path(ending), path(ending + std::to_string(number)));
}

bool make_due_copies() {
    std::erase_if(state->copies_due, [](const std::string& ending) {
        try {
            if (!has_content(path())) return true;
            make_room(ending);
            copy_to(path(ending));
            GameLog::Message("SaveFile: the save is kept as " + path(ending).string());
            return true;
        } catch (const fs::filesystem_error& failure) {
            GameLog::Error(std::string("SaveFile: can't keep a copy of the save: ") + failure.what());
            return false;
        }
    });
    return state->copies_due.empty();
}

/// A file that may not be on the disk yet must not take the place of one that is.
void keep_as_the_one_before() {
    if (!state->syncer.IsDone() || !has_content(path())) return;
    try {
        copy_to(path(kBefore));
    } catch (const fs::filesystem_error& failure) {
        GameLog::Warning(std::string("SaveFile: can't keep the save before: ") + failure.what());
    }
}

}  // namespace

void Reset() {
    state.emplace();
}

bool Write(const BinaryData& data) {
    if (!FileSystem::MKDir(kFolder)) {
        GameLog::Error("GameServices::save_local: can't create directory");
        return false;
    }
    if (!make_due_copies()) return false;
    keep_as_the_one_before();
    DataStream stream;
    data.Save(stream);
    const auto bytes = stream.GetBytes();
    try {
        engine::ReplaceFile(path(), {reinterpret_cast<const char*>(bytes.data()), bytes.size()});
    } catch (const std::system_error& failure) {
        GameLog::Error(std::string("GameServices::save_local: can't save to file: ") + failure.what());
        return false;
    }
    state->syncer.Ask(path());
    return true;
}

void FallBack(BinaryData& data) {
    state->copies_due.insert(kBad);
    std::error_code failure;
    if (make_due_copies()) fs::remove(path(), failure);  // or it would become the one before

    data.Clear();
    if (!has_content(path(kBefore))) return;
    if (data.Load(std::string(kPath) + kBefore))
        GameLog::Warning("SaveFile: the game goes on from the save before the last");
    else
        data.Clear();
}

void KeepNotUnderstood() {
    if (!FileSystem::IsInit() || std::exchange(state->is_bad_kept, true)) return;
    state->copies_due.insert(kBad);
    make_due_copies();
}

void KeepBeforeNewGame() {
    state->copies_due.insert(kOld);
    make_due_copies();
}

}  // namespace SaveFile
