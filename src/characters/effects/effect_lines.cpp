/*
 * Turns numbers into text and puts them into translated lines; the percent functions multiply by
 * 100 and leave the digits to Rounded or Exact.
 */
#include "characters/effects/effect_lines.h"

#include <charconv>
#include <cmath>
#include <cstdint>
#include <iterator>

#include "core/math/amounts.h"
#include "core/math/utils_math.h"
#include "core/texts/colored.h"
#include "core/texts/localization.h"
#include "gui/front/game_gui_base.h"

namespace EffectLines {

std::string Text(std::string_view key) {
    return Localization::Translated(key);
}

std::string Line(std::string_view key, std::string_view number) {
    return Localization::Format(key, {number});
}

std::string Rounded(float value) {
    // With the usual rounding mode 2.5 gives "2" and 3.5 gives "4". A value that ToInteger cannot
    // convert becomes "0".
    return std::to_string(engine::ToInteger<std::int64_t>(std::nearbyint(value)).value_or(0));
}

std::string Percent(float fraction) {
    return Rounded(fraction * 100);
}

std::string Whole(float value) {
    return std::to_string(Amounts::Whole(value));
}

std::string Exact(float value) {
    // Six significant digits hide float noise: 0.1f + 0.2f prints as "0.3". Larger numbers lose
    // digits too, and 1234567 becomes "1.23457e+06".
    constexpr int sure_digits = 6;
    char text[32];
    return {text, std::to_chars(text, std::end(text), value, std::chars_format::general, sure_digits).ptr};
}

std::string ExactPercent(float fraction) {
    return Exact(fraction * 100);
}

std::string DurationBlock(float seconds) {
    return "\n" + Text("duration") + ": " + UtilsMath::GetTimeText(seconds, UtilsMath::TimeStringType::Long);
}

std::string Bonus(std::string_view number) {
    return Colored(GameGUIBase::GoodColor(), "(+" + std::string(number) + ")");
}

}  // namespace EffectLines
