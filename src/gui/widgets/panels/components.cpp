/*
 * Adds the panel widgets' types to the list it is given: the hero's numbers, his load, the quest
 * and level-end lines first, then what concerns skills.
 */
#include "gui/widgets/panels/components.h"

#include "engine/templates/component_list.h"
#include "gui/widgets/panels/gui_level_end_info.h"
#include "gui/widgets/panels/gui_player_parameter.h"
#include "gui/widgets/panels/gui_player_stat.h"
#include "gui/widgets/panels/gui_quest_task.h"
#include "gui/widgets/panels/gui_skill.h"

void AddPanelComponents(engine::ComponentList& list) {
    list.Add<GUIPlayerParameter, GUIPlayerStat, GUIWeight, GUIQuestTask, GUILevelEndInfo>();
    list.Add<GUISkill, GUISkillPoints, GUISkillsWindowButton>();
}
