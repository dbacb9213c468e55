#pragma once

#include <string>
#include <string_view>

namespace engine {

/// Writes a whole file, or leaves the old one as it is: the new content goes into a second file that then
/// takes its place, so neither a crash nor a full disk costs what was there. The disk isn't asked to sync:
/// the game saves at almost every action. Throws std::system_error.
void ReplaceFile(const std::string& path, std::string_view bytes);

}  // namespace engine
