#pragma once

#include <string>
#include <string_view>

/// The few files in which the stand-ins remember things. Failures are logged.
namespace platform::LocalFiles {

/// Empty when there is no such file.
std::string Read(const std::string& path);
/// Replaces the whole file or leaves the old one as it is. Makes the folders above.
bool Write(const std::string& path, std::string_view content);
/// Adds a line that begins with the time.
void AddLine(const std::string& path, std::string_view line);

}  // namespace platform::LocalFiles
