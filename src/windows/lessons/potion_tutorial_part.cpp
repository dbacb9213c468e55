#include "windows/lessons/potion_tutorial_part.h"

#include <algorithm>
#include <limits>
#include <string>

#include "core/texts/localization.h"
#include "engine/scene/clock.h"
#include "gui/hud/attention_mark_base.h"
#include "gui/hud/game_gui.h"
#include "gui/hud/potions/hud_potion_buttons_manager.h"
#include "items/inventory/potion_slot_manager.h"
#include "items/items_manager.h"
#include "save/game_lock.h"
#include "town/quests/quest_manager.h"
#include "windows/lessons/lessons.h"

namespace {

using Place = GameGUI::HelpMessageMode;
using Stage = PotionTutorialPart::Stage;
using Feature = GameLock::Feature;

constexpr float kChangeStageTime = 0.7f, kHpPotionAnimationTime = 3;  // seconds
constexpr std::string_view kPotionButtonMark = "potion_button", kQuest = "drink_potion";
constexpr std::uint64_t kRewardDiamonds = 5;

/// What a stage shows.
struct Bubble {
    Stage stage;
    std::string_view text;  // its key, behind "tutorial.level."
    Place place;
    bool has_ok;
};
constexpr Bubble kBubbles[] = {
    {Stage::PotionButtonClick, "inventory.potions.open", Place::InventoryPotions, false},
    {Stage::InventoryRight, "inventory.all_potions", Place::InventoryRightPart, true},
    {Stage::InventoryLeft, "inventory.quick_potions", Place::InventoryLeftPart, true},
    {Stage::HPQuickPotionSlot, "inventory.quick_potions.hp_set", Place::QuickHPPotionSet, false},
    {Stage::HPPotionSlotHelp, "inventory.quick_potions.button_help", Place::HPPotionSlot, true},
    {Stage::OtherPotionSlotHelp, "inventory.quick_potions.slot1_help1", Place::OtherPotionsSlots, true},
    {Stage::SetBasilisk, "inventory.quick_potions.slot1_help2", Place::QuickSlot1PotionSet, false},
    {Stage::BasiliskDone, "inventory.quick_potions.slot1_done", Place::PotionSlot1, true},
    {Stage::InventoryClose, "inventory.close_help", Place::InventoryClose, false},
    {Stage::QuickPotion, "hp_potion_button", Place::PotionButton, false},
    {Stage::OtherQuickPotion, "other_potion_button", Place::PotionButton, false},
    {Stage::DrinkPotion, "drink_vasilisk", Place::OtherQuickPotion1, false},
};

const Bubble* bubble_of(Stage stage) {
    const Bubble* const found = std::ranges::find(kBubbles, stage, &Bubble::stage);
    return found == std::end(kBubbles) ? nullptr : found;
}

Stage after(Stage stage) {
    return static_cast<Stage>(static_cast<int>(stage) + 1);
}

ItemQuery potions(ItemSubType kind, ItemQualityRange qualities) {
    ItemQuery query{.SubType = kind, .QualityRange = qualities};
    query.AddType(ItemType::Potion);
    return query;
}
const ItemQuery kHealing = potions(ItemSubType::HealPotion, {ItemQuality::Good, ItemQuality::Good});
const ItemQuery kProtection =
    potions(ItemSubType::DamageReducePotion, {ItemQuality::Common, ItemQuality::Epic});

void give_if_missing(const ItemQuery& query) {
    HumanInventory& inventory = PlayerProfile::GamePlayer().PlayerInventory();
    if (inventory.HasItem(query, {1, std::numeric_limits<std::uint64_t>::max()})) return;
    if (const ItemInfo* const info = ItemsManager::GetRandomInfo(query))
        inventory.AddInventoryItem(info->CreateData(info->Level().Rand(), info->Quality()));
}

bool slot_holds(int slot, const ItemQuery& query) {
    const auto [potion, count] = PotionSlotManager::GetCurrentPotion(slot);
    return count > 0 && potion->SubType() == query.SubType && query.QualityRange.Inside(potion->Quality());
}

void point_to_potion_button(HUDPotionMode mode) {
    AttentionMarkBase::SetMarkActive(kPotionButtonMark, true);
    HUDPotionButtonsManager::SetMode(mode);
}

void pay_reward() {
    Reward reward{.Diamonds = kRewardDiamonds};
    for (const ItemQuery& query : {kHealing, kProtection})
        if (const ItemInfo* const info = ItemsManager::GetRandomInfo(query))
            reward.Items.push_back(info->Id());
    constexpr std::string_view key = "tutorial.level.drink_vasilisk_reward";
    GameGUI::ShowRewardMessage(Localization::Translate(key, key), reward, RewardMessageMode::AddToInventory);
}

}  // namespace

