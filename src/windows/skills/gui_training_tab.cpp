#include "windows/skills/gui_training_tab.h"

#include <algorithm>

#include "core/math/utils_math.h"
#include "core/save/packed_date.h"
#include "engine/templates/fields.h"
#include "gui/front/game_gui_base.h"
#include "gui/widgets/gui_parts.h"
#include "town/masteries/mastery_info.h"
#include "town/masteries/mastery_manager.h"

void GUITrainingSlot::Show() {
    const MasteryData* const mastery = MasteryManager::GetMasteryData(masteryType);
    if (!mastery) return;
    GUIParts::SetText(titleText, mastery->Info().ShortTitle());
    GUIParts::SetSprite(icon, mastery->Info().Icon());
    GUIParts::SetText(levelText, std::to_string(mastery->Level()));

    const bool is_mastered = mastery->IsMaxLevel();
    GUIParts::SetActive(masteredSign, is_mastered);
    GUIParts::SetActive(timeIcon, !is_mastered);
    GUIParts::SetActive(timeText, !is_mastered);
    if (is_mastered) return price.Hide();
    GUIParts::SetText(timeText,
                      UtilsMath::GetTimeText(mastery->TrainingDuration(), UtilsMath::TimeStringType::Short));
    price.Show();
    price.SetPrice(mastery->TrainingPrice());
}

void GUITrainingSlot::OnClick() {
    GameGUIBase::ShowTrainingWindow(masteryType);
}

void GUITrainingSlot::SetDisabled(bool disabled) {
    GUIParts::SetDisabled(disabled, startButton);
}

void GUITrainingSlot::Describe(engine::Fields& fields) {
    fields("masteryType", masteryType);
    fields("startButton", startButton);
    fields("titleText", titleText);
    fields("levelText", levelText);
    fields("timeText", timeText);
    fields("icon", icon);
    fields("timeIcon", timeIcon);
    fields("price", price);
    fields("masteredSign", masteredSign);
}

void GUITrainingSlot::Created() {
    if (startButton) startButton->Clicked().Connect(connections, [this] { OnClick(); });
}

void GUITrainingTab::Show() {
    GUIBuildingTab::Show();
    refresh();
    training_mastery_connection.DisconnectAll();
    MasteryManager::EventTrainingMasteryChanged().Connect(training_mastery_connection, [this] { refresh(); });
}

void GUITrainingTab::Hide() {
    if (!IsShown()) return;
    GUIBuildingTab::Hide();
    GameGUIBase::HideTrainingInfoWindow();
    training_mastery_connection.DisconnectAll();
}

void GUITrainingTab::SetDisabled(bool disabled) {
    GUIBuildingTab::SetDisabled(disabled);
    for (const auto& slot : trainingSlots) GUIParts::SetDisabled(disabled, slot);
    GUIParts::SetDisabled(disabled, breakTrainingButton);
}

void GUITrainingTab::Describe(engine::Fields& fields) {
    GUIBuildingTab::Describe(fields);
    fields("infoTextObject", infoTextObject);
    fields("slotsObject", slotsObject);
    fields("trainingSlots", trainingSlots);

    fields("activeTrainingObject", activeTrainingObject);
    view.Describe(fields);
    fields("timeTitle", timeTitle);
    fields("timeText", timeText);
    fields("trainingTimeKey", trainingTimeKey);
    fields("timeImage", timeImage);
    fields("breakTrainingButton", breakTrainingButton);
}

void GUITrainingTab::Created() {
    GUIBuildingTab::Created();
    on_click(breakTrainingButton, [] { GameGUIBase::ShowBreakTrainingConfirmation(); });
}

void GUITrainingTab::Update() {
    if (const MasteryData* const mastery = MasteryManager::TrainingMastery()) show_time(*mastery);
}

void GUITrainingTab::refresh() {
    const MasteryData* const mastery = MasteryManager::TrainingMastery();
    GUIParts::SetActive(infoTextObject, !mastery);
    GUIParts::SetActive(slotsObject, !mastery);
    GUIParts::SetActive(activeTrainingObject, mastery != nullptr);
    if (mastery) return show_training(*mastery);
    for (GUITrainingSlot* slot : trainingSlots)
        if (slot) slot->Show();
}

void GUITrainingTab::show_training(const MasteryData& mastery) {
    view.ShowNext(mastery, "training");
    GUIParts::SetText(timeTitle, GUIParts::Translated(trainingTimeKey) + ":");
    show_time(mastery);
    GUIParts::SetShown(breakTrainingButton, true);
}

void GUITrainingTab::show_time(const MasteryData& mastery) {
    const double left = std::max(static_cast<double>(mastery.RemainTrainingTime()) / kTicksPerSecond, 0.0);
    GUIParts::SetText(timeText, UtilsMath::GetTimeText(left, UtilsMath::TimeStringType::Long));
    if (timeImage)
        timeImage->SetFillAmount(left > 0 ? 1 - static_cast<float>(left) / mastery.TrainingDuration() : 1);
}
