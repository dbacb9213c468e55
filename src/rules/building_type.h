#pragma once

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
