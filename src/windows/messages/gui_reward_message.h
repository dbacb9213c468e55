#pragma once

#include <string_view>
#include <vector>

#include "gui/front/gui_window.h"
#include "gui/widgets/gui_interactable_button.h"
#include "gui/widgets/slots/gui_prize_slot.h"
#include "rules/reward.h"

/// Shows a reward, and gives it when it is told to. The button only closes it.
class GUIRewardMessage : public GUIWindow {
public:
    using Mode = RewardMessageMode;

    void Init() override;
    using GUIWindow::Show;
    void Show(std::string_view text, const Reward& reward, Mode mode);
    /// Without the ribbon that calls it a reward: it may be a stake.
    void Show(std::string_view text_key, std::string_view button_text_key, const Reward& reward, Mode mode);
    /// One item, large. It has been given already.
    void Show(std::string_view text, const CountedItemData& item);
    void SetDisabled(bool disabled) override;

    void Describe(engine::Fields& fields) override;

private:
    void show_empty(std::string_view text);
    /// Switches it on. Null when all are taken.
    GUIPrizeSlot* next_slot();

    engine::Ref<engine::SceneObject> ribbon;
    engine::Ref<engine::Text> title;
    engine::Ref<GUIInteractableButton> takeButton;
    std::vector<engine::Ref<GUIPrizeSlot>> prizeSlots;
};
