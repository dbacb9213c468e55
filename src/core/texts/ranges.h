#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

/// Amounts that the data give as a range, from "#f:0.2,0.5" or "#i:-3,5" or "#ul:150,300". Their rules for
/// the upper bound differ. Only `TryParse` puts the bounds in order; a rejected text leaves [0, 0].
/// `Rand` draws from the Main random stream and leaves out `Max` unless it equals `Min`.

/// The two bounds behind the tag; nothing when the text has any other number of pieces.
std::optional<std::array<std::string_view, 2>> SplitRange(std::string_view text, std::string_view tag,
                                                          std::string_view separators);

struct RangeFloat {
    float Min = 0, Max = 0;

    static constexpr RangeFloat Zero() { return {}; }
    static bool TryParse(std::string_view text, RangeFloat& range);

    bool Include(float value) const { return Min <= value && value < Max; }
    float Rand() const;  // rounding can make it `Max`

    bool operator==(const RangeFloat&) const = default;
};

struct RangeInt {
    std::int32_t Min = 0, Max = 0;

    static bool TryParse(std::string_view text, RangeInt& range);
    std::string ToXmlString() const;

    bool IsValid() const { return Max >= Min; }
    bool Include(std::int32_t value) const { return Min <= value && value < Max; }
    /// Not valid when the two do not meet.
    RangeInt Intersection(const RangeInt& other) const;
    std::int32_t Rand() const;  // throws std::invalid_argument when not valid

    bool operator==(const RangeInt&) const = default;
};

struct RangeUlong {
    std::uint64_t Min = 0, Max = 0;

    static bool TryParse(std::string_view text, RangeUlong& range);
    std::string ToXmlString() const;
    std::string ToString() const;  // for messages: "[150,300]"

    /// Both bounds count, unlike `Include` of the others.
    bool Inside(std::uint64_t value) const { return Min <= value && value <= Max; }
    bool Intersect(const RangeUlong& other) const;
    /// `Max` lies below `Min` when the two do not meet.
    RangeUlong Intersection(const RangeUlong& other) const;
    std::uint64_t Rand() const;
    /// A value that both have; one between them when they do not meet.
    std::uint64_t RandIntersect(const RangeUlong& other, bool include_max = false) const;

    /// Below, equal to or above 0: by `Min`, then by `Max`.
    int CompareTo(const RangeUlong& other) const;
    bool operator==(const RangeUlong&) const = default;
};

struct RangeUShort {
    std::uint16_t Min = 0, Max = 0;

    static bool TryParse(std::string_view text, RangeUShort& range);  // tagged "#i"

    std::uint16_t Rand() const;  // throws std::invalid_argument when `Max` lies below `Min`

    bool operator==(const RangeUShort&) const = default;
};
