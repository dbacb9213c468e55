/*
 * Runs the hero's inventory window with its bag tabs, clothes, stats and potion slots. Show draws
 * everything from the player's inventory and stats, then follow_hero subscribes to their changes,
 * so that an event redraws the parts it touches; Hide ends that. current_tab selects the bag,
 * current_character_tab selects clothes or stats, and neither is reset by Hide, so the window
 * reopens where it was left.
 */
#include "windows/hero/gui_inventory_window.h"

#include <utility>

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "levels/level.h"
#include "save/game_lock.h"

namespace {

using Tab = GUIInventoryTabType;
using CharacterTab = GUIInventoryCharacterTabType;

constexpr std::string_view kHpPotionTextKey = "window.inventory.save_slots.text.hp_potion";
constexpr std::string_view kOtherPotionsTextKey = "window.inventory.save_slots.text.other_potions";
constexpr std::string_view kPotionsLockedTextKey = "inventory.potions_locked";

HumanInventory& player_inventory() {
    return PlayerProfile::GamePlayer().PlayerInventory();
}

SlotType bag_of(Tab tab) {
    // Indexed by the tab's number, so this order has to match GUIInventoryTabType, as does that of
    // tabButtons. Number 3 gives Potions, and 4 or more falls back to Inventory.
    constexpr SlotType bags[] = {SlotType::Weapons, SlotType::Items, SlotType::Gems, SlotType::Potions};
    const auto index = static_cast<std::size_t>(tab);
    return index < std::size(bags) ? bags[index] : SlotType::Inventory;
}

bool are_quick_slots_locked() {
    return GameLock::IsLocked(GameLock::Feature::PotionSlots);
}

}  // namespace

void GUIInventoryWindow::Init() {
    GUIWindow::Init();
    on_click(closeButton, [this] { on_close_button_click(); });
    // A click on the background does not close the window here; that is left to whoever listens
    // for the action.
    on_click(windowBackgroundTrigger, [this] { runActionEvent(WindowAction::BackgroundClicked); });
    for (std::size_t i = 0; i < tabButtons.size(); ++i)
        on_click(tabButtons[i], [this, i] { ShowTab(static_cast<Tab>(i)); });
    on_click(characterButton, [this] { on_character_tab_button_click(CharacterTab::Character); });
    on_click(statsButton, [this] { on_character_tab_button_click(CharacterTab::Stats); });
}

void GUIInventoryWindow::OnDestroy() {
    GUIWindow::OnDestroy();
    // The callbacks capture this, and the hero's inventory and stats may outlive the window.
    hero_connections.DisconnectAll();
    for (GUISavePotionSlot* slot : potionSlots)
        if (slot) slot->Shutdown();
}

void GUIInventoryWindow::Show() {
    GUIWindow::Show();
    for (UIHalfWidthSetter* setter : partSizeSetters)
        if (setter) setter->Set();
    GUIParts::SetTextKey(hpPotionText, kHpPotionTextKey);
    GUIParts::SetTextKey(otherPotionsText, kOtherPotionsTextKey);
    for (std::size_t i = 0; i < potionSlots.size(); ++i)
        if (potionSlots[i]) potionSlots[i]->Init(static_cast<std::int32_t>(i));

    UpdateExpValue();
    update_purse();
    update_weight();
    update_clothes();
    show_tab();
    show_character_tab();
    // Comes last: all is drawn from the current state by now, so only later changes need an event.
    follow_hero();
}

void GUIInventoryWindow::Hide() {
    GUIInventoryWindowBase::Hide();
    hero_connections.DisconnectAll();
    statsTab.Hide();
    GameGUIBase::HideItemInfoWindow();  // they fade together
}

void GUIInventoryWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, closeButton, characterButton, statsButton);
    for (const auto& button : tabButtons) GUIParts::SetDisabled(disabled, button);
}