void PotionTutorialPart::Start(Mode teacher) {
    ClearState();
    init();
    mode = teacher;
    PotionSlotManager::SetDefaultValues();
}

void PotionTutorialPart::init() {
    GameGUI::EventInventoryOpen().Connect(connections, [this] { on_inventory_open(); });
    GameGUI::EventHelpMessageWindowAction().Connect(connections,
                                                    [this](WindowAction action) { on_help_action(action); });
    GameGUI::EventInventoryTabChanged().Connect(connections, [this](GUIInventoryTabType tab) {
        if (stage == Stage::PotionButtonClick && tab == GUIInventoryTabType::Potions)
            go_to_stage(Stage::InventoryRight);
    });
    PotionSlotManager::EventSavedChanged().Connect(connections, [this] { on_quick_slot_changed(); });
    GameGUI::EventInventoryCloseClicked().Connect(connections, [this] { on_inventory_close_clicked(); });
    PlayerProfile::GamePlayer().EventPlayerAction().Connect(
        connections, [this](PlayerActionEvent action) { on_player_action(action); });
    if (auto* const unfolded = HUDPotionButtonsManager::EventAdditionalShow())
        unfolded->Connect(connections, [this] { on_additional_show(); });
}

void PotionTutorialPart::ClearState() {
    connections.DisconnectAll();
    QuestManager::ClearQuestState(kQuest);
    if (stage > Stage::OpenInventory && stage < Stage::DrinkPotion) {
        GameLock::SetLocked(Feature::PotionButton, true);
        GameLock::SetLocked(Feature::PotionSlots, true);
        GameGUI::HidePotionButton();
    }
    HUDPotionButtonsManager::SetMode(HUDPotionMode::Normal);
    stage = Stage::OpenInventory;
    timer.reset();
}

void PotionTutorialPart::Update() {
    if (!timer) return;
    // The open inventory stops the game's time.
    if (stage == Stage::PotionButtonHelp)
        *timer -= engine::Clock::RealDelta();
    else if (IsHeroPlaying())
        *timer -= engine::Clock::Delta();
    if (*timer >= 0) return;
    timer.reset();
    on_time_up();
}

void PotionTutorialPart::go_to_stage(Stage next) {
    if (const Bubble* const last = bubble_of(stage)) GameGUI::HideHelpMessageAttentionMark(last->place);
    stage = next;
    if (stage == Stage::InventoryClose) GameGUI::SetInventoryCloseForbidden(false, "");
    show_bubble();
}

void PotionTutorialPart::show_bubble() const {
    if (const Bubble* const bubble = bubble_of(stage))
        GameGUI::ShowButtonHelpMessage("tutorial.level." + std::string(bubble->text), bubble->place,
                                       bubble->has_ok);
}

void PotionTutorialPart::on_time_up() {
    if (stage == Stage::PotionButtonHelp) {
        GameGUI::HideItemInfoWindow();
        const bool is_tab_open = GameGUI::InventoryTab() == GUIInventoryTabType::Potions;
        return go_to_stage(is_tab_open ? Stage::InventoryRight : Stage::PotionButtonClick);
    }
    GameGUI::SetHUDInteractable(true);
    const bool can_drink = stage == Stage::InventoryClose && PotionSlotManager::GetDrinkPotion(0).Count > 0;
    go_to_stage(can_drink ? Stage::QuickPotion : Stage::OtherQuickPotion);
    point_to_potion_button(stage == Stage::QuickPotion ? HUDPotionMode::ShortClickTutorial
                                                       : HUDPotionMode::LongClickTutorial);
}

