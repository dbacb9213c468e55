#pragma once

#include <vector>

#include "engine/interface/scroll_view.h"
#include "engine/templates/template.h"
#include "gui/widgets/slots/gui_craft_slots.h"
#include "windows/town/buildings/gui_building_tab.h"

/// The hero's equipment that the smith can improve, or melt. What he wears comes first.
class GUICraftTab : public GUIBuildingTab {
public:
    using Mode = CraftMode;

    using GUIBuildingTab::Show;
    void Show(Mode craft_mode);
    void Hide() override;
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void follow_the_work();
    std::vector<SlotIdentifier> listed_slots() const;
    void fill_list();

    engine::Ref<engine::ScrollView> scrollRect;  // may be absent
    engine::Ref<engine::SceneObject> slotsContainer;
    engine::Asset<engine::Template> slotPrefab;
    engine::Ref<engine::SceneObject> emptyText;

    std::vector<engine::Ref<GUICraftSlot>> slots;
    Mode mode = Mode::Upgrade;
    GameEvent::EventConnections list_connections;  // while it is shown
};
