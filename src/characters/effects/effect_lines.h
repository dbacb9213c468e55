#pragma once

#include <string>
#include <string_view>

/// The pieces of which the lines about effects in tooltips are made.
namespace EffectLines {

/// The key's text, or the key itself.
std::string Text(std::string_view key);
/// With the number in place of "{0}".
std::string Line(std::string_view key, std::string_view number);

/// Halves go to the even neighbour.
std::string Rounded(float value);
/// "15" for 0.15, rounded.
std::string Percent(float fraction);
/// Without its fraction; 0 below 0.
std::string Whole(float value);
/// With its fraction, but without the errors that sums of floats gather.
std::string Exact(float value);
std::string ExactPercent(float fraction);

/// On a line of its own, to stand behind what an effect does.
std::string DurationBlock(float seconds);
/// What the next level gives, in brackets and in the colour of good news.
std::string Bonus(std::string_view number);

}  // namespace EffectLines
