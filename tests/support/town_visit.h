#pragma once

#include <string_view>

#include "rules/building_type.h"
#include "support/running_game.h"

/// A visitor who stands in the town with all lessons behind him and every lock open. He uses the mouse, and
/// each of his steps takes the time that windows need to fade. Things are named as for `Screen`; he throws
/// when he doesn't see one.
///
///     TownVisit visit;
///     visit.Open(BuildingType::Store, "Trade");
///     visit.Press("RefreshButton");
class TownVisit : public RunningGame {
public:
    TownVisit();

    /// From wherever he is, also from the main menu after a `Relaunch`.
    void GoToTown();

    /// He walks there and goes in.
    void Open(BuildingType building);
    /// And on to the tab whose button says so: "Talk", "Smithy", "Trade", "Work", "Arena", "Missions",
    /// "Training", "Guild", "Challenge" or "Offers".
    void Open(BuildingType building, std::string_view tab);
    void Press(std::string_view names);
    /// By the close button of the building that he is in.
    void Leave();
};
