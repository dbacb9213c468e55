/*
 * Reads, replaces and extends small files for the local services. Read and Write handle whole
 * contents, while AddLine appends and makes no folders, so its folder must exist already.
 */
#include "platform/local_files.h"

#include <ctime>
#include <filesystem>
#include <fstream>
#include <sstream>
#include <system_error>

#include "engine/base/log.h"
#include "engine/base/replace_file.h"

namespace platform::LocalFiles {
namespace {

/// Enough for many evenings; a longer file begins anew.
constexpr std::uintmax_t kMostBytes = 1 << 20;

}  // namespace

std::string Read(const std::string& path) {
    std::ostringstream content;
    // A missing or empty file inserts no characters, which leaves the text empty and throws
    // nothing.
    content << std::ifstream(path, std::ios::binary).rdbuf();
    return content.str();
}

bool Write(const std::string& path, std::string_view content) {
    std::error_code error;
    // This error isn't looked at; the replacement below decides the result.
    std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
    try {
        engine::ReplaceFile(path, content);
        return true;
    } catch (const std::system_error&) {
        engine::log::Warning("Can't write " + path);
        return false;
    }
}

void AddLine(const std::string& path, std::string_view line) {
    std::error_code error;
    // A missing file sets the error and is passed over. A file of 1048576 bytes stays, one of
    // 1048577 is removed before the new line is added.
    if (const auto size = std::filesystem::file_size(path, error); !error && size > kMostBytes)
        std::filesystem::remove(path, error);
    const std::time_t now = std::time(nullptr);
    std::tm utc{};
    gmtime_r(&now, &utc);
    // The text is in UTC; its 20 characters and the closing zero fit.
    char time[32];
    std::strftime(time, sizeof time, "%Y-%m-%d %H:%M:%S ", &utc);
    std::ofstream(path, std::ios::app) << time << line << '\n';
}

}  // namespace platform::LocalFiles
