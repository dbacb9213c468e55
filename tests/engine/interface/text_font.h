#pragma once

#include <fstream>
#include <iterator>
#include <string>

namespace engine {

/// The file of the game's font for texts.
inline std::string TextFontFile() {
    std::ifstream file("data/Fonts/Text.woff", std::ios::binary);
    return std::string(std::istreambuf_iterator<char>(file), {});
}

}  // namespace engine
