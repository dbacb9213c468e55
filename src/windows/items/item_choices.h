#pragma once

#include <cstdint>

#include "rules/item_type.h"
#include "rules/window_types.h"
#include "windows/items/item_state.h"

/// What a button of the item panel can say.
enum class ItemWord : std::int32_t {
    None,  // the button is hidden
    Dress,
    Take,
    Undress,
    Delete,
    ToChest,
    ToInventory,
    ToBack,
    Buy,
    Sell,
    Close,
    QualityUp,
    LevelUp,
    Melt,
    Count,
};

/// One button: its word, and what the panel reports when it is pressed.
struct ItemChoice {
    ItemWord word = ItemWord::None;
    WindowAction action = WindowAction::Closed;

    bool operator==(const ItemChoice&) const = default;
};

struct ItemChoices {
    ItemChoice top, bottom;
};

/// All that decides what can be done with a weapon, a shield or a piece of clothing.
struct ItemSituation {
    ItemState state = ItemState::Unknown;
    ItemType type = ItemType::Unknown;
    bool is_marked = false;
    bool is_in_town = false;
    bool is_inventory_locked = false, is_town_chest_locked = false;
};

/// Outside of the stores and the smithy.
ItemChoices GetItemChoices(const ItemSituation& situation);
