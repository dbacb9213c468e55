#pragma once

#include <algorithm>
#include <cstdint>
#include <string_view>
#include <vector>

#include "core/engine_types.h"
#include "core/texts/ranges.h"

/// How weapons, shields and clothes grow with their level.

/// What a weapon or a shield is worth in a fight.
struct HandItemParameters {
    RangeUlong damage;
    std::uint64_t block = 0;
    std::uint64_t armor = 0;

    /// Of one hit; both bounds are possible.
    std::uint64_t DamageRand() const;

    bool operator==(const HandItemParameters&) const = default;
};

/// The data give rows for bands of levels. What a row adds counts from level 1 on, not from its first level.
struct ClothesParametersInfo {
    RangeUlong level;
    std::uint64_t armor = 0;
    float armor_level_add = 0;

    void Load(const XmlNode& element);
    std::uint64_t GetArmor(std::uint64_t item_level) const;
};

struct HandItemParametersInfo {
    RangeUlong level;
    RangeUlong damage;
    std::uint64_t block = 0;
    std::uint64_t armor = 0;
    float damage_min_level_add = 0, damage_max_level_add = 0;
    float block_level_add = 0;
    float armor_level_add = 0;

    void Load(const XmlNode& element);
    ::HandItemParameters HandItemParameters(std::uint64_t item_level) const;
};

/// Logs it when a row ends at or after the first level of the next one.
void WarnOfOverlap(std::string_view warning, const RangeUlong& level, const RangeUlong& next);

/// The rows of one kind of item, by their lowest level.
template <class Row>
class LevelRows {
public:
    /// `warning` begins the line in the log when bands overlap. The row counts all the same.
    void Load(const XmlNode& element, std::string_view warning) {
        Row row;
        row.Load(element);
        const auto is_below = [](const Row& other, std::uint64_t level) { return other.level.Min < level; };
        const auto place =
            rows.insert(std::lower_bound(rows.begin(), rows.end(), row.level.Min, is_below), row);
        if (place != rows.begin()) WarnOfOverlap(warning, (place - 1)->level, place->level);
        if (place + 1 != rows.end()) WarnOfOverlap(warning, place->level, (place + 1)->level);
    }

    /// The last row also counts for all levels above it. Without rows everything is 0.
    const Row& ForLevel(std::uint64_t level) const {
        static const Row zero{};
        if (rows.empty()) return zero;
        return *std::find_if(rows.begin(), rows.end() - 1,
                             [&](const Row& row) { return row.level.Max >= level; });
    }

private:
    std::vector<Row> rows;
};
