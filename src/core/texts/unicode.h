#pragma once

#include <string>
#include <string_view>

/// The game's texts are UTF-8; saved texts are UTF-16. What is broken on either side becomes U+FFFD.
namespace Unicode {

void Append(char32_t character, std::string& utf8);
std::string ToUtf8(std::u16string_view text);
std::u16string ToUtf16(std::string_view text);

/// Knows the letters of Latin and Cyrillic alphabets.
std::string ToLower(std::string_view text);

}  // namespace Unicode
