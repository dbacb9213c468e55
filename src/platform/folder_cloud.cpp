#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <map>
#include <optional>
#include <string_view>
#include <utility>

#include "engine/base/numbers.h"
#include "platform/answers.h"
#include "platform/cloud_save.h"
#include "platform/errands.h"

namespace platform {
namespace {

/// The folder as the cloud's thread works with it. Beside each saved game lies a note for people to read;
/// nothing depends on it.
class SharedFolder {
public:
    SharedFolder(std::filesystem::path folder, std::string device_id)
        : path(std::move(folder)), unfinished_ending("." + std::move(device_id) + ".new") {}

    bool IsThere() const {
        std::error_code failure;
        return std::filesystem::is_directory(path, failure);
    }

    /// Empty for a file that isn't there; nothing when that can't be told, or it can't be read.
    std::optional<std::string> Read(const std::string& name) const {
        std::error_code failure;
        const std::uintmax_t size = std::filesystem::file_size(path / name, failure);
        if (failure == std::errc::no_such_file_or_directory && IsThere()) return "";
        if (failure || size > kMostBytes) return {};
        std::string bytes(size, '\0');
        std::ifstream file(path / name, std::ios::binary);
        if (!file.read(bytes.data(), std::ssize(bytes)) || file.peek() != EOF) return {};
        return bytes;
    }

    std::string Description(const std::string& name) const {
        const std::string note = Read(name + kNoteEnding).value_or("");
        return note.substr(0, note.find('\n'));
    }

    void AllowReplacing(const std::string& name, std::string bytes) { replaceable[name] = std::move(bytes); }

    CloudStatus Commit(const SavedGame& game, std::string bytes) {
        CloudStatus status = look_at(game.name);
        if (status != CloudStatus::Success) return status;
        const std::filesystem::path unfinished = path / (game.name + unfinished_ending);
        // Writing takes its time, and the other computer's file may arrive meanwhile.
        status = write_to_disk(unfinished, bytes) ? look_at(game.name) : CloudStatus::Unwritable;
        if (status == CloudStatus::Success &&
            std::rename(unfinished.c_str(), (path / game.name).c_str()) != 0)
            status = CloudStatus::Unwritable;
        if (status != CloudStatus::Success) {
            std::remove(unfinished.c_str());
            return status;
        }
        AllowReplacing(game.name, std::move(bytes));
        write_to_disk(
            path / (game.name + kNoteEnding),
            game.description + "\nPlayed time: " + engine::NumberText(game.played_seconds) + " seconds\n");
        return CloudStatus::Success;
    }

private:
    static constexpr std::uintmax_t kMostBytes = 4 << 20;  // over a hundred times a real save
    static constexpr const char* kNoteEnding = ".txt";

    /// Success when the file may be replaced.
    CloudStatus look_at(const std::string& name) {
        const std::optional<std::string> found = Read(name);
        if (!found) return IsThere() ? CloudStatus::Unreadable : CloudStatus::Unreachable;
        return found->empty() || *found == replaceable[name] ? CloudStatus::Success
                                                             : CloudStatus::WrittenElsewhere;
    }

    /// Others may write to the folder too, and a link of theirs could lead to any file of the player's.
    static bool write_to_disk(const std::filesystem::path& target, std::string_view bytes) {
        const int opened = open(target.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW | O_CLOEXEC, 0666);
        std::FILE* const file = opened < 0 ? nullptr : fdopen(opened, "wb");
        if (!file) return false;
        const bool is_written = std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size() &&
                                std::fflush(file) == 0 &&
                                (fsync(fileno(file)) == 0 || errno == EINVAL);  // not every share can sync
        return std::fclose(file) == 0 && is_written;
    }

    const std::filesystem::path path;
    const std::string unfinished_ending;
    std::map<std::string, std::string> replaceable;  // bytes by name
};

class FolderCloud : public CloudSave {
public:
    FolderCloud(std::string path, std::string device_id)
        : place(std::move(path)), folder(std::make_shared<SharedFolder>(place, std::move(device_id))) {}

