#pragma once

#include "windows/town/buildings/gui_store_tab.h"

/// The smith asks whether the hero wants to buy or to sell. His list, or his refusal, then takes this tab's
/// place: its object is switched off meanwhile, but it still counts as shown and answers the back button.
class GUIBlacksmithStoreTab : public GUIBuildingTab {
public:
    void Show() override;
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    void onBackButtonClick() override;
    void open_list(StoreMode mode);
    void show_choice();

    engine::Ref<GUIInteractableButton> buyStoreButton, sellStoreButton;
    engine::Ref<GUIStoreTab> storeTab;
    engine::Ref<GUIBuildingTab> sellLockedTab;
};
