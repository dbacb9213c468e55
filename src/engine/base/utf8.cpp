#include "engine/base/utf8.h"

#include <cstddef>

namespace engine {

char32_t TakeCharacter(std::string_view& utf8) {
    const auto first = static_cast<unsigned char>(utf8.front());
    utf8.remove_prefix(1);
    if (first < 0x80) return first;
    const std::size_t tail = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    if (first < 0xC2 || first > 0xF4 || utf8.size() < tail) return kBrokenCharacter;
    char32_t character = first & (0x3F >> tail);
    for (const char next : utf8.substr(0, tail)) {
        const auto byte = static_cast<unsigned char>(next);
        if ((byte & 0xC0) != 0x80) return kBrokenCharacter;
        character = character << 6 | (byte & 0x3F);
    }
    constexpr char32_t smallest[] = {0, 0x80, 0x800, 0x10000};
    const bool is_half = character >= 0xD800 && character <= 0xDFFF;
    if (character < smallest[tail] || character > 0x10FFFF || is_half) return kBrokenCharacter;
    utf8.remove_prefix(tail);
    return character;
}

}  // namespace engine
