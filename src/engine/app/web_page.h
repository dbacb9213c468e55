#pragma once

#include <string>

namespace engine {

/// In the player's browser. An empty address opens nothing.
void OpenWebPage(const std::string& address);

}  // namespace engine
