/*
 * Shows one place of an inventory and answers clicks on it. Filling stores the place and the item;
 * a click then opens the item's window and selects the slot, or takes the whole stack at once. The
 * selection is shared by all these slots, so lighting one puts out the one before. Init has to
 * name the inventory first, as a click without an owner only hides the item's window.
 */
#include "gui/widgets/slots/gui_inventory_slot.h"

#include <string>

#include "characters/game_player.h"
#include "core/files/game_log.h"
#include "core/sound/sound_manager.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "items/equipment/dress_item_data.h"
#include "levels/map/current_level.h"

namespace {

engine::Ref<GUIInventorySlot> last_selected_slot;

std::shared_ptr<ItemData> first_gem(const std::shared_ptr<ItemData>& item) {
    // An empty place casts to null and so gives no gem.
    const auto* amulet = dynamic_cast<const DressItemData*>(item.get());
    return amulet && amulet->NumGems() > 0 ? amulet->GetGem(0) : nullptr;
}

}  // namespace

void GUIInventorySlot::Describe(engine::Fields& fields) {
    GUISlotButton::Describe(fields);
    fields.Optional("background", background);
    fields("slot", slot);
    fields.Optional("text", text);
    fields.Optional("backText", backText);
    fields.Optional("backIcon", backIcon);
    fields("selection", selection);
    fields("selectedSlotTextColor", selectedSlotTextColor);
    fields("changeItemAnimation", changeItemAnimation);
}

void GUIInventorySlot::Init(Inventory& inventory) {
    // Only the first call reads the colour: later the text may be wearing the colour of a
    // selection.
    if (!owner && text) normalSlotTextColor = text->GetColor();
    owner = &inventory;
}

void GUIInventorySlot::SetItem(const std::shared_ptr<ItemData>& item, std::int32_t number,
                               SlotIdentifier identifier) {
    slot_identifier = identifier;
    // A number appears from 2 upwards; a single item goes without.
    GUIParts::SetText(text, item && number > 1 ? std::to_string(number) : "");
    // The neck shows the first gem of the amulet in place of the amulet, so one without gems looks
    // empty and is clicked as empty.
    last_item = identifier == SlotOf(ClothesSlotsIndex::Neck) ? first_gem(item) : item;
    if (slot) slot->SetItem(last_item, 1);
    if (backText) backText->SetEnabled(!last_item);
    if (backIcon) backIcon->SetEnabled(!last_item);
}

void GUIInventorySlot::Select() {
    // Must come first: if this slot is the selected one already, the other order would leave it
    // dark.
    RemoveSelection();
    highlight(true);
    last_selected_slot = this;
}

void GUIInventorySlot::RemoveSelection() {
    if (last_selected_slot) last_selected_slot->highlight(false);
    last_selected_slot = nullptr;
}

void GUIInventorySlot::PlayChangeItemAnimation() {
    if (changeItemAnimation) changeItemAnimation->Play();
}

void GUIInventorySlot::SetActive(bool active) {
    if (!background) return;
    const float light = active ? 1 : 0;
    background->SetEnabled(active);
    // Black or white, with the alpha kept as it was.
    background->SetColor({light, light, light, background->GetColor().a});
}

void GUIInventorySlot::Update() {
    if (changeItemAnimation) changeItemAnimation->Update();
}

void GUIInventorySlot::Disabled() {
    // A slot that goes away leaves another's selection alone.
    if (last_selected_slot == this) RemoveSelection();
}

void GUIInventorySlot::on_click() {
    if (!last_item || !owner) return GameGUIBase::HideItemInfoWindow();
    const bool is_own = owner == &PlayerProfile::GamePlayer().PlayerInventory();
    // Gold in a chest needs no look at its details, and in the intro this holds for every item
    // that is not in the hero's own inventory.
    if (!is_own && (last_item->ItemType() == ItemType::Gold || CurrentLevel::IsIntro())) return take_stack();
    GameGUIBase::ShowItemInfo(*owner, slot_identifier);
    Select();
}

void GUIInventorySlot::take_stack() {
    const std::shared_ptr<ItemData> shown = last_item;  // taking it redraws this slot
    const CountedItemData taken = owner->TakeAllItems(slot_identifier);
    if (!taken.Item) {
        GameLog::Error("GUIInventorySlot::OnPointerClick: item is null,but last_item is " +
                       shown->Info().Title() + ", id = " + std::to_string(shown->Info().Id()));
        return GameGUIBase::HideItemInfoWindow();
    }
    PlayerProfile::GamePlayer().PlayerInventory().AddInventoryItems(taken.Item, taken.Count);
    // The last stack closes the chest's window; otherwise only the selection and the details of
    // the taken item go.
    if (owner->IsEmpty()) {
        GameGUIBase::HideChestWindow();
    } else {
        RemoveSelection();
        GameGUIBase::HideItemInfoWindow();
    }
    SoundManager::PlaySound(SoundType::Collect, taken.Item->Info().GetItemSoundMaterial());
}

void GUIInventorySlot::highlight(bool on) {
    if (selection) selection->SetEnabled(on);
    // Before Init the normal colour is not known yet, so the text keeps the one it has.
    if (text && owner) text->SetColor(on ? selectedSlotTextColor : normalSlotTextColor);
}
