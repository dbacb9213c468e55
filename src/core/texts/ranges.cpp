#include "core/texts/ranges.h"

#include <algorithm>
#include <array>
#include <limits>
#include <tuple>

#include "core/math/game_random.h"
#include "core/texts/number_forms.h"

using Numbers = std::array<std::string_view, 2>;

std::optional<Numbers> SplitRange(std::string_view text, std::string_view tag, std::string_view separators) {
    std::array<std::string_view, 3> pieces;
    for (std::size_t i = 0; i < pieces.size(); ++i) {
        const std::size_t end = text.find_first_of(separators);
        const bool last = i + 1 == pieces.size();
        if ((end == std::string_view::npos) != last) return {};
        pieces[i] = NumberForms::Trim(text.substr(0, end));
        if (!last) text.remove_prefix(end + 1);
    }
    if (pieces[0] != tag) return {};
    return Numbers{pieces[1], pieces[2]};
}

namespace {

template <class Range, class Parse>
bool parse_range(const std::optional<Numbers>& numbers, Parse parse, Range& range) {
    range = {};
    if (!numbers) return false;
    const auto first = parse((*numbers)[0]);
    const auto second = parse((*numbers)[1]);
    if (!first || !second) return false;
    range = *first < *second ? Range{*first, *second} : Range{*second, *first};
    return true;
}

std::string range_text(std::string_view start, auto min, auto max) {
    return std::string(start) + std::to_string(min) + ',' + std::to_string(max);
}

}  // namespace

bool RangeFloat::TryParse(std::string_view text, RangeFloat& range) {
    return parse_range(SplitRange(text, "#f", ":,"), NumberForms::ParseFloat<float>, range);
}

float RangeFloat::Rand() const {
    return GameRandom::Rand(Min, Max, GameRandom::Main);
}

bool RangeInt::TryParse(std::string_view text, RangeInt& range) {
    return parse_range(SplitRange(text, "#i", ":,"), NumberForms::ParseInteger<std::int32_t>, range);
}

std::string RangeInt::ToXmlString() const {
    return range_text("#i:", Min, Max);
}

RangeInt RangeInt::Intersection(const RangeInt& other) const {
    return {std::max(Min, other.Min), std::min(Max, other.Max)};
}

std::int32_t RangeInt::Rand() const {
    return GameRandom::Rand(Min, Max, GameRandom::Main);
}

bool RangeUlong::TryParse(std::string_view text, RangeUlong& range) {
    return parse_range(SplitRange(text, "#ul", ":,-"), NumberForms::ParseInteger<std::uint64_t>, range);
}

std::string RangeUlong::ToXmlString() const {
    return range_text("#ul:", Min, Max);
}
std::string RangeUlong::ToString() const {
    return range_text("[", Min, Max) + ']';
}

bool RangeUlong::Intersect(const RangeUlong& other) const {
    return Inside(other.Min) || Inside(other.Max) || (other.Min < Min && other.Max > Max);
}

RangeUlong RangeUlong::Intersection(const RangeUlong& other) const {
    return {std::max(Min, other.Min), std::min(Max, other.Max)};
}

std::uint64_t RangeUlong::Rand() const {
    return GameRandom::RandUlong(Min, Max, GameRandom::Main);
}

std::uint64_t RangeUlong::RandIntersect(const RangeUlong& other, bool include_max) const {
    RangeUlong common = Intersection(other);
    if (include_max && common.Max != std::numeric_limits<std::uint64_t>::max()) ++common.Max;
    return common.Rand();
}

int RangeUlong::CompareTo(const RangeUlong& other) const {
    const auto order = std::tie(Min, Max) <=> std::tie(other.Min, other.Max);
    return order < 0 ? -1 : order > 0 ? 1 : 0;
}

bool RangeUShort::TryParse(std::string_view text, RangeUShort& range) {
    return parse_range(SplitRange(text, "#i", ":,-"), NumberForms::ParseInteger<std::uint16_t>, range);
}

std::uint16_t RangeUShort::Rand() const {
    return GameRandom::Rand(Min, Max, GameRandom::Main);
}
