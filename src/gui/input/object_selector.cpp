#include "gui/input/object_selector.h"

#include <utility>

#include "characters/game_player.h"

void ObjectSelector::EndInteraction() {
    if (IInteractable* const done = std::exchange(last_selected, nullptr))
        done->EndInteraction(&PlayerProfile::GamePlayer());
}
