#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/interface/canvas.h"
#include "engine/interface/text.h"
#include "gui/front/gui_window.h"
#include "gui/widgets/gui_slider.h"
#include "gui/widgets/gui_triple_state_button.h"
#include "gui/widgets/panels/gui_skill.h"
#include "town/masteries/mastery_type.h"
#include "windows/hero/gui_inventory_stats_tab.h"
#include "windows/skills/gui_skills_tab.h"

/// What the hero has become: a tab with his stats, and one with the skill tree of each mastery. It opens on
/// the tab on which it was closed.
class GUISkillsWindow : public GUIWindow {
public:
    void Init() override;
    void OnDestroy() override;
    using GUIWindow::Hide;
    using GUIWindow::Show;
    void Show() override;
    void Hide() override;
    void SetDisabled(bool disabled) override;

    /// `Unknown` on the tab of the stats.
    ::MasteryType MasteryType() const { return active_tab; }
    void UpdateExpValue();

    // For the lessons.
    void SetSkillsTabsHidden(bool hidden);
    /// Without it the window answers neither to the pointer nor to Escape.
    void SetInteractable(bool interactable);
    void SetCanImproveStats(bool can_improve) { parametersTab.SetCanImproveStats(can_improve); }
    /// Whoever tries to close it is told the message, if there is one.
    void SetCloseForbidden(bool forbidden, std::string_view message_key);

    void Describe(engine::Fields& fields) override;

private:
    struct MasteryTabButton {
        ::MasteryType Type = ::MasteryType::Survival;
        engine::Ref<GUISkillsWindowButton> Button;

        void Describe(engine::Fields& fields);
    };

    void onBackgroundClick() override;

    void on_tab_button_click(::MasteryType tab);
    GUISkillsWindowButton* button_of(::MasteryType tab) const;
    void show_tab();
    void hide_tabs();
    void update_reset_button();
    void refuse_to_close();
    void hide_help_at_ok();

    engine::Ref<engine::CanvasGroup> canvasGroup;
    engine::Ref<GUITripleStateButton> closeButton;                // may be absent
    engine::Ref<engine::PointerTrigger> windowBackgroundTrigger;  // may be absent
    engine::Ref<GUISkillsWindowButton> parametersButton;
    std::vector<MasteryTabButton> skillsTabButtons;
    GUIInventoryStatsTab parametersTab;
    GUISkillsTab skillsTab;
    GUISlider expSlider;
    engine::Ref<engine::Text> expText;
    engine::Ref<GUIInteractableButton> resetButton;  // of the stats

    ::MasteryType active_tab = ::MasteryType::Unknown;
    bool is_skills_tabs_hidden = false;
    bool is_interactable = true;
    bool is_close_forbidden = false;
    std::string forbidden_message;
    bool is_second_town_tutorial_done = false;  // when it was shown
    GameEvent::EventConnections connection_help_message;
};