    const std::string& Place() const override { return place; }

    void SignIn(std::function<void(bool)> answer) override {
        const auto work = [shared = folder] {
            return Reply{shared->IsThere() ? Outcome::Success : Outcome::Failure, {}};
        };
        ask(Request::SignIn, "", work, [this, answer](const Reply& reply) {
            // The same on every computer, so that all find the same file.
            user_id = reply.IsGood() ? reply.ValueOr(std::string("local_player")) : "";
            user_name = reply.IsGood() ? "Player of this computer" : "";
            answer(reply.IsGood());
        });
    }
    const std::string& UserId() const override { return user_id; }
    const std::string& UserName() const override { return user_name; }

    void Open(const std::string& name, std::function<void(CloudStatus, const std::string&)> answer) override {
        const auto work = [shared = folder, name] {
            return Reply{Outcome::Success, shared->Description(name)};
        };
        ask(Request::OpenSavedGame, name, when_signed_in(work), with_text(std::move(answer)));
    }

    void Read(const std::string& name, std::function<void(CloudStatus, const std::string&)> answer) override {
        const auto work = [shared = folder, name] {
            std::optional<std::string> bytes = shared->Read(name);
            if (bytes) return Reply{Outcome::Success, std::move(*bytes)};
            return reply_of(shared->IsThere() ? CloudStatus::Unreadable : CloudStatus::Unreachable);
        };
        ask(Request::ReadSavedGame, name, when_signed_in(work), with_text(std::move(answer)));
    }

    void AllowReplacing(const std::string& name, std::string bytes) override {
        const auto work = [shared = folder, name, allowed = std::move(bytes)] {
            shared->AllowReplacing(name, allowed);
            return Reply{};
        };
        errands.Add(work, [](const Reply&) {});
    }

    void Write(SavedGame game, std::string bytes, std::function<void(CloudStatus)> answer) override {
        auto work = [shared = folder, game, written = std::move(bytes)] {
            return reply_of(shared->Commit(game, written));
        };
        ask(Request::WriteSavedGame, game.name, when_signed_in(std::move(work)),
            [answer](const Reply& reply) { answer(status_of(reply)); });
    }

    bool Finish(std::chrono::milliseconds patience) override { return errands.Finish(patience); }

private:
    static Reply reply_of(CloudStatus status) {
        return status == CloudStatus::Success ? Reply{} : Reply{Outcome::Failure, status};
    }
    static CloudStatus status_of(const Reply& reply) {
        return reply.IsGood() ? CloudStatus::Success : reply.ValueOr(CloudStatus::Unreachable);
    }
    static Answers::Answer with_text(std::function<void(CloudStatus, const std::string&)> answer) {
        return [tell = std::move(answer)](const Reply& reply) {
            tell(status_of(reply), reply.IsGood() ? reply.ValueOr(std::string()) : "");
        };
    }

    Errands::Work when_signed_in(Errands::Work work) const {
        if (user_id.empty()) return [] { return reply_of(CloudStatus::NotSignedIn); };
        return work;
    }

    void ask(Request request, const std::string& name, Errands::Work work, Answers::Answer answer) {
        Answers::Ask(request, name, std::move(answer), [&](Answers::Answer deliver) {
            errands.Add(std::move(work), std::move(deliver), request == Request::WriteSavedGame ? name : "");
        });
    }

    const std::string place;
    const std::shared_ptr<SharedFolder> folder;  // touched by errands only
    std::string user_id, user_name;
    Errands errands;
};

}  // namespace

std::unique_ptr<CloudSave> MakeFolderCloud(std::string folder, std::string device_id) {
    return std::make_unique<FolderCloud>(std::move(folder), std::move(device_id));
}

}  // namespace platform
