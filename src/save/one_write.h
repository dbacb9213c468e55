#pragma once

namespace PlayerProfile {

/// Keeps a deed of several steps whole in the file. While one lives, whoever asks for the file to be written
/// (a quest that hears of the first step) only fills his blocks; it is written once, when the last has ended.
class OneWrite {
public:
    OneWrite();
    ~OneWrite();
    OneWrite(const OneWrite&) = delete;
    OneWrite& operator=(const OneWrite&) = delete;

    /// Ends the deed here. False when the file could not be written.
    bool End();

private:
    bool has_ended = false;
};

}  // namespace PlayerProfile
