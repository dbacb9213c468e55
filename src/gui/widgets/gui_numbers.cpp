/*
 * Writes chances and remaining times as text, and tells when a shown time must be written again.
 */
#include "gui/widgets/gui_numbers.h"

#include <cmath>

#include "core/math/utils_math.h"
#include "core/save/packed_date.h"
#include "core/texts/localization.h"
#include "engine/base/numbers.h"

namespace GUINumbers {

std::string ChanceText(float chance) {
    // Rounds to hundredths of a percent: 0.33333 gives 3333, then "33.33%".
    return engine::NumberText(std::round(chance * 10000.0) / 100) + "%";
}

std::string TimeLeftText(std::string_view text_key, std::int64_t left) {
    const double seconds = static_cast<double>(left) / kTicksPerSecond;
    return Localization::Format(text_key,
                                {UtilsMath::GetTimeText(seconds, UtilsMath::TimeStringType::NoSeconds)});
}

bool IsShownTimeOutOfDate(std::int64_t shown, std::int64_t left) {
    constexpr std::int64_t kMinute = 60 * kTicksPerSecond;
    // `shown` is the time left at the last writing. With 150 seconds shown, 90 left is not yet out
    // of date, but 89 is.
    return shown - left > (left < kMinute ? kTicksPerSecond : kMinute);
}

}  // namespace GUINumbers
