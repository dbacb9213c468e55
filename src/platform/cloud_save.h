#pragma once

#include <functional>
#include <memory>
#include <string>

namespace platform {

enum class CloudStatus { Success, Unreachable, NotSignedIn };

/// A saved game in the cloud as it was when it was opened.
struct SavedGame {
    std::string name{};
    std::string description{};
    bool is_open = false;  // writing closes it
};

/// Signs the player in and keeps his saved games where other devices find them. Answers come at the start of
/// a later frame.
class CloudSave {
public:
    virtual ~CloudSave() = default;

    virtual void SignIn(std::function<void(bool signed_in)> answer) = 0;
    /// Both are empty while he is not signed in.
    virtual const std::string& UserId() const = 0;
    virtual const std::string& UserName() const = 0;

    /// Begins it when there is none. Where two devices have written one, that with the longer played time
    /// counts.
    virtual void Open(const std::string& name,
                      std::function<void(CloudStatus, const SavedGame& opened)> answer) = 0;
    virtual void Read(const SavedGame& game,
                      std::function<void(CloudStatus, const std::string& bytes)> answer) = 0;
    virtual void Write(const SavedGame& game, std::string bytes, double played_seconds,
                       const std::string& description,
                       std::function<void(CloudStatus, const SavedGame& closed)> answer) = 0;
};

/// A folder of this machine.
std::unique_ptr<CloudSave> MakeLocalCloud(std::string folder);

}  // namespace platform
