#pragma once

#include <string>

namespace platform {

/// 32 small hexadecimal digits from the system's own randomness; the game's seeds have no part in them.
std::string RandomId();

}  // namespace platform
