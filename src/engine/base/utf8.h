#pragma once

#include <string_view>

namespace engine {

/// What stands for a broken character.
inline constexpr char32_t kBrokenCharacter = 0xFFFD;

/// Takes the first character off a text in UTF-8 that isn't empty; of a broken one the first byte.
char32_t TakeCharacter(std::string_view& utf8);

}  // namespace engine
