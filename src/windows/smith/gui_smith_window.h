#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "gui/widgets/slots/gui_craft_slots.h"
#include "items/equipment/dress_item_data.h"
#include "town/craft/craft_type_recipes.h"

class GUIFinishedWork;
class HumanInventory;

/// What the smith's three windows share. Each shows one item and a recipe; its button checks, takes the
/// price, does the work, saves, and closes the window with `YesClicked`.
class GUISmithWindow : public GUIWindow {
public:
    void Init() override;
    using GUIWindow::Show;
    void Show(const std::shared_ptr<ItemData>& shown_item, const SlotIdentifier& slot);
    /// Without a recipe the button stays disabled.
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

protected:
    using CraftRecipe = CraftTypeRecipes::CraftRecipe;

    /// Null when the work can't be done.
    virtual const CraftRecipe* find_recipe() = 0;
    /// All but title and item. `recipe` may be null.
    virtual void show_work() = 0;
    /// Only with a recipe, and while the item is still in its slot. False, with a message, when something is
    /// missing; nothing has changed then.
    virtual bool do_work() = 0;

    static HumanInventory& bags();
    /// `normal` when the player has enough.
    static Color lack_color(std::uint64_t owned, std::uint64_t needed, Color normal);

    /// Null when all are in use.
    GUICraftIngredientSlot* next_ingredient_slot();
    /// Against what the player has. They become the `used_items`.
    void show_ingredients(std::uint64_t level);

    // Each tells the player why not.
    static bool check_player_level(std::uint64_t item_level);
    bool check_ingredients(std::uint64_t level) const;

    /// The hero's numbers follow, since he takes it off and puts on what `change` returns. A shield stays on
    /// his back.
    void change_worn_item(const std::function<std::shared_ptr<ItemData>()>& change) const;

    /// Shows the item anew, and over it the `used_items` and the price.
    void present_work(const std::shared_ptr<ItemData>& made, const Price& paid);
    void show_message(std::string_view text_key, const std::vector<CountedItemData>& items,
                      const std::shared_ptr<ItemData>& worked);

    engine::Ref<GUIInteractableButton> action_button;  // each window has its own name for it
    std::shared_ptr<DressItemData> item;
    SlotIdentifier last_slot;
    const CraftRecipe* recipe = nullptr;
    std::vector<CountedItemData> used_items;

private:
    void on_action_click();

    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<engine::Text> title, ingredientsTitle, priceTitle;
    engine::Ref<GUIStarsItemSlot> itemSlot;
    std::vector<engine::Ref<GUICraftIngredientSlot>> ingredientsSlots;
    engine::Ref<GUIFinishedWork> finishedWork;
    std::size_t num_shown_ingredients = 0;
};
