/*
 * Shows masteries in two dialogs, one for a mastery handed to it and one for a training that has
 * ended. The second fetches its mastery from MasteryManager and clears the record there, so the
 * same result isn't announced twice.
 */
#include "windows/skills/gui_mastery_windows.h"

#include "engine/scene/scene.h"
#include "engine/templates/fields.h"
#include "gui/cameras/town_camera.h"
#include "gui/widgets/gui_parts.h"
#include "town/masteries/mastery_manager.h"
#include "windows/town/town_gui.h"

void GUIMasteryInfoWindow::Show(const MasteryData& mastery) {
    Show();
    view.ShowCurrent(mastery);
    GUIParts::SetTextKey(info, masteryWindowInfoKey);
    GUIParts::SetActive(info, !mastery.IsMaxLevel());
}

void GUIMasteryInfoWindow::Describe(engine::Fields& fields) {
    GUISkillsDialog::Describe(fields);
    view.Describe(fields);
    fields("info", info);
    fields("masteryWindowInfoKey", masteryWindowInfoKey);
}

void GUITrainingEndedMessage::Init() {
    GUISkillsDialog::Init();
    on_click(okButton, [this] { HideIfOpen(); });
    on_click(newTrainingButton, [this] { go_to_training(); });
}

void GUITrainingEndedMessage::Show() {
    GUIWindow::Show();
    const MasteryData* const mastery = MasteryManager::EndedTrainingMastery();
    // The window is already open at this point, so with no ended training it has to be hidden
    // again.
    if (!mastery) return Hide();
    MasteryManager::ClearEndedTrainingMastery();
    view.ShowCurrent(*mastery, "training_done");
    GUIParts::SetShown(okButton, true);
    GUIParts::SetShown(newTrainingButton, true);
}

void GUITrainingEndedMessage::Describe(engine::Fields& fields) {
    GUISkillsDialog::Describe(fields);
    view.Describe(fields);
    fields("okButton", okButton);
    fields("newTrainingButton", newTrainingButton);
}

void GUITrainingEndedMessage::go_to_training() {
    // A click on a window that is no longer open must not move the camera or switch the tab.
    if (!IsOpen()) return;
    // Scrolls each town camera found; if there is none, the training tab still opens.
    for (TownCamera* camera : engine::Scene::FindAll<TownCamera>())
        camera->ScrollCameraToBuilding(BuildingType::Watchtower);
    TownGUI::ShowTrainingTab();
    Hide();
}
