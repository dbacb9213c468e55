#pragma once

#include "engine/interface/text.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "windows/hero/gui_inventory_window_base.h"

/// What lies in a chest that the hero has opened in a level.
class GUIChestWindow : public GUIInventoryWindowBase {
public:
    void Init() override;

    using GUIWindow::Hide;
    using GUIWindow::Show;
    /// The inventory has to last until the window has closed.
    void Show(std::string_view chest_title, Inventory& chest);
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void updateItems() override;

    engine::Ref<engine::Text> title;
    engine::Ref<GUITripleStateButton> closeButton;
    Slots slots;

    Inventory* inventory = nullptr;
    GameEvent::EventConnections connection;
};
