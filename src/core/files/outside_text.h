#pragma once

#include <string>
#include <string_view>

namespace GameLog {

/// A text that a server, a shop or another program has written, as it may stand in the log: the log is a web
/// page, and would run its markup; errors also reach the terminal, which obeys control characters. Only the
/// first 200 characters are kept.
std::string FromOutside(std::string_view text);

}  // namespace GameLog
