#pragma once

#include <chrono>
#include <functional>
#include <memory>
#include <string>

namespace platform {

/// The words stand in the log.
enum class CloudStatus { Success, NotSignedIn, Unreachable, Unreadable, Unwritable, WrittenElsewhere };

struct SavedGame {
    std::string name{};
    std::string description{};
    double played_seconds = 0;
};

/// Signs the player in and keeps his saved games where other devices find them. No call waits; the work is
/// done in the order of the calls, and answers come at the start of a later frame.
class CloudSave {
public:
    virtual ~CloudSave() = default;

    /// Where it is, for the log.
    virtual const std::string& Place() const = 0;

    virtual void SignIn(std::function<void(bool signed_in)> answer) = 0;
    /// Both are empty while he is not signed in.
    virtual const std::string& UserId() const = 0;
    virtual const std::string& UserName() const = 0;

    /// One that isn't there yet opens too, and has no bytes.
    virtual void Open(const std::string& name,
                      std::function<void(CloudStatus, const std::string& description)> answer) = 0;
    virtual void Read(const std::string& name,
                      std::function<void(CloudStatus, const std::string& bytes)> answer) = 0;

    /// The game has read these bytes, and they are safe elsewhere.
    virtual void AllowReplacing(const std::string& name, std::string bytes) = 0;
    /// Replaces only nothing, what was allowed, or what it has written last. A write that still waits when
    /// the next one of its name comes is dropped, and never answered.
    virtual void Write(SavedGame game, std::string bytes, std::function<void(CloudStatus)> answer) = 0;

    /// Waits until all work is done. False when that takes longer.
    virtual bool Finish(std::chrono::milliseconds patience) = 0;
};

/// A folder that several computers share; it is never created. `device_id` tells this one's unfinished files
/// from those of the others.
std::unique_ptr<CloudSave> MakeFolderCloud(std::string folder, std::string device_id);

}  // namespace platform
