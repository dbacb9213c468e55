#include "windows/skills/gui_points_windows.h"

#include "characters/game_player.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "levels/level.h"
#include "rules/balance/game_variables.h"
#include "town/masteries/mastery_info.h"
#include "town/masteries/mastery_manager.h"

void GUIPointsWindowBase::Init() {
    GUISkillsDialog::Init();
    on_click(resetButton, [this] { onResetClick(); });
}

void GUIPointsWindowBase::Describe(engine::Fields& fields) {
    GUISkillsDialog::Describe(fields);
    fields("resetButton", resetButton);
    fields("diamondsCountText", diamondsCountText);
}

void GUIPointsWindowBase::show_offer(std::uint64_t diamonds) {
    GUIParts::SetText(diamondsCountText, "-" + std::to_string(diamonds));
    GUIParts::SetShown(resetButton, true);
}

void GUISkillPointsWindow::Show(MasteryType type) {
    Show();
    GUIParts::SetTextKey(title, titleLocalizationKey);
    GUIParts::SetTextKey(info, infoLocalizationKey);
    show_offer(GameVariables::Other.SkillsResetDiamondsCount);
    const MasteryData* const mastery = MasteryManager::GetMasteryData(type);
    GUIParts::SetShown(resetButton, Level::IsTown() && mastery && mastery->SkillPoints() > 0);
}

void GUISkillPointsWindow::Describe(engine::Fields& fields) {
    GUIPointsWindowBase::Describe(fields);
    fields("title", title);
    fields("info", info);
    fields("titleLocalizationKey", titleLocalizationKey);
    fields("infoLocalizationKey", infoLocalizationKey);
}

void GUISkillPointsWindow::onResetClick() {
    if (IsOpen()) runActionEvent(WindowAction::YesClicked);
}

void GUISkillPointsResetWindow::Show(MasteryType type, GUIWindow* parent_window) {
    Show(parent_window);
    const MasteryData* const mastery = MasteryManager::GetMasteryData(type);
    if (!mastery) return;
    GUIParts::SetText(title,
                      GUIParts::Translated(titleLocalizationKey) + " \"" + mastery->Info().Title() + "\"?");
    GUIParts::SetText(skillPointsCountText, "+" + std::to_string(mastery->SkillPoints()));
    show_offer(GameVariables::Other.SkillsResetDiamondsCount);
}

void GUISkillPointsResetWindow::Describe(engine::Fields& fields) {
    GUIPointsWindowBase::Describe(fields);
    fields("title", title);
    fields("skillPointsCountText", skillPointsCountText);
    fields("titleLocalizationKey", titleLocalizationKey);
}

void GuiStatsPointsResetWindow::Show() {
    GUIWindow::Show();
    GUIParts::SetTextKey(info, infoLocalizationKey);
    show_offer(PlayerProfile::GamePlayer().PlayerStats().CalculateStatsResetPrice());
}

void GuiStatsPointsResetWindow::Describe(engine::Fields& fields) {
    GUIPointsWindowBase::Describe(fields);
    fields("info", info);
    fields("infoLocalizationKey", infoLocalizationKey);
}
