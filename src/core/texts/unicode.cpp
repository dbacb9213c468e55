#include "core/texts/unicode.h"

#include <cstddef>

#include "engine/base/utf8.h"

namespace Unicode {
namespace {

char32_t to_lower(char32_t c) {
    const auto is_between = [c](char32_t first, char32_t last) { return first <= c && c <= last; };
    if (is_between('A', 'Z') || (is_between(0xC0, 0xDE) && c != 0xD7) || is_between(0x410, 0x42F))
        return c + 0x20;
    if (is_between(0x400, 0x40F)) return c + 0x50;
    // Here capital and small letters stand side by side.
    if (is_between(0x139, 0x148) || is_between(0x179, 0x17E)) return c + c % 2;
    if (c == 0x178) return 0xFF;
    if (is_between(0x100, 0x177) && c != 0x130 && c != 0x138) return c | 1;
    return c;
}

}  // namespace

void Append(char32_t character, std::string& utf8) {
    const auto tail = [&](int shift) { utf8 += static_cast<char>(0x80 | ((character >> shift) & 0x3F)); };
    if (character < 0x80) {
        utf8 += static_cast<char>(character);
    } else if (character < 0x800) {
        utf8 += static_cast<char>(0xC0 | character >> 6);
        tail(0);
    } else if (character < 0x10000) {
        utf8 += static_cast<char>(0xE0 | character >> 12);
        tail(6), tail(0);
    } else {
        utf8 += static_cast<char>(0xF0 | character >> 18);
        tail(12), tail(6), tail(0);
    }
}

std::string ToUtf8(std::u16string_view text) {
    std::string utf8;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char32_t unit = text[i];
        const char32_t next = i + 1 < text.size() ? text[i + 1] : 0;
        if (unit < 0xD800 || unit > 0xDFFF) {
            Append(unit, utf8);
        } else if (unit < 0xDC00 && next >= 0xDC00 && next <= 0xDFFF) {
            Append(0x10000 + ((unit - 0xD800) << 10) + (next - 0xDC00), utf8);
            ++i;
        } else {
            Append(engine::kBrokenCharacter, utf8);
        }
    }
    return utf8;
}

std::u16string ToUtf16(std::string_view text) {
    std::u16string utf16;
    while (!text.empty()) {
        const char32_t character = engine::TakeCharacter(text);
        if (character < 0x10000) {
            utf16 += static_cast<char16_t>(character);
        } else {
            utf16 += static_cast<char16_t>(0xD7C0 + (character >> 10));
            utf16 += static_cast<char16_t>(0xDC00 | (character & 0x3FF));
        }
    }
    return utf16;
}

std::string ToLower(std::string_view text) {
    std::string lower;
    while (!text.empty()) Append(to_lower(engine::TakeCharacter(text)), lower);
    return lower;
}

}  // namespace Unicode
