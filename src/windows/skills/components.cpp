/*
 * Adds the screens of this folder to the component list, in two groups: skills and points first,
 * then training and masteries. A new component has to be named here to be added along with them.
 */
#include "windows/skills/components.h"

#include "engine/templates/component_list.h"
#include "windows/skills/gui_mastery_windows.h"
#include "windows/skills/gui_points_windows.h"
#include "windows/skills/gui_skill_info_window.h"
#include "windows/skills/gui_skills_window.h"
#include "windows/skills/gui_training_tab.h"
#include "windows/skills/gui_training_window.h"

void AddSkillWindowComponents(engine::ComponentList& list) {
    list.Add<GUISkillsWindow, GUISkillInfoWindow, GUISkillPointsWindow, GUISkillPointsResetWindow,
             GuiStatsPointsResetWindow>();
    list.Add<GUITrainingTab, GUITrainingSlot, GUITrainingWindow, GUIBreakTrainingConfirmation,
             GUITrainingEndedMessage, GUIMasteryInfoWindow>();
}
