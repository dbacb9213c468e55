#pragma once

namespace GameLog {

/// While one lives, its thread logs nothing: for trying what may well fail.
class Muted {
public:
    Muted() { ++count; }
    ~Muted() { --count; }
    Muted(const Muted&) = delete;
    Muted& operator=(const Muted&) = delete;

    static bool IsOn() { return count > 0; }

private:
    static inline thread_local int count = 0;
};

}  // namespace GameLog
