#include "windows/skills/gui_training_window.h"

#include "core/math/utils_math.h"
#include "engine/templates/fields.h"
#include "gui/widgets/gui_parts.h"
#include "town/masteries/mastery_manager.h"

void GUITrainingWindow::Init() {
    GUISkillsDialog::Init();
    on_click(trainingButton, [this] { train(); });
}

void GUITrainingWindow::Show(MasteryType type) {
    Show();
    last_mastery_data = MasteryManager::GetMasteryData(type);
    if (!last_mastery_data) return Hide();
    view.ShowNext(*last_mastery_data);
    GUIParts::SetTextKey(info, training_info_key);
    show_offer();
    if (!changeItemAnimation) return;
    changeItemAnimation->ToStartValue();
    changeItemAnimation->Play();
}

void GUITrainingWindow::Describe(engine::Fields& fields) {
    GUISkillsDialog::Describe(fields);
    view.Describe(fields);
    fields("info", info);
    fields("timeTitle", timeTitle);
    fields("timeText", timeText);
    fields("training_info_key", training_info_key);
    fields("trainingTimeKey", trainingTimeKey);
    fields("offer", offer);
    fields("price", price);
    fields("trainingButton", trainingButton);
    fields("changeItemAnimation", changeItemAnimation);
}

void GUITrainingWindow::onUpdate() {
    if (changeItemAnimation) changeItemAnimation->Update();
}

void GUITrainingWindow::show_offer() {
    const MasteryData& mastery = *last_mastery_data;
    GUIParts::SetActive(info, !mastery.IsMaxLevel());
    GUIParts::SetActive(offer, !mastery.IsMaxLevel());
    GUIParts::SetShown(trainingButton, !mastery.IsMaxLevel());
    GUIParts::SetText(timeTitle, GUIParts::Translated(trainingTimeKey) + ":");
    GUIParts::SetText(timeText,
                      UtilsMath::GetTimeText(mastery.TrainingDuration(), UtilsMath::TimeStringType::Short));
    price.SetPrice(mastery.TrainingPrice());
}

void GUITrainingWindow::train() {
    if (IsOpen() && MasteryManager::TryStartTraining(*last_mastery_data)) HideIfOpen();
}

void GUIBreakTrainingConfirmation::Init() {
    GUISkillsDialog::Init();
    on_click(yesButton, [this] { Hide(WindowAction::YesClicked); });
    on_click(noButton, [this] { Hide(WindowAction::NoClicked); });
}

void GUIBreakTrainingConfirmation::Show() {
    GUIWindow::Show();
    const MasteryData* const mastery = MasteryManager::TrainingMastery();
    if (!mastery) return Hide();
    GUIParts::SetTextKey(title, titleKey);
    GUIParts::SetText(getText, GUIParts::Translated(getTextKey) + ":");
    price.SetPrice(mastery->TrainingPrice());
}

void GUIBreakTrainingConfirmation::onUpdate() {
    if (!MasteryManager::TrainingMastery()) HideIfOpen();  // it has ended by itself
}

void GUIBreakTrainingConfirmation::Describe(engine::Fields& fields) {
    GUISkillsDialog::Describe(fields);
    fields("title", title);
    fields("getText", getText);
    fields("titleKey", titleKey);
    fields("getTextKey", getTextKey);
    fields("price", price);
    fields("yesButton", yesButton);
    fields("noButton", noButton);
}
