/*
 * Shows one item with its recipe and carries the deed through when the action button is clicked.
 * `Show` stores the item, its slot and the recipe, then lets the derived window fill in the rest
 * through `show_work`; a click checks that the item is still in place, runs the derived `do_work`,
 * saves and closes. Both hooks rely on the state that `Show` has set, so neither may run before
 * it. The ingredients gathered for display are kept in `used_items`, and `present_work` later
 * lists them as spent.
 */
#include "windows/smith/gui_smith_window.h"

#include <algorithm>
#include <limits>

#include "characters/game_player.h"
#include "core/sound/sound_manager.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "items/items_manager.h"
#include "save/one_write.h"
#include "save/save_blocks.h"
#include "town/craft/craft_manager.h"
#include "windows/smith/gui_finished_work.h"

namespace {

void show_label(engine::Text* text, std::string_view key) {
    GUIParts::SetText(text, GUIParts::Translated(key) + ":");
}

}  // namespace

void GUISmithWindow::Init() {
    GUIWindow::Init();
    on_click(action_button, [this] { on_action_click(); });
    on_click(closeButton, [this] { Hide(); });
}

void GUISmithWindow::Show(const std::shared_ptr<ItemData>& shown_item, const SlotIdentifier& slot) {
    // Null when the item is of another class. Then there is no recipe either, `show_work` is
    // skipped and a click on the button does nothing.
    item = std::dynamic_pointer_cast<DressItemData>(shown_item);
    last_slot = slot;
    // Set before the window opens, so that a `SetDisabled` during opening judges the button by
    // this item's recipe and not by the previous one's.
    recipe = item ? find_recipe() : nullptr;
    Show();
    // Title and slot take `shown_item` rather than `item`, so they are filled even when the cast
    // gave null. `shown_item` itself must not be null.
    GUIParts::SetText(title, shown_item->Info().Title(),
                      GameGUIBase::GetItemQualityColor(shown_item->ItemQuality()));
    if (itemSlot) itemSlot->SetItem(shown_item, 1);
    show_label(priceTitle, "item_upgrade_windows.text.price");
    GUIParts::SetShown(action_button, true);

    // The code behind `show_work` only appends to these two; without the reset the previous item's
    // ingredients would stay in the list and keep their slots.
    used_items.clear();
    num_shown_ingredients = 0;
    if (item) show_work();
    // Slots that `show_work` didn't take are switched off: with 5 slots and 2 taken, indexes 2 to
    // 4 go.
    for (std::size_t i = 0; i < ingredientsSlots.size(); ++i)
        GUIParts::SetActive(ingredientsSlots[i], i < num_shown_ingredients);
}

void GUISmithWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, closeButton);
    GUIParts::SetDisabled(disabled || !recipe, action_button);
}

void GUISmithWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("closeButton", closeButton);
    fields("title", title);
    fields("itemSlot", itemSlot);
    fields("ingredientsTitle", ingredientsTitle);
    fields("priceTitle", priceTitle);
    fields("ingredientsSlots", ingredientsSlots);
    fields("finishedWork", finishedWork);
}

HumanInventory& GUISmithWindow::bags() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}

// Just enough counts as enough: 5 of 5 gives `normal`, 4 of 5 the bad colour.
Color GUISmithWindow::lack_color(std::uint64_t owned, std::uint64_t needed, Color normal) {
    return owned < needed ? GameGUIBase::BadColor() : normal;
}

// Slots go out in order of asking. Once they run out the counter stays put, so it never exceeds
// the number of slots.
GUICraftIngredientSlot* GUISmithWindow::next_ingredient_slot() {
    return num_shown_ingredients < ingredientsSlots.size() ? ingredientsSlots[num_shown_ingredients++].Get()
                                                           : nullptr;
}

