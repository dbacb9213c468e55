#pragma once

#include <cstdint>
#include <string>
#include <string_view>

/// Chances and waiting times as the windows write them. Times are in the clock's ticks.
namespace GUINumbers {

/// With up to two decimals: 0.125 is "12.5%".
std::string ChanceText(float chance);

/// The translation of the key with the time in it: hours and minutes, or the seconds of the last minute.
std::string TimeLeftText(std::string_view text_key, std::int64_t left);
/// Such a text is written anew each minute, and each second in the last one.
bool IsShownTimeOutOfDate(std::int64_t shown, std::int64_t left);

}  // namespace GUINumbers
