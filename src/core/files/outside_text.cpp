/*
 * Makes a foreign text fit for the log: control characters become spaces, the characters that open
 * markup become entities, and the length is limited.
 */
#include "core/files/outside_text.h"

std::string GameLog::FromOutside(std::string_view text) {
    constexpr std::size_t kMostCharacters = 200, kMostBytesEach = 4;
    std::string harmless;
    std::size_t characters = 0;
    // The cut at 800 bytes bounds the work even when the text is nothing but continuation bytes,
    // which the character count below leaves out.
    for (const char byte : text.substr(0, kMostCharacters * kMostBytesEach)) {
        const bool begins_character = (byte & 0xC0) != 0x80;
        if (begins_character && ++characters > kMostCharacters) break;
        const auto code = static_cast<unsigned char>(byte);
        if (code < 0x20 || code == 0x7F)
            harmless += ' ';
        else if (code >= 0x80 && code < 0xA0 && harmless.ends_with('\xC2'))  // the others have two bytes
            harmless.back() = ' ';
        else if (byte == '&')
            harmless += "&amp;";
        else if (byte == '<')
            harmless += "&lt;";
        else
            harmless += byte;
    }
    return harmless;
}
