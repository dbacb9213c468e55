#pragma once

#include "windows/smith/gui_craft_tab.h"

/// The choice between improving and melting. While the list of either is open, this tab's object is switched
/// off, but it still counts as shown: the back button is its own.
class GUICraftModeTab : public GUIBuildingTab {
public:
    void Show() override;
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    void onBackButtonClick() override;
    void open_list(GUICraftTab::Mode mode);

    engine::Ref<GUITripleStateButton> tabBackButton;
    engine::Ref<GUIInteractableButton> upgradeButton, remeltingButton;
    engine::Ref<GUICraftTab> craftTab;
};
