#pragma once

#include <array>
#include <string>

#include "engine/interface/canvas.h"
#include "engine/interface/control.h"
#include "gui/widgets/gui_attention_mark.h"
#include "gui/widgets/gui_effects.h"
#include "gui/widgets/gui_question.h"
#include "gui/widgets/slots/gui_price.h"
#include "gui/widgets/slots/gui_stars_item_slot.h"
#include "items/inventory/inventory.h"
#include "windows/items/gui_item_panel.h"
#include "windows/items/item_choices.h"

class DressItemData;

/// The panel of a weapon, a shield or something to wear: what it is, whether the hero is ready for it, and
/// what can be done with it where it lies. It buys, sells and leads to the smith by itself.
class GUIItemInfoWindow : public GUIItemPanel {
public:
    void Init() override;
    void OnDestroy() override;

    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show(const std::shared_ptr<ItemData>& item, ItemState state, GUIWindow* parent_window);
    /// To buy it. The offer has to last while it is shown.
    void Show(StoresManager::StoreItemData& offer);
    /// To sell it.
    void Show(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot);
    void ShowUpgrade(const std::shared_ptr<ItemData>& item, const SlotIdentifier& slot, CraftMode mode);
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    struct ChoiceButton {
        engine::Ref<engine::Button> button;
        engine::Ref<engine::Text> text;
        engine::Ref<engine::CanvasGroup> group;
        ItemChoice choice;
    };

    void fill(const std::shared_ptr<ItemData>& item, ItemState state);
    void show_values(const DressItemData& item);
    void show_store_price(const Price& price);
    void show_choices(const ItemChoices& choices);
    void show_choice(ChoiceButton& view, ItemChoice choice, bool is_main);

    void on_choice(ItemChoice choice);
    bool is_level_too_low() const;
    void ask_to_sell();
    void sell();

    engine::Ref<engine::SceneObject> background;  // only behind an item that lies in a level
    engine::Ref<engine::Rectangle> window;
    Vec2 besideListPosition{0};  // of the window; without a list it stands in the middle

    engine::Ref<engine::SceneObject> defaultLayout, ringLayout;
    engine::Ref<GUIStarsItemSlot> itemSlot, ringItemSlot;
    engine::Ref<engine::Image> damageIcon;
    engine::Asset<engine::Sprite> damageSprite, defenceSprite;
    engine::Ref<engine::Text> dressText, damageText, levelText, weightText, info;
    Color normalLevelTextColor, higherLevelTextColor;
    GUIEffects effects;
    engine::Ref<engine::SceneObject> storePriceObject, infoPriceObject, ringInfoPriceObject;
    GUIPrice storePrice, infoPrice, ringInfoPrice;

    ChoiceButton top, bottom;
    engine::Ref<GUIAttentionMark> topButtonMark;
    engine::Asset<engine::Sprite> mainButtonSprite, otherButtonSprite;
    float disabledAlpha = 0.5f;
    std::array<std::string, static_cast<std::size_t>(ItemWord::Count)> text_keys;  // by ItemWord

    std::shared_ptr<ItemData> last_item;
    ItemState last_item_state = ItemState::Unknown;
    std::shared_ptr<StoresManager::StoreItemData> store_item_data;  // new goods may come while it is open
    SlotIdentifier slot_identifier;                                 // of what is sold or brought to the smith
    GUIQuestion sell_question;
};
