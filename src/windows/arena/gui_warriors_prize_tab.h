#pragma once

#include <cstddef>
#include <string_view>
#include <vector>

#include "core/texts/localized_text.h"
#include "gui/widgets/slots/gui_prize_slot.h"
#include "windows/town/buildings/gui_building_tab.h"

/// Shows what the player has been given: after a fight in the arena, or by one of the town's people. It is
/// his already; the button only closes the tab.
class GUIWarriorsPrizeTab : public GUIBuildingTab {
public:
    /// The prize of the fight that has just ended.
    void ShowArenaReward();
    /// As many of the items as there are slots.
    void Show(std::string_view text_key, const std::vector<CountedItemData>& items);
    using GUIBuildingTab::Show;

    void Describe(engine::Fields& fields) override;
    void Created() override;

private:
    void show_empty();
    /// Null when all are taken.
    GUIPrizeSlot* next_slot();

    engine::Ref<GUIInteractableButton> getButton;
    PhrasesList winTextKeyList, loseTextKeyList;
    std::vector<engine::Ref<GUIPrizeSlot>> prizeSlots;
    engine::Ref<engine::SceneObject> winDecor, loseDecor;  // may be absent

    std::size_t filled_slots = 0;
};
