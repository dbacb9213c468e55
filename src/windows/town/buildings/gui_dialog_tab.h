#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "windows/town/buildings/gui_building_tab.h"

/// Somebody tells a story, page by page.
class GUIDialogTab : public GUIBuildingTab {
public:
    /// Begins with the first page.
    void Show() override;
    void Hide() override;

    void Describe(engine::Fields& fields) override;
    void Created() override;

protected:
    engine::Ref<GUIInteractableButton> nextButton;  // may be absent

private:
    void next_page();
    void show_page(std::size_t index);

    std::vector<std::string> infoStoryKeys;
    std::size_t current_story_index = 0;
};
