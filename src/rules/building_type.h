#pragma once

#include <string_view>

#include "core/texts/words.h"

/// The houses of the town's street. The numbers are those in the save game.
enum class BuildingType {
    Board,
    Gate,
    Blacksmith,
    Watchtower,
    Inn,
    Store,
    BuildingsCount,
    Holiday,
    Unknown,
};

/// `Unknown` for all but the six houses.
inline BuildingType GetBuildingType(std::string_view text) {
    const auto type = Words::Parse<BuildingType>(text).value_or(BuildingType::Unknown);
    return type < BuildingType::BuildingsCount ? type : BuildingType::Unknown;
}
