#pragma once

#include <string>
#include <string_view>

#include "items/inventory/inventory.h"
#include "support/newcomer.h"

namespace engine {
class SceneObject;
}

/// A practised player's way with the windows. Things are named as for `Screen`. Each step takes the time that
/// windows need to fade, and throws `Stuck` when it can't be done.
class Hand {
public:
    explicit Hand(Newcomer& player) : game(player.game), newcomer(player) {}

    /// He waits a little for it.
    void Press(std::string_view names);
    /// Of those that the list shows, from 0.
    void PressInList(std::string_view list, std::size_t place);
    /// In the inventory, which he opens if he has to. Its panel is shown then.
    void PressInBag(SlotIdentifier slot);

    /// From anywhere in the town.
    void Open(BuildingType building);
    void Open(BuildingType building, std::string_view tab);
    /// He takes what they offer, and agrees to nothing.
    void CloseWindows();
    /// And those that the town still has to show him.
    void GoToTheStreet();

    RunningGame& game;

private:
    bool try_to_press(const engine::SceneObject* control);
    void close_one_window();

    Newcomer& newcomer;
};
