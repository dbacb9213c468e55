#pragma once

#include <string>

#include "core/screen/ui_scaler.h"
#include "engine/interface/scroll_view.h"
#include "gui/hud/potions/gui_save_potion_slot.h"
#include "gui/widgets/gui_slider.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "windows/hero/gui_inventory_stats_tab.h"
#include "windows/hero/gui_inventory_window_base.h"
#include "windows/hero/weight_look.h"

enum class GUIInventoryCharacterTabType : std::int32_t { Character, Stats };

/// All that the hero has. The right half shows one of his four bags, his money and his load; the left half
/// what he wears or his stats, and beside the potions the quick slots. It opens as it was left.
class GUIInventoryWindow : public GUIInventoryWindowBase {
public:
    void Init() override;
    void OnDestroy() override;

    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show() override;
    void Hide() override;
    void SetDisabled(bool disabled) override;

    /// As a click on its button does.
    void ShowTab(GUIInventoryTabType tab);
    /// Shows where an item has gone.
    void SelectSlot(const SlotIdentifier& slot, bool play_animation);
    void UpdateExpValue();
    /// Whoever tries to close it meanwhile gets the message, if there is one.
    void SetCloseForbidden(bool forbidden, std::string_view message_key);

    GUIInventoryTabType CurrentTab() const { return current_tab; }
    GameEvent::Event<GUIInventoryTabType>& EventTabChanged() { return event_tab_changed; }
    GameEvent::Event<>& EventCloseClicked() { return event_close_clicked; }

    void Describe(engine::Fields& fields) override;

private:
    void follow_hero();
    void updateItems() override;
    void resize_slots(std::int32_t count);
    void update_clothes();
    void update_weight();
    void update_purse();

    void on_character_tab_button_click(GUIInventoryCharacterTabType tab);
    void on_close_button_click();
    void onBackgroundClick() override { on_close_button_click(); }
    void show_tab();
    void show_character_tab();

    engine::Ref<GUITripleStateButton> closeButton;
    engine::Ref<engine::PointerTrigger> windowBackgroundTrigger;  // on its frame; may be absent
    std::vector<engine::Ref<UIHalfWidthSetter>> partSizeSetters;

    std::vector<engine::Ref<GUITripleStateButton>> tabButtons;  // by GUIInventoryTabType
    engine::Ref<engine::SceneObject> slotsContainer;
    engine::Asset<engine::Template> slotPrefab;
    engine::Ref<engine::Text> goldText, diamondsText, weightText;
    WeightLook weight_look;

    engine::Ref<engine::SceneObject> playerLeftPart, characterTab;
    engine::Ref<GUITripleStateButton> characterButton, statsButton;
    Slots clothSlots;                             // by ClothesSlotsIndex
    engine::Ref<engine::SceneObject> amuletSign;  // its slot shows only the gem in it
    GUIInventoryStatsTab statsTab;
    GUISlider expSlider;
    engine::Ref<engine::Text> expText, heroLevelText;

    engine::Ref<engine::SceneObject> potionsLeftPart;
    engine::Ref<engine::Text> hpPotionText, otherPotionsText;
    std::vector<engine::Ref<GUISavePotionSlot>> potionSlots;

    Slots slots;
    GUIInventoryTabType current_tab = GUIInventoryTabType::Weapons;
    GUIInventoryCharacterTabType current_character_tab = GUIInventoryCharacterTabType::Character;
    bool is_close_forbidden = false;
    std::string forbidden_message;
    GameEvent::EventConnections hero_connections;  // while it is open
    GameEvent::EventInvoker<GUIInventoryTabType> event_tab_changed;
    GameEvent::EventInvoker<> event_close_clicked;
};