void PotionTutorialPart::on_inventory_open() {
    if (stage != Stage::OpenInventory) return;
    GameGUI::SetHUDInteractable(false);
    GameGUI::SetInventoryCloseForbidden(true, "tutorial.level.inventory_close_forbidden");
    GameGUI::HideHelpMessageAttentionMark(Place::Inventory);
    GameGUI::HideHelpMessage();
    GameLock::SetLocked(Feature::PotionSlots, false);
    give_if_missing(kHealing);
    give_if_missing(kProtection);
    stage = Stage::PotionButtonHelp;
    timer = kChangeStageTime;
}

void PotionTutorialPart::on_help_action(WindowAction action) {
    if (action == WindowAction::YesClicked) on_help_ok();
    // Others hide the bubble too, as the inventory does after it has refused to close.
    if (action == WindowAction::Closed && !timer) show_bubble();
}

/// A bubble that asks for a deed has the button only when the deed can't be done. It then counts as done.
void PotionTutorialPart::on_help_ok() {
    if (timer || !bubble_of(stage)) return GameGUI::HideHelpMessage();
    switch (stage) {
        case Stage::InventoryClose:
            return on_inventory_close_clicked();
        case Stage::QuickPotion:
            return on_first_drink();
        case Stage::OtherQuickPotion:
            return on_quest_done();
        case Stage::DrinkPotion:
            return QuestManager::DoneQuest(kQuest);
        default:
            return go_to_stage(after(stage));
    }
}

void PotionTutorialPart::on_quick_slot_changed() {
    if ((stage == Stage::HPQuickPotionSlot && slot_holds(0, kHealing)) ||
        (stage == Stage::SetBasilisk && slot_holds(1, kProtection)))
        go_to_stage(after(stage));
}

void PotionTutorialPart::on_inventory_close_clicked() {
    if (stage != Stage::InventoryClose) return;
    GameGUI::HideHelpMessageAttentionMark(Place::InventoryClose);
    GameGUI::HideHelpMessage();
    GameLock::SetLocked(Feature::PotionButton, false);
    GameGUI::ShowPotionButton();
    timer = kChangeStageTime;
}

void PotionTutorialPart::on_player_action(PlayerActionEvent action) {
    if (stage == Stage::DrinkPotion) HUDPotionButtonsManager::SetMode(HUDPotionMode::Normal);
    if (stage == Stage::QuickPotion && action == PlayerActionEvent::DrinkPotion) on_first_drink();
}

void PotionTutorialPart::on_first_drink() {
    GameGUI::HideHelpMessage();
    AttentionMarkBase::SetMarkActive(kPotionButtonMark, false);
    timer = kHpPotionAnimationTime;
}

void PotionTutorialPart::on_additional_show() {
    if (stage != Stage::OtherQuickPotion) return;
    if (PotionSlotManager::GetCurrentPotion(1).Count <= 0)
        return on_quest_done();  // he was in his bags meanwhile
    QuestManager::StartAndAwait(kQuest, connections, [this] {
        if (stage != Stage::Done) on_quest_done();
    });
    if (stage == Stage::Done) return;
    go_to_stage(Stage::DrinkPotion);
    AttentionMarkBase::SetMarkActive(kPotionButtonMark, false);
}

void PotionTutorialPart::on_quest_done() {
    go_to_stage(Stage::Done);
    GameGUI::HideHelpMessage();
    AttentionMarkBase::SetMarkActive(kPotionButtonMark, false);
    HUDPotionButtonsManager::SetMode(HUDPotionMode::Normal);
    if (mode == Mode::PotionTutorial) pay_reward();
}
