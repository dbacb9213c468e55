#pragma once

#include <cstdint>

/// Which build this is. The main menu shows the text; every save game carries the hash.
namespace GameVersion {

inline constexpr const char* BuildVersion = "ag-ver-1.0.2:a786adc10:dv25";
inline constexpr std::uint32_t BuildVersionHash = 0xa786adc1;

}  // namespace GameVersion
