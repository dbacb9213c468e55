#pragma once

#include <string>
#include <vector>

#include "core/animations/value_animations.h"
#include "gui/cameras/town_camera.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_attention_mark.h"
#include "services/purchases/iap.h"
#include "windows/town/gui_town_gate_window.h"

/// The town's front: purse, inventory and menu, the question whether to go on with a saved run, and the world
/// map behind the gate. Placeholder: the watchtower leads straight to the arena, the other buildings have no
/// windows, and nothing can be bought.
class TownGUI : public GameGUIBase {
public:
    static void ShowBuildingWindow(BuildingType building);
    static void InitiateIAPPurchase(IAP::IAPProduct product);

    /// The world map counts too.
    bool IsSomeWindowShown() const override {
        return is_additional_window_opened || GameGUIBase::IsSomeWindowShown();
    }

    void Describe(engine::Fields& fields) override;
    void Created() override;
    void Started() override;
    void Update() override;

private:
    void onSaveLoaded() override;
    void addAttentionMark(GUIAttentionMark& mark) override { marks.emplace_back(mark); }
    void removeAttentionMark(GUIAttentionMark& mark) override;
    void updatePlayerHP() override {}

    void init_windows();
    void show_purse();
    void send_to_first_dungeon();
    void open_gate();
    void offer_arena();
    void on_escape();

    engine::Ref<TownCamera> townCamera;
    std::string ambientSound;  // music
    engine::Ref<engine::Text> goldText, diamondsText;
    engine::Ref<GUITownGateWindow> gateWindow;
    engine::Ref<GUIMapLevelWindow> levelWindow;
    engine::Ref<GUIAttentionMark> statPointsMark;  // on the inventory button
    std::vector<engine::Ref<GUIAttentionMark>> marks;
    SwitchAnimation pulseAnimation;

    bool is_additional_window_opened = false;
    GameEvent::EventConnections question_connection, help_connection;
};
