#pragma once

#include "windows/gui_plain_window.h"

/// The hero's bags and what he wears. Placeholder: it shows none of it.
class GUIInventoryWindow : public GUIPlainWindow {
public:
    void SelectSlot(const SlotIdentifier&, bool /*play_animation*/) {}
    void RemoveSlotSelection() {}
    void UpdateInventoryGUI() {}
    void UpdateExpValue() {}
    void ShowMarkedItemHelp(std::string_view /*text_key*/) {}
    void SetCloseForbidden(bool, std::string_view /*message_key*/) {}

    GUIInventoryTabType CurrentTab() const { return GUIInventoryTabType::Weapons; }
    GameEvent::Event<GUIInventoryTabType>& EventTabChanged() { return event_tab_changed; }
    GameEvent::Event<>& EventCloseClicked() { return event_close_clicked; }

private:
    GameEvent::EventInvoker<GUIInventoryTabType> event_tab_changed;
    GameEvent::EventInvoker<> event_close_clicked;
};
