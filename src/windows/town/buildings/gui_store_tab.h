#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/interface/scroll_view.h"
#include "gui/widgets/gui_mark_pool.h"
#include "gui/widgets/gui_question.h"
#include "windows/town/buildings/gui_building_tab.h"
#include "windows/town/buildings/gui_store_slot.h"
#include "windows/town/buildings/store_mode.h"

/// The goods of a store, or what the hero can sell to it. It also offers new goods before their time: for a
/// film the first time, otherwise for diamonds.
class GUIStoreTab : public GUIBuildingTab {
public:
    /// For the next `Show`.
    void SetStoreType(StoresManager::StoreType type) { storeType = type; }
    void Show(StoreMode new_mode);
    void Show() override;
    void Hide() override;
    void SetDisabled(bool disabled) override;
    /// For a developer's layout: new goods at no price.
    void OnTestButtonClick();

    GameEvent::Event<StoreMode>& EventShowAction() { return event_show_action; }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Update() override;

private:
    /// Null while he sells.
    StoresManager::Store* store() const;

    void open_for_buying(StoresManager::Store& seller);
    void open_for_selling();
    void show_goods(const StoresManager::Store& seller);
    void show_own_things();

    void update_refresh_controls();
    void show_time_left(std::int64_t left);
    void on_refresh_click();
    void ask_for_diamonds();

    std::string buyTextKey, sellTextKey, refreshTimeTextKey;
    engine::Asset<engine::Sprite> adsSprite, diamondsSprite;
    engine::Ref<engine::Image> refreshIcon;
    engine::Ref<engine::SceneObject> emptyText;
    engine::Ref<engine::Text> refreshText;             // may be absent
    engine::Ref<GUIInteractableButton> refreshButton;  // may be absent
    StoresManager::StoreType storeType = StoresManager::StoreType::Ordinary;
    engine::Ref<engine::ScrollView> scrollRect;  // may be absent
    engine::Ref<engine::SceneObject> slotsContainer;
    engine::Asset<engine::Template> slotPrefab;
    GUIMarkPool marks_pool;

    std::vector<engine::Ref<GUIStoreSlot>> slots;
    StoreMode mode = StoreMode::Buy;
    std::int64_t last_update_time = 0;  // the time left that the text shows, in ticks
    GameEvent::EventInvoker<StoreMode> event_show_action;
    GameEvent::EventConnections shown_connections;
    GUIQuestion refresh_confirmation;
};