void GUIInventoryWindow::ShowTab(Tab tab) {
    // Choosing the same tab again makes no sound and raises no event. Show needs a redraw even so
    // and therefore calls show_tab directly.
    if (tab == current_tab) return;
    // In the town the tab opens in spite of the lock, but show_tab then leaves out the quick
    // slots.
    if (tab == Tab::Potions && are_quick_slots_locked() && !Level::IsTown())
        return GameGUIBase::ShowMessage(kPotionsLockedTextKey, true);

    current_tab = tab;
    show_tab();
    // The new bag would otherwise start wherever the last one had been scrolled to.
    if (auto* list = slotsContainer ? slotsContainer->FindAbove<engine::ScrollView>() : nullptr)
        list->SetNormalizedPosition({0, 1});
    // Raised after current_tab and the slots have changed, so listeners find the new tab in place.
    runActionEvent(WindowAction::TabChanged);
    GameGUIBase::PlayWindowSound();
    event_tab_changed.Run(tab);
}

// Only Cloth is told apart here. For other types the index counts within the bag on show, so the
// caller has to choose the right tab first. A negative index becomes huge as std::size_t and fails
// the size check.
void GUIInventoryWindow::SelectSlot(const SlotIdentifier& slot, bool play_animation) {
    const Slots& views = slot.Type == SlotType::Cloth ? clothSlots : slots;
    const auto index = static_cast<std::size_t>(slot.Index);
    if (!IsOpen() || index >= views.size() || !views[index]) return;
    views[index]->Select();
    if (play_animation) views[index]->PlayChangeItemAnimation();
}

// follow_hero connects no event to this, so experience gained while the window is open shows only
// after another call.
void GUIInventoryWindow::UpdateExpValue() {
    const PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    expSlider.SetValue(stats.ExperiencePercent());
    GUIParts::SetText(expText, std::to_string(stats.CurrentExperience()) + "/" +
                                   std::to_string(stats.NextLevelExperience()));
    GUIParts::SetText(heroLevelText, GUIParts::Translated("level") + " " + std::to_string(stats.Level()));
}

void GUIInventoryWindow::SetCloseForbidden(bool forbidden, std::string_view message_key) {
    is_close_forbidden = forbidden;
    // A lifted ban leaves the old message in place; on_close_button_click reads it only under a
    // ban.
    if (forbidden) forbidden_message = message_key;
}

void GUIInventoryWindow::Describe(engine::Fields& fields) {
    GUIInventoryWindowBase::Describe(fields);
    fields("closeButton", closeButton);
    fields.Optional("windowBackgroundTrigger", windowBackgroundTrigger);
    fields("partSizeSetters", partSizeSetters);

    fields("tabButtons", tabButtons);
    fields("slotsContainer", slotsContainer);
    fields("slotPrefab", slotPrefab);
    fields("goldText", goldText);
    fields("diamondsText", diamondsText);
    fields("weightText", weightText);
    weight_look.Describe(fields);

    fields("playerLeftPart", playerLeftPart);
    fields("characterTab", characterTab);
    fields("characterButton", characterButton);
    fields("statsButton", statsButton);
    fields("clothSlots", clothSlots);
    fields("amuletSign", amuletSign);
    fields("statsTab", statsTab);
    fields("expSlider", expSlider);
    fields("expText", expText);
    fields("heroLevelText", heroLevelText);

    fields("potionsLeftPart", potionsLeftPart);
    fields("hpPotionText", hpPotionText);
    fields("otherPotionsText", otherPotionsText);
    fields("potionSlots", potionSlots);
}

void GUIInventoryWindow::follow_hero() {
    // Show can run again on an open window, and each change would then be handled twice.
    hero_connections.DisconnectAll();
    HumanInventory& inventory = player_inventory();
    inventory.EventInventoryChanged().Connect(
        hero_connections, [this](const std::shared_ptr<ItemData>&, InventoryStatus status) {
            updateItems();
            update_weight();
            // Other changes leave what he wears as it is, so the clothes need no redraw.
            if (status == InventoryStatus::Dressed || status == InventoryStatus::Undressed) update_clothes();
        });
    // A gem can change the amulet sign without anything being put on or taken off.
    inventory.EventGemChanged().Connect(hero_connections, [this] { update_clothes(); });
    inventory.EventGoldChanged().Connect(hero_connections, [this] { update_purse(); });
    inventory.EventDiamondsChanged().Connect(hero_connections, [this] { update_purse(); });

    PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    // The capacity is part of the weight text, which can thus change without an item being moved.
    stats.GetEventParameterFloat(CharacterParameterType::CarryWeight).Connect(hero_connections, [this] {
        update_weight();
    });
    // There his figure shines.
    stats.EventLevelChanged().Connect(hero_connections,
                                      [this] { on_character_tab_button_click(CharacterTab::Character); });
}