// It appends and takes fresh slots, so a second call within one `Show` would list everything
// twice.
void GUISmithWindow::show_ingredients(std::uint64_t level) {
    show_label(ingredientsTitle, "item_upgrade_windows.text.ingredients");
    if (!recipe) return;
    for (const auto& ingredient : recipe->Ingredients()) {
        const auto [info, owned, needed] = ingredient.GetCraftIngredient(bags(), level);
        if (!info || needed == 0) continue;
        // Recorded even when no slot is left to show it, so the closing message still names the
        // whole cost.
        used_items.push_back({info->CreateData(ingredient.Level(), ItemQuality::Common), needed});
        GUICraftIngredientSlot* const slot = next_ingredient_slot();
        if (slot && ingredient.IsGem())
            slot->SetItem(*info, owned, needed, ItemInfo::GetStarsCount(ingredient.Level()),
                          GameGUIBase::GetStarsColor(ingredient.Level()));
        else if (slot)
            slot->SetItem(*info, owned, needed, 0, {});
    }
}

// Equal levels pass: a hero of level 10 may have an item of level 10, but not of 11.
bool GUISmithWindow::check_player_level(std::uint64_t item_level) {
    if (PlayerProfile::GamePlayer().PlayerStats().Level() >= item_level) return true;
    GameGUIBase::ShowMessage("message.text.levelup_item_more_than_player_level_forbidden", false);
    return false;
}

// It dereferences `recipe`, so it needs one; `on_action_click` sees to that before `do_work`.
bool GUISmithWindow::check_ingredients(std::uint64_t level) const {
    if (CraftManager::CheckHasAllIngredients(bags(), level, *recipe)) return true;
    GameGUIBase::ShowMessage("message.text.lack_of_ingredients", false);
    return false;
}

void GUISmithWindow::change_worn_item(const std::function<std::shared_ptr<ItemData>()>& change) const {
    // Asked before the take, while the item is still where he wears it. Taking and adding go
    // through `last_slot` alone, so the position on his back is set again at the end.
    const bool is_on_back = bags().BackItem() == item;
    bags().TakeItem(last_slot);
    // `change` runs between the take and the add. The member `item` keeps the old object alive
    // meanwhile.
    bags().AddItems(last_slot, change());
    if (is_on_back) bags().SetShieldPosition(ShieldPosition::OnBack);
}

void GUISmithWindow::present_work(const std::shared_ptr<ItemData>& made, const Price& paid) {
    const ItemType money = paid.currency == CurrencyType::Diamond ? ItemType::Diamond : ItemType::Gold;
    if (const ItemInfo* info = ItemsManager::GetRandomInfo(money, ItemSubType::None, 0)) {
        // The listed count is a signed 32-bit number, so a larger price is capped at 2147483647
        // instead of wrapping to a negative one.
        const auto count = std::min<std::uint64_t>(paid.value, std::numeric_limits<std::int32_t>::max());
        used_items.push_back({info->CreateData(1, ItemQuality::Common), static_cast<std::int32_t>(count)});
    }
    // Escape closes the window that came last, so the panel comes first.
    GameGUIBase::ShowItemUpgradeWindow(made, last_slot, CraftMode::Upgrade);
    show_message("item_message.you_used", used_items, made);
    SoundManager::PlaySound(SoundType::Collect, made->Info().GetItemSoundMaterial());
}

void GUISmithWindow::show_message(std::string_view text_key, const std::vector<CountedItemData>& items,
                                  const std::shared_ptr<ItemData>& worked) {
    GameGUIBase::ShowItemMessage(GUIParts::Translated(text_key), items);
    if (finishedWork) finishedWork->Show(worked);
}

void GUISmithWindow::on_action_click() {
    // Bags close up after a take: the slot may hold the item's neighbour by now.
    if (!IsOpen() || !recipe || bags().GetItem(last_slot) != item) return;
    // It lives until the function returns, and so spans the work, the save and the closing.
    const PlayerProfile::OneWrite whole_deed;
    // On failure the window stays open, with nothing saved.
    if (!do_work()) return;
    PlayerProfile::SaveBuy(true);
    Hide(WindowAction::YesClicked);
}
