/*
 * Keeps saved games as plain files in one folder and lets Answers decide how each request ends.
 * Signing in sets the user's id; while it is empty, the calls for saved games answer NotSignedIn.
 * A game's bytes lie under its name and its notes beside them with ".txt" added: Write makes both,
 * Open reads the notes and Read the bytes.
 */
#include "engine/base/numbers.h"
#include "platform/answers.h"
#include "platform/cloud_save.h"
#include "platform/local_files.h"

namespace platform {
namespace {

class LocalCloud : public CloudSave {
public:
    explicit LocalCloud(std::string path) : folder(std::move(path)) {}

    void SignIn(std::function<void(bool)> answer) override {
        Answers::Ask(Request::SignIn, "", [this, answer](const Reply& reply) {
            // A bad reply clears the id and the name, so a failed sign-in also ends an earlier
            // one.
            user_id = reply.IsGood() ? reply.ValueOr(std::string("local_player")) : "";
            user_name = reply.IsGood() ? "Player of this computer" : "";
            answer(reply.IsGood());
        });
    }
    const std::string& UserId() const override { return user_id; }
    const std::string& UserName() const override { return user_name; }

    void Open(const std::string& name, std::function<void(CloudStatus, const SavedGame&)> answer) override {
        Answers::Ask(Request::OpenSavedGame, name, [this, name, answer](const Reply& reply) {
            const CloudStatus status = status_of(reply);
            if (status != CloudStatus::Success) return answer(status, {.name = name});
            const std::string notes = LocalFiles::Read(folder + "/" + name + ".txt");
            // The description is the first line of the notes: "Level 3\nPlayed time: ..." gives
            // "Level 3". If there is no line break, find returns npos and the whole text is taken;
            // missing notes give an empty description.
            answer(status, {name, notes.substr(0, notes.find('\n')), true});
        });
    }

    void Read(const SavedGame& game, std::function<void(CloudStatus, const std::string&)> answer) override {
        Answers::Ask(Request::ReadSavedGame, game.name, [this, game, answer](const Reply& reply) {
            const CloudStatus status = status_of(reply);
            if (status != CloudStatus::Success) return answer(status, "");
            // The file is read even if the reply brings its own bytes. A missing file counts as
            // empty bytes, not as a failure.
            answer(status, reply.ValueOr(LocalFiles::Read(folder + "/" + game.name)));
        });
    }

    void Write(const SavedGame& game, std::string bytes, double played_seconds,
               const std::string& description,
               std::function<void(CloudStatus, const SavedGame&)> answer) override {
        const std::string notes =
            description + "\nPlayed time: " + engine::NumberText(played_seconds) + " seconds\n";
        Answers::Ask(Request::WriteSavedGame, game.name,
                     [this, answer, notes, bytes = std::move(bytes),
                      closed = SavedGame{.name = game.name, .description = description}](const Reply& reply) {
                         CloudStatus status = status_of(reply);
                         const std::string path = folder + "/" + closed.name;
                         // The notes are written only after the bytes. If the notes fail, the
                         // answer is Unreachable although the new bytes stay.
                         if (status == CloudStatus::Success &&
                             !(LocalFiles::Write(path, bytes) && LocalFiles::Write(path + ".txt", notes)))
                             status = CloudStatus::Unreachable;
                         answer(status, closed);
                     });
    }

private:
    // Checks the sign-in when the reply comes, not when the request was made; a missing one
    // outweighs a good reply.
    CloudStatus status_of(const Reply& reply) const {
        if (user_id.empty()) return CloudStatus::NotSignedIn;
        return reply.IsGood() ? CloudStatus::Success : CloudStatus::Unreachable;
    }

    std::string folder;
    std::string user_id, user_name;
};

}  // namespace

std::unique_ptr<CloudSave> MakeLocalCloud(std::string folder) {
    return std::make_unique<LocalCloud>(std::move(folder));
}

}  // namespace platform
