#include "core/files/outside_text.h"

std::string GameLog::FromOutside(std::string_view text) {
    constexpr std::size_t kMostCharacters = 200, kMostBytesEach = 4;
    std::string harmless;
    std::size_t characters = 0;
    for (const char byte : text.substr(0, kMostCharacters * kMostBytesEach)) {
        const bool begins_character = (byte & 0xC0) != 0x80;
        if (begins_character && ++characters > kMostCharacters) break;
        if (byte == '&')
            harmless += "&amp;";
        else if (byte == '<')
            harmless += "&lt;";
        else
            harmless += byte;
    }
    return harmless;
}
