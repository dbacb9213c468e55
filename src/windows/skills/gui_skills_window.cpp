#include "windows/skills/gui_skills_window.h"

#include <algorithm>

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "save/game_lock.h"
#include "town/tutorials/tutorial_manager.h"

namespace {

constexpr MasteryType kParametersTab = MasteryType::Unknown;

}  // namespace

void GUISkillsWindow::Init() {
    GUIWindow::Init();
    on_click(closeButton, [this] { Hide(); });
    on_click(windowBackgroundTrigger, [this] { runActionEvent(WindowAction::BackgroundClicked); });
    on_click(resetButton, [] { GameGUIBase::ShowConfirmResetPlayerStatsWindow(); });
    on_click(parametersButton, [this] { on_tab_button_click(kParametersTab); });
    for (const MasteryTabButton& tab : skillsTabButtons)
        on_click(tab.Button, [this, type = tab.Type] { on_tab_button_click(type); });
    skillsTab.Init();
    skillsTab.Hide();
    PlayerProfile::GamePlayer().PlayerStats().EventStatPointsChanged().Connect(
        connections, [this] { update_reset_button(); });
}

void GUISkillsWindow::OnDestroy() {
    GUIWindow::OnDestroy();
    connection_help_message.DisconnectAll();
    hide_tabs();
}

void GUISkillsWindow::Show() {
    GUIWindow::Show();
    UpdateExpValue();
    update_reset_button();
    GUIParts::SetShown(parametersButton, true);
    SetSkillsTabsHidden(is_skills_tabs_hidden);
    show_tab();

    // Until then it is the lesson that answers to its bubbles.
    is_second_town_tutorial_done =
        TutorialManager::GetTutorialState(TutorialType::TownSecond) == TutorialState::Done;
    if (is_second_town_tutorial_done) hide_help_at_ok();
}

void GUISkillsWindow::Hide() {
    if (is_close_forbidden) return refuse_to_close();
    if (IsDisabled()) {
        runActionEvent(WindowAction::BackgroundClicked);  // closes what lies over it
    } else {
        GUIWindow::Hide();
        hide_tabs();
        GameGUIBase::HideSkillInfoWindow();
    }
    connection_help_message.DisconnectAll();
}

void GUISkillsWindow::SetDisabled(bool disabled) {
    GUIWindow::SetDisabled(disabled);
    GUIParts::SetDisabled(disabled, closeButton, parametersButton, resetButton);
    for (const MasteryTabButton& tab : skillsTabButtons) GUIParts::SetDisabled(disabled, tab.Button);
    skillsTab.SetDisabled(disabled);
}

void GUISkillsWindow::UpdateExpValue() {
    const PlayerStats& stats = PlayerProfile::GamePlayer().PlayerStats();
    expSlider.SetValue(stats.ExperiencePercent());
    GUIParts::SetText(expText, std::to_string(stats.CurrentExperience()) + "/" +
                                   std::to_string(stats.NextLevelExperience()));
}

void GUISkillsWindow::SetSkillsTabsHidden(bool hidden) {
    is_skills_tabs_hidden = hidden;
    for (const MasteryTabButton& tab : skillsTabButtons) GUIParts::SetShown(tab.Button, !hidden);
}

void GUISkillsWindow::SetInteractable(bool interactable) {
    is_interactable = interactable;
    if (canvasGroup) canvasGroup->SetBlocksPointer(interactable);
}

void GUISkillsWindow::SetCloseForbidden(bool forbidden, std::string_view message_key) {
    is_close_forbidden = forbidden;
    if (forbidden) forbidden_message = message_key;
}

void GUISkillsWindow::Describe(engine::Fields& fields) {
    GUIWindow::Describe(fields);
    fields("canvasGroup", canvasGroup);
    fields.Optional("closeButton", closeButton);
    fields.Optional("windowBackgroundTrigger", windowBackgroundTrigger);
    fields("parametersButton", parametersButton);
    fields("skillsTabButtons", skillsTabButtons);
    fields("parametersTab", parametersTab);
    fields("skillsTab", skillsTab);
    fields("expSlider", expSlider);
    fields("expText", expText);
    fields("resetButton", resetButton);
}

void GUISkillsWindow::MasteryTabButton::Describe(engine::Fields& fields) {
    fields("Type", Type);
    fields("Button", Button);
}

void GUISkillsWindow::onBackgroundClick() {
    if (is_interactable) Hide();
}

void GUISkillsWindow::on_tab_button_click(::MasteryType tab) {
    if (tab == active_tab) return;
    if (auto* const left = button_of(active_tab)) left->SetActive(false);
    active_tab = tab;
    show_tab();
    if (tab != kParametersTab) runActionEvent(WindowAction::TabChanged);
    GameGUIBase::PlayWindowSound();
}

GUISkillsWindowButton* GUISkillsWindow::button_of(::MasteryType tab) const {
    const auto found = std::ranges::find(skillsTabButtons, tab, &MasteryTabButton::Type);
    return found == skillsTabButtons.end() ? parametersButton.Get() : found->Button.Get();
}

void GUISkillsWindow::show_tab() {
    if (active_tab == kParametersTab) {
        skillsTab.Hide();
        parametersTab.Show();
    } else {
        parametersTab.Hide();
        skillsTab.Show(active_tab);
    }
    if (auto* const button = button_of(active_tab)) button->SetActive(true);
}

void GUISkillsWindow::hide_tabs() {
    parametersTab.Hide();
    skillsTab.Hide();
}

void GUISkillsWindow::update_reset_button() {
    GUIParts::SetShown(resetButton, !GameLock::IsLocked(GameLock::Feature::StatsReset) &&
                                        PlayerProfile::GamePlayer().PlayerStats().StatPoints() == 0);
}

void GUISkillsWindow::refuse_to_close() {
    if (forbidden_message.empty()) return;
    hide_help_at_ok();
    GameGUIBase::ShowHelpMessage(forbidden_message);
}

void GUISkillsWindow::hide_help_at_ok() {
    connection_help_message.DisconnectAll();
    GameGUIBase::EventHelpMessageWindowAction().Connect(connection_help_message, [this](WindowAction action) {
        if (action != WindowAction::YesClicked) return;
        GameGUIBase::HideHelpMessage();
        if (!is_second_town_tutorial_done) connection_help_message.DisconnectAll();
    });
}