void GUIInventoryWindow::updateItems() {
    const SlotType bag = bag_of(current_tab);
    // Sized first, so that fill_slots has a view for each slot of the bag.
    resize_slots(player_inventory().GetNumSlots(bag));
    fill_slots(player_inventory(), bag, slots);
}

// Adds or removes views at the end until there are as many as count: with 20 views and a count of
// 16 the last four go. Without a template or a container it changes nothing.
void GUIInventoryWindow::resize_slots(std::int32_t count) {
    if (!slotPrefab || !slotsContainer) return;
    // std::cmp_less compares by value, so the unsigned size and the signed count mix without a
    // conversion.
    while (std::cmp_less(slots.size(), count))
        slots.emplace_back(engine::Instantiate(*slotPrefab, slotsContainer).Find<GUIInventorySlot>());
    for (; std::cmp_greater(slots.size(), count); slots.pop_back()) {
        GUIInventorySlot* const surplus = slots.back();
        if (!surplus) continue;
        // Any mark has to go before the view that carries it does.
        unmark(*surplus);
        // Hidden at once, whenever Destroy takes effect.
        surplus->Object().SetActive(false);
        surplus->Object().Destroy();
    }
}

void GUIInventoryWindow::update_clothes() {
    show_items(player_inventory(), SlotType::Cloth, clothSlots);
    const bool wears_amulet = player_inventory().GetItem(SlotOf(ClothesSlotsIndex::Neck)) != nullptr;
    // Shown for an amulet whose gem place 0 is empty; without an amulet, or once it holds a gem,
    // the sign is off.
    GUIParts::SetActive(amuletSign, wears_amulet && !player_inventory().GetGem(ClothesSlotsIndex::Neck, 0));
}

void GUIInventoryWindow::update_weight() {
    const float capacity =
        PlayerProfile::GamePlayer().PlayerStats().GetFloatParameterValue(CharacterParameterType::CarryWeight);
    GUIParts::SetText(weightText, weight_look.Text(player_inventory().GetItemsWeight(), capacity,
                                                   PlayerProfile::GamePlayer().OverweightStatus()));
}

void GUIInventoryWindow::update_purse() {
    GUIParts::SetText(goldText, std::to_string(player_inventory().Gold()));
    GUIParts::SetText(diamondsText, std::to_string(player_inventory().Diamonds()));
}

// Serves the two buttons and also the level event, which may come while the character tab is
// already on show; then nothing happens.
void GUIInventoryWindow::on_character_tab_button_click(CharacterTab tab) {
    if (!IsOpen() || tab == current_character_tab) return;
    current_character_tab = tab;
    show_character_tab();
    GameGUIBase::HideItemInfoWindow();  // it would cover what he wants to see
    GameGUIBase::PlayWindowSound();
}

void GUIInventoryWindow::on_close_button_click() {
    // Under a ban the window stays open: the click shows the message as help or, if there is none,
    // does nothing.
    if (is_close_forbidden) {
        if (forbidden_message.empty()) return;
        hide_help_at_ok();
        return GameGUIBase::ShowHelpMessage(forbidden_message);
    }
    Hide();
    event_close_clicked.Run();
}

void GUIInventoryWindow::show_tab() {
    // While the quick slots are locked, the potions tab keeps the hero's part on show.
    const bool shows_quick_slots = current_tab == Tab::Potions && !are_quick_slots_locked();
    GUIParts::SetActive(potionsLeftPart, shows_quick_slots);
    GUIParts::SetActive(playerLeftPart, !shows_quick_slots);
    for (std::size_t i = 0; i < tabButtons.size(); ++i)
        if (tabButtons[i]) tabButtons[i]->SetActive(static_cast<Tab>(i) == current_tab);
    updateItems();
}

void GUIInventoryWindow::show_character_tab() {
    const bool shows_stats = current_character_tab == CharacterTab::Stats;
    if (characterButton) characterButton->SetActive(!shows_stats);
    if (statsButton) statsButton->SetActive(shows_stats);
    GUIParts::SetActive(characterTab, !shows_stats);
    // One of the two has to run at each switch, since statsTab subscribes to the hero in Show and
    // lets go in Hide.
    shows_stats ? statsTab.Show() : statsTab.Hide();
}
