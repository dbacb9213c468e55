#pragma once

#include "engine/input/input.h"

namespace engine {

/// Takes all keys for something that covers the whole game. While one lives, and to the end of its last
/// frame, `Input` tells of no key.
class KeyGrab {
public:
    KeyGrab();
    ~KeyGrab();
    KeyGrab(const KeyGrab&) = delete;
    KeyGrab& operator=(const KeyGrab&) = delete;

    bool WentDown(Key key) const;
};

}  // namespace engine
