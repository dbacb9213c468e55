#include "save/save_file.h"

#include <fcntl.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <mutex>
#include <optional>
#include <set>
#include <sstream>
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
constexpr const char *kBefore = ".before", *kBad = ".bad", *kOld = ".old", *kReplaced = ".replaced";
constexpr int kMostEarlierCopies = 99;

/// Brings files to the disk behind the game's back.
class Syncer {
public:
    void Ask(const fs::path& file) {
        const std::lock_guard lock(mutex);
        due.insert(file);
        if (std::exchange(is_running, true)) return;
        worker = std::jthread([this] {
            while (const std::optional<fs::path> next = take_due()) {
                sync(*next);
                sync(next->parent_path());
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
    std::optional<fs::path> take_due() {
        const std::lock_guard lock(mutex);
        is_running = !due.empty();
        if (!is_running) return {};
        return due.extract(std::prev(due.end())).value();  // a copy before the save that needs it
    }

    std::mutex mutex;
    std::set<fs::path> due;
    bool is_running = false;
    std::jthread worker;  // last, so that it ends first
};

struct Copy {
    std::string from, to;  // endings of the file's name
    auto operator<=>(const Copy&) const = default;
};

struct State {
    std::set<Copy> copies_due;
    std::string replaced_due;
    std::string known;      // what the file held when this run last read or wrote it
    std::string read_from;  // the ending of the file that the game goes on from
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

std::string content_of(const fs::path& file) {
    if (!has_content(file)) return {};
    std::ostringstream content;
    content << std::ifstream(file, std::ios::binary).rdbuf();
    return std::move(content).str();
}

/// Files are replaced, never changed, so a second name is as good as a copy. Not every disk has such names.
void make_copy(const fs::path& source, const fs::path& target) {
    fs::remove(target);
    std::error_code failure;
    fs::create_hard_link(source, target, failure);
    if (failure) fs::copy_file(source, target);
}

/// The newest of the earlier copies has the highest number. When the last number is taken, those behind the
/// first gap move down, or all, and the oldest makes way. Each step leaves a gap where the next one begins,
/// so that nothing is lost when one fails.
void make_room(const std::string& ending) {
    if (!has_content(path(ending))) return;
    const auto numbered = [&](int number) { return path(ending + std::to_string(number)); };
    if (fs::exists(numbered(kMostEarlierCopies))) {
        int gap = 1;
        while (gap < kMostEarlierCopies && fs::exists(numbered(gap))) ++gap;
        if (gap == kMostEarlierCopies) gap = 1;
        for (; gap < kMostEarlierCopies; ++gap)
            if (fs::exists(numbered(gap + 1))) fs::rename(numbered(gap + 1), numbered(gap));
    }
    int number = kMostEarlierCopies;
    while (number > 1 && !fs::exists(numbered(number - 1))) --number;
    fs::rename(path(ending), numbered(number));
}

bool make_due_copies() {
    std::erase_if(state->copies_due, [](const Copy& due) {
        const fs::path source = path(due.from), target = path(due.to);
        try {
            if (!has_content(source)) return true;
            if (has_content(target) && fs::equivalent(target, source)) return true;
            make_room(due.to);
            make_copy(source, target);
            GameLog::Message("SaveFile: the save is kept as " + target.string());
            return true;
        } catch (const fs::filesystem_error& failure) {
            GameLog::Error(std::string("SaveFile: can't keep a copy of the save: ") + failure.what());
            return false;
        }
    });
    return state->copies_due.empty();
}

bool keep_due_replaced() {
    if (state->replaced_due.empty()) return true;
    try {
        // A cloud that can't be written to loses with the same copy at every start.
        if (content_of(path(kReplaced)) != state->replaced_due) {
            FileSystem::MKDir(kFolder);
            make_room(kReplaced);
            engine::ReplaceFile(path(kReplaced), state->replaced_due);
            state->syncer.Ask(path(kReplaced));
        }
    } catch (const std::system_error& failure) {
        GameLog::Error(std::string("SaveFile: can't keep the save that is replaced: ") + failure.what());
        return false;
    }
    GameLog::Message("SaveFile: the save that is replaced is kept as " + path(kReplaced).string());
    state->replaced_due.clear();
    return true;
}

/// The folder may not have been there at the start, and another program may have put a save there since.
void keep_unseen() {
    if (!has_content(path())) return;
    const std::string bytes = content_of(path());
    if (bytes.empty() || bytes != state->known) state->copies_due.insert({"", kBad});
}

/// A file that may not be on the disk yet must not take the place of one that is.
void keep_as_the_one_before() {
    if (!state->syncer.IsDone() || !has_content(path())) return;
    try {
        make_copy(path(), path(kBefore));
    } catch (const fs::filesystem_error& failure) {
        GameLog::Warning(std::string("SaveFile: can't keep the save before: ") + failure.what());
    }
}

}  // namespace

void Reset() {
    state.emplace();
}

std::string Read() {
    state->read_from = "";
    return state->known = content_of(path());
}

std::string ReadTheOneBefore() {
    return content_of(path(kBefore));
}

bool Write(std::string_view bytes) {
    if (!FileSystem::MKDir(kFolder)) {
        GameLog::Error("GameServices::save_local: can't create directory");
        return false;
    }
    keep_unseen();
    if (!make_due_copies() || !keep_due_replaced()) return false;
    keep_as_the_one_before();
    try {
        engine::ReplaceFile(path(), bytes);
    } catch (const std::system_error& failure) {
        GameLog::Error(std::string("GameServices::save_local: can't save to file: ") + failure.what());
        return false;
    }
    state->known = bytes;
    state->read_from = "";
    state->syncer.Ask(path());
    return true;
}

void SetAside() {
    state->copies_due.insert({"", kBad});
    std::error_code failure;
    if (make_due_copies()) fs::remove(path(), failure);  // or it would become the one before
}

void GoBack() {
    SetAside();
    state->read_from = kBefore;
    GameLog::Warning("SaveFile: the game goes on from the save before the last");
}

void FallBack(BinaryData& data) {
    SetAside();
    data.Clear();
    if (!has_content(path(kBefore))) return;
    state->read_from = kBefore;
    KeepNotUnderstood();  // a whole one would have been chosen already
    if (data.Load(std::string(kPath) + kBefore))
        GameLog::Warning("SaveFile: the game goes on from the save before the last");
    else
        data.Clear();
}

void KeepNotUnderstood() {
    if (!FileSystem::IsInit() || std::exchange(state->is_bad_kept, true)) return;
    state->copies_due.insert({state->read_from, kBad});
    make_due_copies();
}

void KeepBeforeNewGame() {
    state->copies_due.insert({"", kOld});
    make_due_copies();
}

void KeepReplaced(std::string bytes) {
    state->replaced_due = std::move(bytes);
    keep_due_replaced();
}

bool IsReplacedKept() {
    return state->replaced_due.empty();
}

}  // namespace SaveFile
