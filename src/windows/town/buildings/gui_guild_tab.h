#pragma once

#include "windows/town/buildings/gui_building_tab.h"

/// The guild's table at the inn. Its button only says that it isn't open yet.
class GUIGuildTab : public GUIBuildingTab {
public:
    void Show() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    engine::Ref<GUIInteractableButton> guildButton;
};
