#include "engine/base/replace_file.h"

#include <cerrno>
#include <cstdio>
#include <filesystem>
#include <system_error>

namespace engine {
namespace {

void check(bool done) {
    if (!done) throw std::system_error(errno, std::generic_category());
}

void write(const std::string& path, std::string_view bytes) {
    std::FILE* const file = std::fopen(path.c_str(), "wb");
    check(file);
    const bool written = bytes.empty() || std::fwrite(bytes.data(), 1, bytes.size(), file) == bytes.size();
    const int reason = errno;
    const bool closed = std::fclose(file) == 0;
    if (!written) errno = reason;
    check(written && closed);
}

}  // namespace

void ReplaceFile(const std::string& path, std::string_view bytes) {
    const std::string fresh = path + ".new";
    try {
        write(fresh, bytes);
        std::filesystem::rename(fresh, path);
    } catch (...) {
        std::error_code ignored;
        std::filesystem::remove(fresh, ignored);
        throw;
    }
}

}  // namespace engine
